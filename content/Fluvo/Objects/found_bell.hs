<?xml version="1.0" encoding="UTF-8"?>
<!-- A lost thing in the soil; see found_mitten.hs. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-3.6 3.8"/><Point pos="3.6 3.8"/><Point pos="4.2 -2.4"/><Point pos="2.2 -4.2"/><Point pos="-2.2 -4.2"/><Point pos="-4.2 -2.4"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/found_ring.sprite" pos="0 0" gridSize="12.44 -12.44" isBackground="true"/>
    <Sprite filename="/Fluvo/Sprites/found_bell.sprite" pos="0 0" gridSize="12.44 -12.44" isBackground="true"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="collectible"/>
  </DefaultProperties>
</InteractiveObject>
