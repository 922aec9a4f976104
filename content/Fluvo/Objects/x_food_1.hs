<?xml version="1.0" encoding="UTF-8"?>
<!-- Food for Grumbo. The moss on it disappears when he gets the fluid that he wants. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-2.5 -2.5"/><Point pos="-2.5 2.5"/><Point pos="2.5 2.5"/><Point pos="2.5 -2.5"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/food_1.sprite" isBackground="true" gridSize="7.11 -7.11"/>
  </Sprites>
  <DefaultProperties>
    <Property name="IgnoreInEditorObjectSelect" value="1"/>
    <Property name="AlgaeCount" value="16"/>
  </DefaultProperties>
</InteractiveObject>
