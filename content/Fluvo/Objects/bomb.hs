<?xml version="1.0" encoding="UTF-8"?>
<!-- Any drop lights it. It breaks rock, and everything near it. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-0.40 2.70"/><Point pos="1.83 1.97"/><Point pos="3.21 0.07"/><Point pos="3.21 -2.27"/><Point pos="1.83 -4.17"/><Point pos="-0.40 -4.90"/><Point pos="-2.63 -4.17"/><Point pos="-4.01 -2.27"/><Point pos="-4.01 0.07"/><Point pos="-2.63 1.97"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/bomb.sprite" pos="0 0" gridSize="12.44 -12.44" sizeRefAnim="BOMB_IDLE"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="bomb"/>
    <Property name="DropsToLight" value="1"/>
    <Property name="FuseSeconds" value="1.5"/>
    <Property name="BlastRadius" value="15"/>
    <Property name="BlastPower" value="4000"/>
  </DefaultProperties>
</InteractiveObject>
