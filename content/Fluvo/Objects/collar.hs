<?xml version="1.0" encoding="UTF-8"?>
<!-- The open end of a pipe that comes from the left. It has no effect on the game. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/collar.sprite" pos="0 0" gridSize="7.11 -7.11" isBackground="true"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
