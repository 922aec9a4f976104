<?xml version="1.0" encoding="UTF-8"?>
<!-- Where a pipe will grow. For the eye alone. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/socket.sprite" pos="0 0" gridSize="7.11 -7.11" isBackground="true"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
