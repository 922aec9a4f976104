<?xml version="1.0" encoding="UTF-8"?>
<!-- A duck. Its sprites are a star, an outline, the body that fills, and the shell on top of it. -->
<InteractiveObject base="star.hs">
  <Shapes>
    <Shape><Point pos="3.6 -0.2"/><Point pos="2.55 -2.75"/><Point pos="0 -3.8"/><Point pos="-2.55 -2.75"/><Point pos="-3.6 -0.2"/><Point pos="-2.55 2.35"/><Point pos="0 3.4"/><Point pos="2.55 2.35"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/nothing.sprite" gridSize="1 1"/>
    <Sprite filename="/Fluvo/Sprites/nothing.sprite" gridSize="1 1"/>
    <Sprite filename="/Fluvo/Sprites/duck_ferra_fill.sprite" pos="-0.2 -4" gridSize="8.15 -8.15" sizeRefAnim="DUCK_EMPTY"/>
    <Sprite filename="/Fluvo/Sprites/duck_ferra.sprite" pos="-0.2 -4" gridSize="9.41 -8.59" sizeRefAnim="IDLE"/>
  </Sprites>
  <DefaultProperties>
    <Property name="AllowedFluid" value="steam"/>
    <Property name="IgnoreFluid" value="water"/>
    <Property name="FillTexture" value="/Fluvo/Textures/ducky_steam_tile.webp"/>
  </DefaultProperties>
</InteractiveObject>
