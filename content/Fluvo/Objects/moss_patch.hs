<?xml version="1.0" encoding="UTF-8"?>
<!-- Moss that closes an opening until poisoned water or ooze removes it. Without an opening, it grows in the dirt. -->
<InteractiveObject>
  <Shapes>
    <Shape><Point pos="5 0"/><Point pos="3.54 -3.54"/><Point pos="0 -5"/><Point pos="-3.54 -3.54"/><Point pos="-5 0"/><Point pos="-3.54 3.54"/><Point pos="0 5"/><Point pos="3.54 3.54"/></Shape>
  </Shapes>
  <DefaultProperties>
    <Property name="Type" value="algaehider"/>
    <Property name="AlgaeCount" value="26"/>
  </DefaultProperties>
</InteractiveObject>
