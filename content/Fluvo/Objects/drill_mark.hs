<?xml version="1.0" encoding="UTF-8"?>
<!-- Chalk: a drill will pass here, to the right. It takes the mark along. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/drill_mark.sprite" pos="0 0" gridSize="5.33 -5.33"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="positive_details"/>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
