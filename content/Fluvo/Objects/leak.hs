<?xml version="1.0" encoding="UTF-8"?>
<!-- A puff of steam from the soil, which shows players what another object does with steam. -->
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
