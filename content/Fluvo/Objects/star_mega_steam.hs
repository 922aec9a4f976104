<?xml version="1.0" encoding="UTF-8"?>
<!-- The big duck, for a friend who wants steam. -->
<InteractiveObject base="star_mega_poison.hs">
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/nothing.sprite" gridSize="1 1"/>
    <Sprite filename="/Fluvo/Sprites/nothing.sprite" gridSize="1 1"/>
    <Sprite filename="/Fluvo/Sprites/duck_ferra_fill.sprite" pos="-0.3 -6" gridSize="12.23 -12.23" sizeRefAnim="DUCK_EMPTY"/>
    <Sprite filename="/Fluvo/Sprites/duck_ferra.sprite" pos="-0.3 -6" gridSize="14.12 -12.88" sizeRefAnim="IDLE"/>
  </Sprites>
  <DefaultProperties>
    <Property name="AllowedFluid" value="steam"/>
    <Property name="IgnoreFluid" value="water"/>
    <Property name="FillTexture" value="/Fluvo/Textures/ducky_steam_tile.webp"/>
    <Property name="BlastRadius" value="6.2"/>
  </DefaultProperties>
</InteractiveObject>
