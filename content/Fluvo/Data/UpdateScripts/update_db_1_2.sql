-- Saves links that the game couldn't follow before it ended. Retries cost no energy any more.
CREATE TABLE CommandURI (HeldPushCommand TEXT);
UPDATE EnergySystemSettings SET Value = '0' WHERE Name = 'RetryCost';
UPDATE Settings SET Value = 2 WHERE Name = 'DatabaseVersion';
