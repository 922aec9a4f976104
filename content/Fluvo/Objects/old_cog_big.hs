<?xml version="1.0" encoding="UTF-8"?>
<!-- A cog on rock, where it can't be dug free. It turns if MotorOn is 1. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/old_cog_big.sprite" pos="0 0" gridSize="14.22 -14.22"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
    <Property name="DegreesPerSecond" value="45"/>
  </DefaultProperties>
</InteractiveObject>
