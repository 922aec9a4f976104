<?xml version="1.0" encoding="UTF-8"?>
<!-- A travelling duck that drills its way through rock. -->
<InteractiveObject base="star_travel.hs">
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/nothing.sprite" gridSize="1 1"/>
    <Sprite filename="/Fluvo/Sprites/drill.sprite" pos="-0.4 -6.2" gridSize="7.1 -8.9"/>
    <Sprite filename="/Fluvo/Sprites/duck_gubbo_fill.sprite" pos="-0.2 -4" gridSize="8.15 -8.15" sizeRefAnim="DUCK_EMPTY"/>
    <Sprite filename="/Fluvo/Sprites/duck_gubbo.sprite" pos="-0.2 -4" gridSize="9.41 -8.59" sizeRefAnim="IDLE"/>
    <Sprite filename="/Fluvo/Sprites/travel_vortex.sprite" gridSize="9 -9"/>
  </Sprites>
  <DefaultProperties>
    <Property name="CutsRock" value="1"/>
    <Property name="TeleportMoveEase" value="both"/>
  </DefaultProperties>
</InteractiveObject>
