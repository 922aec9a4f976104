<?xml version="1.0" encoding="UTF-8"?>
<!-- Sweeps from side to side over what is below it. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-4.78 0"/><Point pos="-3.56 1.33"/><Point pos="3.56 1.33"/><Point pos="4.78 0"/><Point pos="4.78 -3.22"/><Point pos="-4.78 -3.22"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/shower.sprite" pos="0 0" gridSize="12.44 -12.44"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="spout"/>
    <Property name="SpoutType" value="openspout"/>
    <Property name="OffsetToMouth" value="0 -4.6"/>
    <Property name="ExpulsionAngle" value="-90"/>
    <Property name="ParticleSpeed" value="10"/>
    <Property name="SprinklerWidth" value="6"/>
    <Property name="SprinklerSteps" value="5"/>
    <Property name="ParticlesPerSecond" value="30"/>
  </DefaultProperties>
</InteractiveObject>
