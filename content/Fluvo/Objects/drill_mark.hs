<?xml version="1.0" encoding="UTF-8"?>
<!-- A chalk mark that shows where a drill will pass, to the right. The drill removes it. -->
<InteractiveObject>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/drill_mark.sprite" pos="0 0" gridSize="5.33 -5.33"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="positive_details"/>
    <Property name="FluidsCollide" value="0"/>
  </DefaultProperties>
</InteractiveObject>
