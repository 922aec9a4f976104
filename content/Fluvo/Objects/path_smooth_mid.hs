<?xml version="1.0" encoding="UTF-8"?>
<!-- A piece of a rail. The level editor puts as many as fit between two things. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-1.5 -1.78"/><Point pos="-1.5 1.78"/><Point pos="1.5 1.78"/><Point pos="1.5 -1.78"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/rail.sprite" gridSize="3 -3.56"/>
  </Sprites>
</InteractiveObject>
