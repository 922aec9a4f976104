<?xml version="1.0" encoding="UTF-8"?>
<!-- A lost thing in the soil; see found_mitten.hs. -->
<InteractiveObject base="found_bell.hs">
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/found_ring.sprite" pos="0 0" gridSize="12.44 -12.44" isBackground="true"/>
    <Sprite filename="/Fluvo/Sprites/found_iron.sprite" pos="0 0" gridSize="12.44 -12.44" isBackground="true"/>
  </Sprites>
</InteractiveObject>
