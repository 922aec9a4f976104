<?xml version="1.0" encoding="UTF-8"?>
<!-- A root from which a drop of poisoned water falls after six seconds. Its picture falls; the spout of the
     level pours where it lands. -->
<InteractiveObject base="root_1.hs">
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/root_1.sprite" pos="0 2.5" gridSize="2.67 -4.98"/>
    <Sprite filename="/Fluvo/Sprites/drip_poison.sprite" pos="0.1 -0.9" gridSize="2 -2.8"/>
  </Sprites>
</InteractiveObject>
