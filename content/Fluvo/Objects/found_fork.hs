<?xml version="1.0" encoding="UTF-8"?>
<!-- Lost in the soil, like the plug. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-4.3 2.6"/><Point pos="-0.3 4.9"/><Point pos="2.2 1"/><Point pos="3.3 -3.4"/><Point pos="1.8 -4.6"/><Point pos="-2 -0.9"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/found_ring.sprite" pos="0 0" gridSize="12.44 -12.44" isBackground="true"/>
    <Sprite filename="/Fluvo/Sprites/found_fork.sprite" pos="0 0" gridSize="12.44 -12.44" isBackground="true"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="collectible"/>
  </DefaultProperties>
</InteractiveObject>
