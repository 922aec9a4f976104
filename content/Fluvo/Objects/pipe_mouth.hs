<?xml version="1.0" encoding="UTF-8"?>
<!-- Where a pipe that comes from above ends, as an openspout. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/pipe_mouth.sprite" pos="0 0" gridSize="12.44 -12.44"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
