<?xml version="1.0" encoding="UTF-8"?>
<!-- The last piece of a pipe that leads to a room. It has no effect on the game. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/pipe_end.sprite" pos="0 0" gridSize="2.67 -2.67"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
