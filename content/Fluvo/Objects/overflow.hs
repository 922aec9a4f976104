<?xml version="1.0" encoding="UTF-8"?>
<!-- A grid high up in the wall of a bath. What rises to it flows on through a pipe. -->
<InteractiveObject base="floor_drain.hs">
  <Shapes>
    <Shape><Point pos="-2.6 -1.5"/><Point pos="-2.6 1.5"/><Point pos="2.6 1.5"/><Point pos="2.6 -1.5"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/plughole.sprite" pos="0 0" gridSize="7 -4"/>
  </Sprites>
  <DefaultProperties>
    <Property name="SpoutType" value="splitter"/>
  </DefaultProperties>
</InteractiveObject>
