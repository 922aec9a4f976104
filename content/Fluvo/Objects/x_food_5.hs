<?xml version="1.0" encoding="UTF-8"?>
<!-- Food for Grumbo. The moss on it disappears when he gets the fluid that he wants. -->
<InteractiveObject base="x_food_1.hs">
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/food_5.sprite" isBackground="true" gridSize="7.11 -7.11"/>
  </Sprites>
</InteractiveObject>
