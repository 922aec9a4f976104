<?xml version="1.0" encoding="UTF-8"?>
<!-- The pipes of Ferra's organ. Steam that the hood has gathered comes out of them. -->
<InteractiveObject>
  <DefaultProperties>
    <Property name="Type" value="spout"/>
    <Property name="SpoutType" value="openspout"/>
    <Property name="ExpulsionAngle" value="90"/>
    <Property name="ParticleSpeed" value="8"/>
    <Property name="OffsetVariation" value="2"/>
    <Property name="ParticlesPerSecond" value="10"/>
  </DefaultProperties>
</InteractiveObject>
