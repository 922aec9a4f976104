<?xml version="1.0" encoding="UTF-8"?>
<!-- The lower end of a pipe from above. It is an openspout. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/pipe_mouth.sprite" pos="0 0" gridSize="12.44 -12.44"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
