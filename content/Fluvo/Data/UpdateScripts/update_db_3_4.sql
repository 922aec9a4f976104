UPDATE Settings SET Value = 1 WHERE Name = 'ExpertModeAvailable';
CREATE TABLE OverWorldRoadInfo (LocationName TEXT PRIMARY KEY, Water TEXT, GatePosition TEXT);
UPDATE Settings SET Value = 4 WHERE Name = 'DatabaseVersion';
