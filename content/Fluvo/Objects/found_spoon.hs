<?xml version="1.0" encoding="UTF-8"?>
<!-- Lost in the soil, like the plug. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-1 3.6"/><Point pos="1.3 4.4"/><Point pos="3.8 3.4"/><Point pos="4.2 1"/><Point pos="-2.4 -4.2"/><Point pos="-3.8 -3"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/found_ring.sprite" pos="0 0" gridSize="12.44 -12.44" isBackground="true"/>
    <Sprite filename="/Fluvo/Sprites/found_spoon.sprite" pos="0 0" gridSize="12.44 -12.44" isBackground="true"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="collectible"/>
  </DefaultProperties>
</InteractiveObject>
