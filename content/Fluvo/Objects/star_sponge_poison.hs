<?xml version="1.0" encoding="UTF-8"?>
<!-- A duck that takes fluid as fast as it comes, and counts it later. For a friend who wants poison. -->
<InteractiveObject base="star_sponge.hs">
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/nothing.sprite" gridSize="1 1"/>
    <Sprite filename="/Fluvo/Sprites/mark_sponge.sprite" pos="-3.6 3.6" gridSize="3.56 -3.56"/>
    <Sprite filename="/Fluvo/Sprites/duck_grumbo_fill.sprite" pos="-0.2 -4" gridSize="8.15 -8.15" sizeRefAnim="DUCK_EMPTY"/>
    <Sprite filename="/Fluvo/Sprites/duck_grumbo.sprite" pos="-0.2 -4" gridSize="9.41 -8.59" sizeRefAnim="IDLE"/>
  </Sprites>
  <DefaultProperties>
    <Property name="AllowedFluid" value="contaminatedwater"/>
    <Property name="FillTexture" value="/Fluvo/Textures/ducky_poison_tile.webp"/>
  </DefaultProperties>
</InteractiveObject>
