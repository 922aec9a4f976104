<?xml version="1.0" encoding="UTF-8"?>
<!-- Blows to the right, unless the level turns it. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="0.00 4.70"/><Point pos="2.76 3.80"/><Point pos="4.47 1.45"/><Point pos="4.47 -1.45"/><Point pos="2.76 -3.80"/><Point pos="0.00 -4.70"/><Point pos="-2.76 -3.80"/><Point pos="-4.47 -1.45"/><Point pos="-4.47 1.45"/><Point pos="-2.76 3.80"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/fan_frame.sprite" pos="0 0" gridSize="12.44 -12.44" isBackground="true"/>
    <Sprite filename="/Fluvo/Sprites/fan_blades.sprite" pos="0 0" gridSize="12.44 -12.44" isBackground="true"/>
    <Sprite filename="/Fluvo/Sprites/ribbon.sprite" pos="8.8 0" gridSize="8.9 -4.45" sizeRefAnim="On" isBackground="true"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="fan"/>
    <Property name="Fans" value="1 2"/>
    <Property name="FanType" value="fan"/>
    <Property name="VacuumBlows" value="1"/>
    <Property name="VacuumOn" value="1"/>
    <Property name="VacuumMaxD" value="40"/>
    <Property name="VacuumMinAngle" value="-12"/>
    <Property name="VacuumMaxAngle" value="12"/>
    <Property name="VacuumCenterOffsetA" value="5 -3.5"/>
    <Property name="VacuumCenterOffsetB" value="5 3.5"/>
    <Property name="VacuumForce" value="30"/>
  </DefaultProperties>
</InteractiveObject>
