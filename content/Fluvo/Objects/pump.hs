<?xml version="1.0" encoding="UTF-8"?>
<!-- Lifts fluid that runs in at the top to its ConnectedSpout0. The ParticlesPerSecond of that spout set the speed. -->
<InteractiveObject base="basic_drain.hs">
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/drain.sprite" pos="0 0" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/cog.sprite" pos="0 0.3" gridSize="3.4 -3.4"/>
  </Sprites>
</InteractiveObject>
