<?xml version="1.0" encoding="UTF-8"?>
<!-- A puff of steam that finds its way through the soil, to show what becomes of it. -->
<InteractiveObject>
  <DefaultProperties>
    <Property name="Type" value="spout"/>
    <Property name="SpoutType" value="openspout"/>
    <Property name="FluidType" value="steam"/>
    <Property name="NumberParticles" value="1"/>
    <Property name="ParticlesPerSecond" value="8"/>
    <Property name="ParticleSpeed" value="2"/>
    <Property name="ExpulsionAngle" value="90"/>
    <Property name="NoCutHole" value="1"/>
  </DefaultProperties>
</InteractiveObject>
