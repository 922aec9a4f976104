<?xml version="1.0" encoding="UTF-8"?>
<!-- Water on the map of a location, from one level to the next. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="-4 -4"/><Point pos="-4 4"/><Point pos="4 4"/><Point pos="4 -4"/></Shape>
  </Shapes>
  <DefaultProperties>
    <Property name="Type" value="water_path"/>
  </DefaultProperties>
</InteractiveObject>
