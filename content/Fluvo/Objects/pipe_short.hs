<?xml version="1.0" encoding="UTF-8"?>
<!-- Between a hood and the room above it. For the eye alone. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/pipe_short.sprite" pos="0 0" gridSize="12.44 -2.67"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
