<?xml version="1.0" encoding="UTF-8"?>
<!-- Leads down out of the picture. It has no effect on the game. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/pipe.sprite" pos="0 0" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/pipe.sprite" pos="0 -12.4" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/pipe.sprite" pos="0 -24.8" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/pipe.sprite" pos="0 -37.2" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/pipe.sprite" pos="0 -49.6" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/pipe.sprite" pos="0 -62" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/pipe.sprite" pos="0 -74.4" gridSize="12.44 -12.44"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
