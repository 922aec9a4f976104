<?xml version="1.0" encoding="UTF-8"?>
<!-- Turns around its bolt while a button is pressed, then falls shut again. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-12 -2"/><Point pos="-12 2"/><Point pos="12 2"/><Point pos="12 -2"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/sluice.sprite" pos="0 0" gridSize="24.89 -7.11" isBackground="true"/>
    <Sprite filename="/Fluvo/Sprites/bolt.sprite" pos="0 0" gridSize="5.33 -5.33" isBackground="true"/>
  </Sprites>
  <DefaultProperties>
    <Property name="SwitchBehavior" value="Gravity"/>
    <Property name="DegreesPerSecond" value="200"/>
    <Property name="BackwardsSpeedMultiplier" value="1"/>
    <Property name="MaxRelativeAngle" value="90"/>
  </DefaultProperties>
</InteractiveObject>
