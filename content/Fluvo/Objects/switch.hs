<?xml version="1.0" encoding="UTF-8"?>
<!-- Any fluid that falls on the button presses it, and it stays pressed. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-3.1 -1.8"/><Point pos="-2.6 0.6"/><Point pos="-1 1.8"/><Point pos="1 1.8"/><Point pos="2.6 0.6"/><Point pos="3.1 -1.8"/></Shape>
    <Shape><Point pos="-4.7 -4"/><Point pos="-4.7 -1.8"/><Point pos="4.7 -1.8"/><Point pos="4.7 -4"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/switch.sprite" pos="0 0" gridSize="12.44 -12.44" sizeRefAnim="IDLE"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="switch"/>
    <Property name="SwitchType" value="flip"/>
    <Property name="DropsToPress" value="1"/>
    <Property name="SpoutCollisionIndex" value="0"/>
  </DefaultProperties>
</InteractiveObject>
