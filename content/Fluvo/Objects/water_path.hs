<?xml version="1.0" encoding="UTF-8"?>
<!-- Water on the map of a location, from one level to the next. If its PathType is "segmented", it is drawn as a
     pipe, see pipe_bent.hs. Its width is for a screen that is 2048 high. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-4 -4"/><Point pos="-4 4"/><Point pos="4 4"/><Point pos="4 -4"/></Shape>
  </Shapes>
  <DefaultProperties>
    <Property name="Type" value="water_path"/>
    <Property name="PathType" value="smooth"/>
    <Property name="PathWidth" value="89.6"/>
    <Property name="Smooth_SegmentsPerCurve" value="49"/>
    <Property name="Smooth_Texture" value="/Fluvo/Textures/map_water.webp"/>
  </DefaultProperties>
</InteractiveObject>
