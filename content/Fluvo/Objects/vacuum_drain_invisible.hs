<?xml version="1.0" encoding="UTF-8"?>
<!-- The magnet, a power-up: wind from all sides towards a duck. It has no picture. -->
<InteractiveObject>
  <DefaultProperties>
    <Property name="IgnoreInEditorObjectSelect" value="1"/>
  </DefaultProperties>
</InteractiveObject>
