-- Links that wait for the game survive its end; a retry costs no energy any more.
CREATE TABLE CommandURI (HeldPushCommand TEXT);
UPDATE EnergySystemSettings SET Value = '0' WHERE Name = 'RetryCost';
UPDATE Settings SET Value = 2 WHERE Name = 'DatabaseVersion';
