<?xml version="1.0" encoding="UTF-8"?>
<!-- Grumbo's dinner. The moss on it goes with the fluid that he waits for. -->
<InteractiveObject base="x_food_1.hs">
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/food_8.sprite" isBackground="true" gridSize="7.11 -7.11"/>
  </Sprites>
</InteractiveObject>
