<?xml version="1.0" encoding="UTF-8"?>
<!-- Points to the right, where water or wind leaves the picture. It has no effect on the game. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/arrow.sprite" pos="0 0" gridSize="12.44 -7.11" isBackground="true"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
