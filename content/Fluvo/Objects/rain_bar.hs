<?xml version="1.0" encoding="UTF-8"?>
<!-- A pipe with many holes, right below a ceiling. It rains from its whole length. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/rain_bar.sprite" pos="0 0" gridSize="35.56 -4"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="spout"/>
    <Property name="SpoutType" value="openspout"/>
    <Property name="FluidsCollide" value="0"/>
    <Property name="OffsetToMouth" value="0 -2.2"/>
    <Property name="OffsetVariation" value="12.4"/>
    <Property name="ExpulsionAngle" value="-90"/>
    <Property name="ParticleSpeed" value="10"/>
    <Property name="ParticlesPerSecond" value="30"/>
  </DefaultProperties>
</InteractiveObject>
