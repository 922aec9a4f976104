<?xml version="1.0" encoding="UTF-8"?>
<!-- A duck. It takes the fluid in the lower half of its hollow. Its sprites are a star, an outline, the body that
     fills, and the shell on top of it. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="0 3.4"/><Point pos="1.8 2.92"/><Point pos="3.12 1.6"/><Point pos="5.2 -0.2"/><Point pos="4.5 -2.8"/><Point pos="2.6 -4.7"/><Point pos="0 -5.4"/><Point pos="-2.6 -4.7"/><Point pos="-4.5 -2.8"/><Point pos="-5.2 -0.2"/><Point pos="-3.12 1.6"/><Point pos="-1.8 2.92"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/nothing.sprite" gridSize="1 1"/>
    <Sprite filename="/Fluvo/Sprites/nothing.sprite" gridSize="1 1"/>
    <Sprite filename="/Fluvo/Sprites/duck_gubbo_fill.sprite" pos="-0.2 -4" gridSize="8.15 -8.15" sizeRefAnim="DUCK_EMPTY"/>
    <Sprite filename="/Fluvo/Sprites/duck_gubbo.sprite" pos="-0.2 -4" gridSize="9.41 -8.59" sizeRefAnim="IDLE"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="star"/>
    <Property name="AllowedFluid" value="water"/>
    <Property name="FillTexture" value="/Fluvo/Textures/ducky_water_tile.webp"/>
    <Property name="CutRadius" value="5"/>
    <Property name="NumParticlesToHatch" value="5"/>
    <Property name="SwallowSeconds" value="0.15"/>
  </DefaultProperties>
</InteractiveObject>
