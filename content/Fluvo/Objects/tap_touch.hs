<?xml version="1.0" encoding="UTF-8"?>
<!-- A tap that runs while a finger holds its button. -->
<InteractiveObject base="tap.hs">
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/spout_body.sprite" pos="0 0" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/spout_button.sprite" pos="0 0" gridSize="12.44 -12.44"/>
  </Sprites>
  <DefaultProperties>
    <Property name="SpoutType" value="touchspout"/>
  </DefaultProperties>
</InteractiveObject>
