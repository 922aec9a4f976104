<?xml version="1.0" encoding="UTF-8"?>
<!-- Follows its PathPoints, with a joint at each corner. -->
<InteractiveObject>
  <DefaultProperties>
    <Property name="Type" value="pipe"/>
    <Property name="PipeType" value="segmented"/>
    <Property name="PipeWidth" value="3.56"/>
    <Property name="GrowthSeconds" value="2"/>
    <Property name="SegmentedSprite_StraightRepeatStep" value="5.69"/>
    <Property name="SegmentedSprite_CornerScaleFactor" value="1.375"/>
    <Property name="SegmentedCorners" value="90:/Fluvo/Textures/pipe_joint"/>
    <Property name="SegmentedSpritesAddEndcaps" value="1"/>
  </DefaultProperties>
</InteractiveObject>
