<?xml version="1.0" encoding="UTF-8"?>
<!-- Grumbo's dinner. The moss on it goes with the fluid that he waits for. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-2.5 -2.5"/><Point pos="-2.5 2.5"/><Point pos="2.5 2.5"/><Point pos="2.5 -2.5"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/food_11.sprite" isBackground="true" gridSize="7.11 -7.11"/>
  </Sprites>
  <DefaultProperties>
    <Property name="IgnoreInEditorObjectSelect" value="1"/>
    <Property name="AlgaeCount" value="16"/>
  </DefaultProperties>
</InteractiveObject>
