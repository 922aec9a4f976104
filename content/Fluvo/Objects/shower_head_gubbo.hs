<?xml version="1.0" encoding="UTF-8"?>
<!-- The shower above the friend. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/shower.sprite" pos="0 0" gridSize="12.44 -12.44"/>
  </Sprites>
  <DefaultProperties>
    <Property name="IgnoreInEditorObjectSelect" value="1"/>
    <Property name="OffsetToMouth" value="0 -4.6"/>
    <Property name="ExpulsionAngle" value="-90"/>
    <Property name="ParticleSpeed" value="10"/>
    <Property name="SprinklerWidth" value="5.2"/>
    <Property name="ExpulsionAngleVariation" value="24"/>
    <Property name="ParticlesPerSecond" value="60"/>
  </DefaultProperties>
</InteractiveObject>
