<?xml version="1.0" encoding="UTF-8"?>
<!-- The big duck. It needs many drops, and appears with an explosion. -->
<InteractiveObject base="star.hs">
  <Shapes>
    <Shape><Point pos="5.4 -0.3"/><Point pos="3.82 -4.12"/><Point pos="0 -5.7"/><Point pos="-3.82 -4.12"/><Point pos="-5.4 -0.3"/><Point pos="-3.82 3.53"/><Point pos="0 5.1"/><Point pos="3.82 3.53"/></Shape>
  </Shapes>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/nothing.sprite" gridSize="1 1"/>
    <Sprite filename="/Fluvo/Sprites/nothing.sprite" gridSize="1 1"/>
    <Sprite filename="/Fluvo/Sprites/duck_gubbo_fill.sprite" pos="-0.3 -6" gridSize="12.23 -12.23" sizeRefAnim="DUCK_EMPTY"/>
    <Sprite filename="/Fluvo/Sprites/duck_gubbo.sprite" pos="-0.3 -6" gridSize="14.12 -12.88" sizeRefAnim="IDLE"/>
  </Sprites>
  <DefaultProperties>
    <Property name="CutRadius" value="7.2"/>
    <Property name="StarType" value="mega"/>
    <Property name="NumParticlesToHatch" value="15"/>
    <Property name="SwallowSeconds" value="0.2"/>
    <Property name="BlastRadius" value="6.2"/>
    <Property name="BlastPower" value="2000"/>
  </DefaultProperties>
</InteractiveObject>
