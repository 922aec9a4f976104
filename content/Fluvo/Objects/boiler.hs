<?xml version="1.0" encoding="UTF-8"?>
<!-- Removes fluid that is led to it, and whistles. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-0.9 3"/><Point pos="-0.9 4"/><Point pos="0.9 4"/><Point pos="0.9 3"/></Shape>
    <Shape><Point pos="-4 1.56"/><Point pos="4 1.56"/><Point pos="4 -4.67"/><Point pos="-4 -4.67"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/boiler.sprite" pos="0 0" gridSize="12.44 -12.44"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="spout"/>
    <Property name="SpoutType" value="particlinator"/>
    <Property name="OffsetToMouth" value="0 4.5"/>
    <Property name="ParticlesPerSecond" value="20"/>
    <Property name="ParticlinatorSprites" value="0"/>
    <Property name="IdleAnimation" value="IDLE"/>
    <Property name="ShootAnimation" value="WHISTLE"/>
    <Property name="ParticleEmitter" value="/Fluvo/Objects/whistle.emitter"/>
    <Property name="EmitterAngle" value="0"/>
  </DefaultProperties>
</InteractiveObject>
