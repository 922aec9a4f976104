<?xml version="1.0" encoding="UTF-8"?>
<!-- A duck that takes only cold water. -->
<InteractiveObject base="star.hs">
  <Shapes>
    <Shape><Point pos="3.6 -0.2"/><Point pos="2.55 -2.75"/><Point pos="0 -3.8"/><Point pos="-2.55 -2.75"/><Point pos="-3.6 -0.2"/><Point pos="-2.55 2.35"/><Point pos="0 3.4"/><Point pos="2.55 2.35"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/nothing.sprite" gridSize="1 1"/>
    <Sprite filename="/Fluvo/Sprites/mark_cold.sprite" pos="3.7 3.1" gridSize="3.56 -3.56"/>
    <Sprite filename="/Fluvo/Sprites/duck_gubbo_fill.sprite" pos="-0.2 -4" gridSize="8.15 -8.15" sizeRefAnim="DUCK_EMPTY"/>
    <Sprite filename="/Fluvo/Sprites/duck_gubbo.sprite" pos="-0.2 -4" gridSize="9.41 -8.59" sizeRefAnim="IDLE"/>
  </Sprites>
  <DefaultProperties>
    <Property name="CutRadius" value="4.8"/>
    <Property name="FluidTemperature" value="cold"/>
  </DefaultProperties>
</InteractiveObject>
