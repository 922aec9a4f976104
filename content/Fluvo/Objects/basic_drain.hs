<?xml version="1.0" encoding="UTF-8"?>
<!-- Fluid runs in at the top. The shape is the basket and the space where fluid gathers around it. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-4.9 -2.2"/><Point pos="-4.9 4.8"/><Point pos="4.9 4.8"/><Point pos="4.9 -2.2"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/drain.sprite" pos="0 0" gridSize="12.44 -12.44"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="spout"/>
    <Property name="SpoutType" value="splitter"/>
  </DefaultProperties>
</InteractiveObject>
