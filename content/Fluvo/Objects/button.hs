<?xml version="1.0" encoding="UTF-8"?>
<!-- Works while fluid falls or lies on its top, the third shape. Drops that come to rest beside it have no effect. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-3.1 2.2"/><Point pos="-2.6 4.6"/><Point pos="-1 5.8"/><Point pos="1 5.8"/><Point pos="2.6 4.6"/><Point pos="3.1 2.2"/></Shape>
    <Shape><Point pos="-4.7 0"/><Point pos="-4.7 2.2"/><Point pos="4.7 2.2"/><Point pos="4.7 0"/></Shape>
    <Shape><Point pos="-1.3 4.9"/><Point pos="-1 5.8"/><Point pos="1 5.8"/><Point pos="1.3 4.9"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/switch_cap.sprite" pos="0 3.78" gridSize="7.11 -4.44"/>
    <Sprite filename="/Fluvo/Sprites/switch_base.sprite" pos="0 4" gridSize="12.44 -12.44"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="switch"/>
    <Property name="SwitchType" value="momentary"/>
    <Property name="DropsToPress" value="1"/>
    <Property name="MomentaryTimeout" value="1"/>
    <Property name="SpoutCollisionIndex" value="2"/>
    <Property name="Button0" value="0"/>
    <Property name="ButtonIn" value="2.3"/>
    <Property name="ButtonOut" value="3.78"/>
  </DefaultProperties>
</InteractiveObject>
