<?xml version="1.0" encoding="UTF-8"?>
<!-- Lost in the soil. The ring turns behind it; once it is dug free it flies to the player. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-3.56 3.78"/><Point pos="3.56 3.78"/><Point pos="4 -2"/><Point pos="2.22 -4"/><Point pos="-2.22 -4"/><Point pos="-4 -2"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/found_ring.sprite" pos="0 0" gridSize="12.44 -12.44" isBackground="true"/>
    <Sprite filename="/Fluvo/Sprites/found_plug.sprite" pos="0 0" gridSize="12.44 -12.44" isBackground="true"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="collectible"/>
  </DefaultProperties>
</InteractiveObject>
