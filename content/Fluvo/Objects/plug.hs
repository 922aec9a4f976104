<?xml version="1.0" encoding="UTF-8"?>
<!-- A small board that fits on a floor drain. -->
<InteractiveObject base="board.hs">
  <Shapes>
    <Shape><Point pos="-5.8 -1.5"/><Point pos="-5.8 1.5"/><Point pos="5.8 1.5"/><Point pos="5.8 -1.5"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/gate.sprite" pos="0 0" gridSize="12.4 -5" isBackground="true"/>
    <Sprite filename="/Fluvo/Sprites/knob.sprite" pos="0 0" gridSize="5.33 -5.33" isBackground="true"/>
  </Sprites>
</InteractiveObject>
