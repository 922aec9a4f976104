<?xml version="1.0" encoding="UTF-8"?>
<!-- A tap for mud. It runs while a finger holds its button. -->
<InteractiveObject base="tap_touch.hs">
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/spout_body.sprite" pos="0 0" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/spout_button.sprite" pos="0 0" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/mark_mud.sprite" pos="-1.5 0.3" gridSize="3 -3"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidType" value="mud"/>
  </DefaultProperties>
</InteractiveObject>
