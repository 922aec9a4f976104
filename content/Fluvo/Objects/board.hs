<?xml version="1.0" encoding="UTF-8"?>
<!-- A board that a finger drags by its knob, along its path. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-12 -2"/><Point pos="-12 2"/><Point pos="12 2"/><Point pos="12 -2"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/gate.sprite" pos="0 0" gridSize="24.89 -7.11" isBackground="true"/>
    <Sprite filename="/Fluvo/Sprites/knob.sprite" pos="0 0" gridSize="5.33 -5.33" isBackground="true"/>
  </Sprites>
  <DefaultProperties>
    <Property name="PathPos0" value="0 0"/>
    <Property name="PathPos1" value="19 0"/>
    <Property name="Interactive" value="1"/>
    <Property name="Draggable" value="1"/>
    <Property name="MaxDragVelocity" value="80"/>
    <Property name="MotorBreakable" value="0"/>
  </DefaultProperties>
</InteractiveObject>
