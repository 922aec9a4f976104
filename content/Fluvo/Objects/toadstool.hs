<?xml version="1.0" encoding="UTF-8"?>
<!-- Water that runs over it is poisoned. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-4.89 -0.44"/><Point pos="-4.22 2.67"/><Point pos="0 4.44"/><Point pos="4.22 2.67"/><Point pos="4.89 -0.44"/><Point pos="2.44 -4.44"/><Point pos="-2.44 -4.44"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/toadstool.sprite" pos="0 0" gridSize="12.44 -12.44"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="toadstool"/>
  </DefaultProperties>
</InteractiveObject>
