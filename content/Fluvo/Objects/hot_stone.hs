<?xml version="1.0" encoding="UTF-8"?>
<!-- Steam that touches it turns to ooze, which drips from it. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-2 3.78"/><Point pos="0.89 4.44"/><Point pos="3.33 2.67"/><Point pos="4 0"/><Point pos="2.44 -2.67"/><Point pos="0 -4.44"/><Point pos="-2.67 -2.44"/><Point pos="-4 0"/><Point pos="-3.56 2.44"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/hot_stone_glow.sprite" pos="0 0" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/hot_stone.sprite" pos="0 0" gridSize="12.44 -12.44"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="icyhotooze"/>
    <Property name="TemperatureType" value="hot"/>
    <Property name="FluidType" value="ooze"/>
    <Property name="SteamForADrop" value="1"/>
    <Property name="ParticlesPerSecond" value="6"/>
    <Property name="ParticleSpeed" value="1"/>
    <Property name="SpawnOffset0" value="0 -5"/>
  </DefaultProperties>
</InteractiveObject>
