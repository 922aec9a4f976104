<?xml version="1.0" encoding="UTF-8"?>
<!-- Hangs from above. Steam that touches it turns to water, which drips from its tips. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-4.22 4.67"/><Point pos="4.22 4.67"/><Point pos="3.33 0.22"/><Point pos="0.67 -4.89"/><Point pos="-2 -1.33"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/icicle_glow.sprite" pos="0 0" gridSize="14 -14"/>
    <Sprite filename="/Fluvo/Sprites/icicle.sprite" pos="0 0" gridSize="12.44 -12.44" sizeRefAnim="ICICLE_IDLE"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="icyhot"/>
    <Property name="TemperatureType" value="cold"/>
    <Property name="ObjectType" value="icicle"/>
    <Property name="FluidType" value="water"/>
    <Property name="SteamForADrop" value="1"/>
    <Property name="ParticlesPerSecond" value="10"/>
    <Property name="ParticleSpeed" value="1"/>
    <Property name="SpawnOffset0" value="0.7 -5.4"/>
    <Property name="SpawnOffsetProbability0" value="0.7"/>
    <Property name="SpawnOffset1" value="-2 -2"/>
    <Property name="SpawnOffsetProbability1" value="0.3"/>
  </DefaultProperties>
</InteractiveObject>
