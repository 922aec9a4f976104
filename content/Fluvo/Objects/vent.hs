<?xml version="1.0" encoding="UTF-8"?>
<!-- A source of steam in the ground. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-4.2 -1"/><Point pos="-4.2 2.2"/><Point pos="4.2 2.2"/><Point pos="4.2 -1"/></Shape>
    <Shape><Point pos="-2 -6"/><Point pos="-2 -1"/><Point pos="2 -1"/><Point pos="2 -6"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/pipe_end.sprite" pos="0 -7.2" gridSize="2.67 -2.67"/>
    <Sprite filename="/Fluvo/Sprites/pipe_joint.sprite" pos="0 -8.6" gridSize="3.4 -3.4"/>
    <Sprite filename="/Fluvo/Sprites/vent.sprite" pos="0 0" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/mark_steam.sprite" pos="0 -0.5" gridSize="2.7 -2.7"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="spout"/>
    <Property name="ParticlesPerSecond" value="24"/>
    <Property name="SpoutType" value="openspout"/>
    <Property name="FluidType" value="steam"/>
    <Property name="Gauge" value="0 -4.2"/>
    <Property name="OffsetToMouth" value="0 3.6"/>
    <Property name="ExpulsionAngle" value="90"/>
    <Property name="ParticleSpeed" value="6"/>
    <Property name="OffsetVariation" value="2"/>
  </DefaultProperties>
</InteractiveObject>
