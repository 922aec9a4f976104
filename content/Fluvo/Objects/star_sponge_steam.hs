<?xml version="1.0" encoding="UTF-8"?>
<!-- A duck that takes fluid as fast as it comes, and counts it later. For a friend who wants steam. -->
<InteractiveObject base="star_sponge.hs">
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/nothing.sprite" gridSize="1 1"/>
    <Sprite filename="/Fluvo/Sprites/mark_sponge.sprite" pos="-3.6 3.6" gridSize="3.56 -3.56"/>
    <Sprite filename="/Fluvo/Sprites/duck_ferra_fill.sprite" pos="-0.2 -4" gridSize="8.15 -8.15" sizeRefAnim="DUCK_EMPTY"/>
    <Sprite filename="/Fluvo/Sprites/duck_ferra.sprite" pos="-0.2 -4" gridSize="9.41 -8.59" sizeRefAnim="IDLE"/>
  </Sprites>
  <DefaultProperties>
    <Property name="AllowedFluid" value="steam"/>
    <Property name="IgnoreFluid" value="water"/>
    <Property name="FillTexture" value="/Fluvo/Textures/ducky_steam_tile.webp"/>
  </DefaultProperties>
</InteractiveObject>
