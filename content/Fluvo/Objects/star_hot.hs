<?xml version="1.0" encoding="UTF-8"?>
<!-- A duck that takes only hot water. -->
<InteractiveObject base="star_cold.hs">
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/nothing.sprite" gridSize="1 1"/>
    <Sprite filename="/Fluvo/Sprites/mark_hot.sprite" pos="3.7 3.1" gridSize="3.56 -3.56"/>
    <Sprite filename="/Fluvo/Sprites/duck_gubbo_fill.sprite" pos="-0.2 -4" gridSize="8.15 -8.15" sizeRefAnim="DUCK_EMPTY"/>
    <Sprite filename="/Fluvo/Sprites/duck_gubbo.sprite" pos="-0.2 -4" gridSize="9.41 -8.59" sizeRefAnim="IDLE"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidTemperature" value="hot"/>
  </DefaultProperties>
</InteractiveObject>
