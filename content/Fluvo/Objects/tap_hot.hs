<?xml version="1.0" encoding="UTF-8"?>
<!-- A tap for hot water. -->
<InteractiveObject base="tap.hs">
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/spout_body.sprite" pos="0 0" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/spout_handle.sprite" pos="0 0" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/mark_hot.sprite" pos="-1.5 0.3" gridSize="3 -3"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidTemperature" value="hot"/>
  </DefaultProperties>
</InteractiveObject>
