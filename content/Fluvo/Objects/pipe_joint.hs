<?xml version="1.0" encoding="UTF-8"?>
<!-- The end of a pipe in the soil. It has no effect on the game. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/pipe_joint.sprite" pos="0 0" gridSize="3.4 -3.4"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
