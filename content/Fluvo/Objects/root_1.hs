<?xml version="1.0" encoding="UTF-8"?>
<!-- Hangs out of the moss. It has no effect on the game. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/root_1.sprite" pos="0 0" gridSize="5.33 -9.96"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
