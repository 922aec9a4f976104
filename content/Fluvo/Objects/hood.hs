<?xml version="1.0" encoding="UTF-8"?>
<!-- Steam gathers under it. The pipe above it leads to Ferra's organ. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-4.9 -4.8"/><Point pos="-4.9 1.8"/><Point pos="4.9 1.8"/><Point pos="4.9 -4.8"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/hood.sprite" pos="0 0" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/mark_steam.sprite" pos="0 0.2" gridSize="2.7 -2.7"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="spout"/>
    <Property name="SpoutType" value="splitter"/>
  </DefaultProperties>
</InteractiveObject>
