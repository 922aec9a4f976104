<?xml version="1.0" encoding="UTF-8"?>
<!-- A tap for ooze, which removes soil. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-5 -1.2"/><Point pos="-5 2"/><Point pos="1 2"/><Point pos="1 -1.2"/></Shape>
    <Shape><Point pos="-1 -3.6"/><Point pos="-1 2"/><Point pos="3.6 2"/><Point pos="3.6 -3.6"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/spout_body.sprite" pos="0 0" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/spout_handle.sprite" pos="0 0" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/mark_ooze.sprite" pos="-1.5 0.3" gridSize="3 -3"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="spout"/>
    <Property name="Gauge" value="1.75 -0.1"/>
    <Property name="OffsetToMouth" value="2.2 -5"/>
    <Property name="ExpulsionAngle" value="-90"/>
    <Property name="ParticleSpeed" value="36"/>
    <Property name="OffsetVariation" value="0.4"/>
    <Property name="FluidType" value="ooze"/>
  </DefaultProperties>
</InteractiveObject>
