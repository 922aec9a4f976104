<?xml version="1.0" encoding="UTF-8"?>
<!-- A grid in a floor. Fluid that runs over it disappears. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-4.9 -2.2"/><Point pos="-4.9 2"/><Point pos="4.9 2"/><Point pos="4.9 -2.2"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/plughole.sprite" pos="0 0" gridSize="12.44 -7.11"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="spout"/>
    <Property name="SpoutType" value="drain"/>
  </DefaultProperties>
</InteractiveObject>
