<?xml version="1.0" encoding="UTF-8"?>
<!-- A tap for poisoned water, which Grumbo wants. -->
<InteractiveObject base="tap.hs">
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/spout_body.sprite" pos="0 0" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/spout_handle.sprite" pos="0 0" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/mark_poison.sprite" pos="-1.5 0.3" gridSize="3 -3"/>
  </Sprites>
  <DefaultProperties>
    <Property name="OffsetVariation" value="0.4"/>
    <Property name="FluidType" value="contaminatedwater"/>
  </DefaultProperties>
</InteractiveObject>
