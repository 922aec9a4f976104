-- Replaces the content by the shipped one, whatever state the player's copy is in. The script of a later version adds its
-- new tables and columns, and takes over the lines that copy: only the newest script may have them.
DELETE FROM FirstRunRows;
INSERT INTO FirstRunRows SELECT * FROM shipped.FirstRunRows;
DELETE FROM SynergyDuckInfo;
INSERT INTO SynergyDuckInfo SELECT * FROM shipped.SynergyDuckInfo;
INSERT OR REPLACE INTO EnergySystemSettings SELECT * FROM shipped.EnergySystemSettings;
INSERT OR REPLACE INTO HintPowerupInfo SELECT * FROM shipped.HintPowerupInfo;
INSERT OR REPLACE INTO OverworldMapInfo SELECT * FROM shipped.OverworldMapInfo;
INSERT OR REPLACE INTO GateInfo SELECT * FROM shipped.GateInfo;
INSERT OR REPLACE INTO UnlockRewardInfo SELECT * FROM shipped.UnlockRewardInfo;
INSERT OR REPLACE INTO Achievements SELECT * FROM shipped.Achievements;
INSERT OR REPLACE INTO CollectibleInfo SELECT * FROM shipped.CollectibleInfo;
INSERT OR REPLACE INTO MysteryDuckSettings SELECT * FROM shipped.MysteryDuckSettings;
INSERT OR REPLACE INTO SocialSettings SELECT * FROM shipped.SocialSettings;
INSERT OR REPLACE INTO BurstlyCurrencyInfo SELECT * FROM shipped.BurstlyCurrencyInfo;
INSERT OR REPLACE INTO EvilObjectInfo SELECT * FROM shipped.EvilObjectInfo;
INSERT OR REPLACE INTO LevelPackInfo SELECT * FROM shipped.LevelPackInfo;
INSERT OR REPLACE INTO MyDuckiesInfo SELECT * FROM shipped.MyDuckiesInfo;
INSERT OR REPLACE INTO VexoChallengeInfo SELECT * FROM shipped.VexoChallengeInfo;
INSERT OR REPLACE INTO VoiceInfo SELECT * FROM shipped.VoiceInfo;
INSERT OR REPLACE INTO LocationBackgroundInfo SELECT * FROM shipped.LocationBackgroundInfo;
INSERT OR REPLACE INTO LocationWidgetInfo SELECT * FROM shipped.LocationWidgetInfo;
INSERT OR REPLACE INTO LocationSpriteInfo SELECT * FROM shipped.LocationSpriteInfo;
INSERT OR REPLACE INTO LocationArmatureInfo SELECT * FROM shipped.LocationArmatureInfo;
INSERT OR REPLACE INTO OverWorldRoadInfo SELECT * FROM shipped.OverWorldRoadInfo;
INSERT OR REPLACE INTO OverWorldBackgroundInfo SELECT * FROM shipped.OverWorldBackgroundInfo;
INSERT OR REPLACE INTO OverWorldWidgetInfo SELECT * FROM shipped.OverWorldWidgetInfo;
INSERT OR REPLACE INTO OverWorldSpriteInfo SELECT * FROM shipped.OverWorldSpriteInfo;
-- The player's answers in this table stay.
INSERT OR IGNORE INTO Settings SELECT * FROM shipped.Settings;
UPDATE Settings SET Value = 7 WHERE Name = 'DatabaseVersion';
