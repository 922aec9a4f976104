<?xml version="1.0" encoding="UTF-8"?>
<!-- A board across a shaft. Its ends are in the rock, and a switch draws it in there. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-12 -2"/><Point pos="-12 2"/><Point pos="12 2"/><Point pos="12 -2"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/sluice.sprite" pos="0 0" gridSize="24.89 -7.11" isBackground="true"/>
  </Sprites>
  <DefaultProperties>
    <Property name="PathPos0" value="0 0"/>
    <Property name="PathPos1" value="19 0"/>
    <Property name="MotorMoveSpeed" value="30"/>
    <Property name="MotorBreakable" value="1"/>
  </DefaultProperties>
</InteractiveObject>
