<?xml version="1.0" encoding="UTF-8"?>
<!-- A duckling, full after two drops. -->
<InteractiveObject base="star.hs">
  <Shapes>
    <Shape><Point pos="2.52 -0.14"/><Point pos="1.78 -1.92"/><Point pos="0 -2.66"/><Point pos="-1.78 -1.92"/><Point pos="-2.52 -0.14"/><Point pos="-1.78 1.65"/><Point pos="0 2.38"/><Point pos="1.78 1.65"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/nothing.sprite" gridSize="1 1"/>
    <Sprite filename="/Fluvo/Sprites/nothing.sprite" gridSize="1 1"/>
    <Sprite filename="/Fluvo/Sprites/duck_gubbo_fill.sprite" pos="-0.14 -2.8" gridSize="5.71 -5.71" sizeRefAnim="DUCK_EMPTY"/>
    <Sprite filename="/Fluvo/Sprites/duck_gubbo.sprite" pos="-0.14 -2.8" gridSize="6.59 -6.01" sizeRefAnim="IDLE"/>
  </Sprites>
  <DefaultProperties>
    <Property name="CutRadius" value="3.36"/>
    <Property name="StarType" value="baby"/>
    <Property name="NumParticlesToHatch" value="2"/>
  </DefaultProperties>
</InteractiveObject>
