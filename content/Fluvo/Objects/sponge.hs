<?xml version="1.0" encoding="UTF-8"?>
<!-- A soft bath sponge that floats. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="0 4.2"/><Point pos="2.55 3.64"/><Point pos="4.42 2.1"/><Point pos="5.1 0"/><Point pos="4.42 -2.1"/><Point pos="2.55 -3.64"/><Point pos="0 -4.2"/><Point pos="-2.55 -3.64"/><Point pos="-4.42 -2.1"/><Point pos="-5.1 0"/><Point pos="-4.42 2.1"/><Point pos="-2.55 3.64"/></Shape>
  </Shapes>
  <UVs><UV pos="0.5000 0.1429"/><UV pos="0.7054 0.1883"/><UV pos="0.8557 0.3125"/><UV pos="0.9107 0.4821"/><UV pos="0.8557 0.6518"/><UV pos="0.7054 0.7760"/><UV pos="0.5000 0.8214"/><UV pos="0.2946 0.7760"/><UV pos="0.1443 0.6518"/><UV pos="0.0893 0.4821"/><UV pos="0.1443 0.3125"/><UV pos="0.2946 0.1883"/></UVs>
  <VertIndices><Vert index="0"/><Vert index="1"/><Vert index="11"/><Vert index="2"/><Vert index="10"/><Vert index="3"/><Vert index="9"/><Vert index="4"/><Vert index="8"/><Vert index="5"/><Vert index="7"/><Vert index="6"/></VertIndices>
  <Sprites>
    <Sprite filename="/Fluvo/Sprites/sponge.sprite" pos="0 0" gridSize="1 -1" visible="false"/>
  </Sprites>
  <DefaultProperties>
    <Property name="Type" value="floater"/>
    <Property name="ShapeMatchingK" value="3000"/>
    <Property name="CollisionFrictionWorld" value="0.5"/>
    <Property name="CollisionFrictionFluid" value="0.5"/>
    <Property name="BuoyancyScalar" value="80"/>
    <Property name="BuoyancyFactorMin" value="0.8"/>
  </DefaultProperties>
</InteractiveObject>
