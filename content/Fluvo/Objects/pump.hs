<?xml version="1.0" encoding="UTF-8"?>
<!-- Lifts what runs in at the top to its ConnectedSpout0, whose ParticlesPerSecond tells how fast. -->
<InteractiveObject base="basic_drain.hs">
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/drain.sprite" pos="0 0" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/cog.sprite" pos="0 0.3" gridSize="3.4 -3.4"/>
  </Sprites>
</InteractiveObject>
