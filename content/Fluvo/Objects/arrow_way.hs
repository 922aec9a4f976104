<?xml version="1.0" encoding="UTF-8"?>
<!-- An arrow on the soil that points to the right, in the direction in which the view will move. It has no effect on the game. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/arrow.sprite" pos="0 0" gridSize="12.44 -7.11"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
