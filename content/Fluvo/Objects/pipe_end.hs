<?xml version="1.0" encoding="UTF-8"?>
<!-- So far a pipe goes on to a room. For the eye alone. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/pipe_end.sprite" pos="0 0" gridSize="2.67 -2.67"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
