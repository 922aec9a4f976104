<?xml version="1.0" encoding="UTF-8"?>
<!-- The drain of a friend who wants poisoned water: a sign on the funnel says so. -->
<InteractiveObject base="basic_drain.hs">
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/drain.sprite" pos="0 0" gridSize="12.44 -12.44"/>
    <Sprite filename="/Fluvo/Sprites/mark_poison.sprite" pos="0 -0.7" gridSize="2.7 -2.7"/>
  </Sprites>
</InteractiveObject>
