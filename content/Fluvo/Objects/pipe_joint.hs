<?xml version="1.0" encoding="UTF-8"?>
<!-- Where a pipe ends in the soil. For the eye alone. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/pipe_joint.sprite" pos="0 0" gridSize="3.4 -3.4"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
