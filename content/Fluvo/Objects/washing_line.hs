<?xml version="1.0" encoding="UTF-8"?>
<!-- One red sock among white ones. It has no effect on the game. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/washing_line.sprite" pos="0 0" gridSize="53.33 -8.89" isBackground="true"/>
  </Sprites>
  <DefaultProperties>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
