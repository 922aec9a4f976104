<?xml version="1.0" encoding="UTF-8"?>
<!-- Follows curves: every third of its PathPoints is on them. -->
<InteractiveObject>
  <DefaultProperties>
    <Property name="Type" value="pipe"/>
    <Property name="PipeType" value="smooth"/>
    <Property name="PipeWidth" value="3.56"/>
    <Property name="GrowthSeconds" value="2"/>
    <Property name="Smooth_Texture" value="/Fluvo/Textures/pipes_texture.png"/>
  </DefaultProperties>
</InteractiveObject>
