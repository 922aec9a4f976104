<?xml version="1.0" encoding="UTF-8"?>
<!-- Holds fluid. It is a ring of masses with a picture stretched over it; the lowest mass is the mouth. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="0 1"/><Point pos="0.5 0.87"/><Point pos="0.87 0.5"/><Point pos="1 0"/><Point pos="0.87 -0.5"/><Point pos="0.5 -0.87"/><Point pos="0 -1"/><Point pos="-0.5 -0.87"/><Point pos="-0.87 -0.5"/><Point pos="-1 0"/><Point pos="-0.87 0.5"/><Point pos="-0.5 0.87"/></Shape>
  </Shapes>
  <UVs><UV pos="0.5000 0.0536"/><UV pos="0.6607 0.0967"/><UV pos="0.7783 0.2143"/><UV pos="0.8214 0.3750"/><UV pos="0.7783 0.5357"/><UV pos="0.6607 0.6533"/><UV pos="0.5000 0.6964"/><UV pos="0.3393 0.6533"/><UV pos="0.2217 0.5357"/><UV pos="0.1786 0.3750"/><UV pos="0.2217 0.2143"/><UV pos="0.3393 0.0967"/></UVs>
  <VertIndices><Vert index="0"/><Vert index="1"/><Vert index="11"/><Vert index="2"/><Vert index="10"/><Vert index="3"/><Vert index="9"/><Vert index="4"/><Vert index="8"/><Vert index="5"/><Vert index="7"/><Vert index="6"/></VertIndices>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/balloon.sprite" pos="0 0" gridSize="1 -1" visible="false"/>
    <Sprite filename="/Fluvo/Sprites/balloon_knot.sprite" pos="0 0" gridSize="2.42 -2.42" sizeRefAnim="bind"/>
    <Sprite filename="/Fluvo/Sprites/balloon_poison.sprite" pos="0 0" gridSize="1 -1" visible="false"/>
    <Sprite filename="/Fluvo/Sprites/balloon_steam.sprite" pos="0 0" gridSize="1 -1" visible="false"/>
    <Sprite filename="/Fluvo/Sprites/balloon_mud.sprite" pos="0 0" gridSize="1 -1" visible="false"/>
    <Sprite filename="/Fluvo/Sprites/balloon_water.sprite" pos="0 0" gridSize="1 -1" visible="false"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="waterballoon"/>
    <Property name="MinParticles" value="15"/>
    <Property name="MaxParticles" value="64"/>
    <Property name="MaxSteamParticles" value="50"/>
    <Property name="SteamLift" value="1.5"/>
    <Property name="MinScale" value="2 2"/>
    <Property name="MaxScale" value="2.6 2.6"/>
    <Property name="StretchPopThresholdMin" value="0.5"/>
    <Property name="StretchPopThresholdMax" value="0.5"/>
    <Property name="AttachVertIndex" value="6"/>
    <Property name="ShapeMatchingK" value="300"/>
    <Property name="CollisionFrictionWorld" value="0.5"/>
    <Property name="CollisionFrictionFluid" value="0.5"/>
    <Property name="ContaminatedSpriteIndex" value="2"/>
    <Property name="SteamSpriteIndex" value="3"/>
    <Property name="MudSpriteIndex" value="4"/>
    <Property name="WaterSpriteIndex" value="5"/>
  </DefaultProperties>
</InteractiveObject>
