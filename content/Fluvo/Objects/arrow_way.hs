<?xml version="1.0" encoding="UTF-8"?>
<!-- Lies on the soil and points to the right, where the picture will move. For the eye alone. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/arrow.sprite" pos="0 0" gridSize="12.44 -7.11"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
