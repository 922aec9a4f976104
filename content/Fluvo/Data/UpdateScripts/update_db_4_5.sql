UPDATE Settings SET Value = 1 WHERE Name = 'ExpertModeAvailable';
CREATE TABLE IF NOT EXISTS OverWorldRoadInfo (LocationName TEXT PRIMARY KEY, Water TEXT, GatePosition TEXT);
DROP TABLE IF EXISTS CommandURI;
UPDATE Settings SET Value = 5 WHERE Name = 'DatabaseVersion';
