<?xml version="1.0" encoding="UTF-8"?>
<!-- Belongs to old_cog_big.hs. It turns in the other direction, and faster. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/old_cog_small.sprite" pos="0 0" gridSize="10.67 -10.67"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
    <Property name="DegreesPerSecond" value="-60"/>
  </DefaultProperties>
</InteractiveObject>
