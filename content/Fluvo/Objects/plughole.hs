<?xml version="1.0" encoding="UTF-8"?>
<!-- Marks the place in a floor where a bath may run out. It has no effect on the game. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/plughole.sprite" pos="0 0" gridSize="12.44 -7.11" isBackground="true"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
