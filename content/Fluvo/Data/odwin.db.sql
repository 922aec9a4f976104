-- The game's content, except for the levels. Scripts in UpdateScripts/ upgrade the players' copies: see "Changing a
-- shipped table" in content/README.md.

CREATE TABLE Settings (SettingsID INTEGER, Name TEXT PRIMARY KEY, Value INTEGER);
INSERT INTO Settings VALUES
    (0, 'DatabaseVersion', 7),
    (1, 'RVTSyncInterval', 0),
    (2, 'KillBurstly', 1),
    (3, 'TimesPaidThreshold', 0),
    (4, 'AmountPaidThreshold', 0),
    (5, 'ShoudBeConnectingToFB', 0),
    (6, 'LevelToStartAds', 1000),
    (7, 'LevelToRestartAds', 1000),
    (8, 'ExpertModeAvailable', 1),
    (9, 'DoRVTTimeCheck', 0),
    -- Earlier versions saved the player's answers here. -1: not asked yet.
    (10, 'Age', -1),
    (11, 'SeenNewPublisher', -1),
    (12, 'SeenTrackingPermission', -1);

-- The first rows of a new player's tables. They never replace rows that the player has. The first power-up of each kind
-- is a gift, which the player gets when it is explained.
CREATE TABLE FirstRunRows (TableName TEXT, RowKey TEXT, ColumnName TEXT, Value TEXT);
INSERT INTO FirstRunRows VALUES
    ('LevelInfo', 's_new_beginnings', 'ID', 's_new_beginnings'),
    ('LevelInfo', 's_new_beginnings', 'Unlocked', '1'),
    ('PlayerData', 'DidRemoveEnergyScreen', 'EventName', 'DidRemoveEnergyScreen'),
    ('PlayerData', 'DidRemoveEnergyScreen', 'EventValue', '1'),
    ('HintInfo', 'VISUAL_HINTS_NAME', 'Title', 'VISUAL_HINTS_NAME'),
    ('HintInfo', 'VISUAL_HINTS_NAME', 'Count', '3'),
    ('PowerupInfo', 'VACUUM_POWERUP_NAME', 'Title', 'VACUUM_POWERUP_NAME'),
    ('PowerupInfo', 'VACUUM_POWERUP_NAME', 'Count', '0'),
    ('PowerupInfo', 'DROP_POWERUP_NAME', 'Title', 'DROP_POWERUP_NAME'),
    ('PowerupInfo', 'DROP_POWERUP_NAME', 'Count', '0'),
    ('PowerupInfo', 'ADAPTER_POWERUP_NAME', 'Title', 'ADAPTER_POWERUP_NAME'),
    ('PowerupInfo', 'ADAPTER_POWERUP_NAME', 'Count', '0'),
    ('Settings', 'AudioOn', 'Name', 'AudioOn'),
    ('Settings', 'AudioOn', 'Value', '1'),
    ('Settings', 'MusicOn', 'Name', 'MusicOn'),
    ('Settings', 'MusicOn', 'Value', '1'),
    ('Settings', 'VoiceOn', 'Name', 'VoiceOn'),
    ('Settings', 'VoiceOn', 'Value', '1');

-- Energy: ten levels in a row, then one more every five minutes. A retry is free.
-- A RechargeRate below 300 seconds counts as 300, one above 3600 as 3600.
CREATE TABLE EnergySystemSettings (ID INTEGER, Name TEXT PRIMARY KEY, Value TEXT);
INSERT INTO EnergySystemSettings VALUES
    (0, 'RechargeRate', '300'),
    (1, 'PlayCost', '1'),
    (2, 'RetryCost', '0'),
    (3, 'MaxEnergy', '10'),
    (4, 'GameplayReward', '0'),
    (5, 'OverfillBonus', '0'),
    (6, 'RechargeAmount', '1');

-- Power-ups: the level of the first location that unlocks each; how far and how strongly the magnet (a "vacuum") pulls;
-- how much of a duck the drops fill. HintTutorialRetryThreshold: after how many retries the hint is explained.
CREATE TABLE HintPowerupInfo (Variable TEXT PRIMARY KEY, Value REAL);
INSERT INTO HintPowerupInfo VALUES
    ('VaccumUnlockFromLevel', 5),
    ('DropUnlockFromLevel', 8),
    ('AbsorberUnlockFromLevel', 11),
    ('HintTutorialRetryThreshold', 2),
    ('VacuumForce', 45),
    ('VacuumMaxForce', 45),
    ('VacuumMaxD', 20),
    ('VacuumMinAngle', 0),
    ('VacuumMaxAngle', 360),
    ('VacuumFriction', 0.4),
    ('DropPercentage', 0.9);

-- Positions on maps, which are 1280 pixels high: x is in pixels / 960, y in pixels / 1280.
CREATE TABLE OverworldMapInfo (
    LocationID INTEGER, LocationName TEXT PRIMARY KEY, BackgroundTexture TEXT, BackgroundLockedTexture TEXT,
    Layer INTEGER, ParallaxValue TEXT, Position TEXT, AspectRatio TEXT, Size TEXT, AspectBasis TEXT,
    RewardID INTEGER, PlayButtonOffset TEXT
);
INSERT INTO OverworldMapInfo VALUES
    (1, 'location1', 'overworld_garden.webp', '', 5, '1 1', '0.4896 0.3406', '452 324', '1 0.253125', 'height', 0, '-0.2479 0.1328'),
    (2, 'location2', 'overworld_baths.webp', 'overworld_baths_dark.webp', 5, '1 1', '0.2667 0.6813', '452 324', '1 0.253125', 'height', 0, '0.2625 0.1187'),
    (3, 'location3', 'overworld_wash.webp', 'overworld_wash_dark.webp', 5, '1 1', '1.0625 0.6813', '452 324', '1 0.253125', 'height', 0, '0.0000 0.1859');
-- The way from the previous location: the path of the water, as in Locations/location1.xml, and the gate's position.
CREATE TABLE OverWorldRoadInfo (LocationName TEXT PRIMARY KEY, Water TEXT, GatePosition TEXT);
INSERT INTO OverWorldRoadInfo VALUES
    ('location1', '156.8 185.6,156.8 240,70.4 264,70.4 336,70.4 408,96 460.8,180.8 483.2', ''),
    ('location2', '180.8 483.2,265.6 505.6,352 512,424 518.4,496 524.8,507.2 536,507.2 592,512 640,516.8 688,484.8 728,452.8 768,424 768,408 816', '0.6542 0.6125'),
    ('location3', '408 816,392 864,480 873.6,560 876.8,640 883.2,704 883.2,768 886.4,784 887,800 887.5,816 888', '0.8917 0.8500');

-- A gate needs about a third of the ducks before it. Gates.cpp calculates the number; DuckCount isn't used.
CREATE TABLE GateInfo (
    ID INTEGER PRIMARY KEY, IsMiniGate INTEGER, Location TEXT, DuckCount INTEGER DEFAULT 0,
    TicketCount INTEGER DEFAULT 0, Position TEXT, Texture TEXT, RewardID INTEGER, LevelOrder INTEGER,
    IAPInternalID TEXT DEFAULT '', IsConstructionGate INTEGER DEFAULT 0
);
-- The gate into a location is at the end of the previous one. The popup that offers a film shows Texture.
INSERT INTO GateInfo (ID, IsMiniGate, Location, Position, Texture, RewardID, LevelOrder) VALUES
    (1, 1, 'location1', '0.7969 0.6695', 'map_gate.webp', 1, 6),
    (2, 1, 'location1', '1.5125 0.9133', 'map_gate.webp', 3, 11),
    (3, 0, 'location2', '1.7667 0.8203', 'overworld_baths.webp', 4, 1),
    (4, 1, 'location2', '0.9792 0.7563', 'map_gate.webp', 5, 8),
    (5, 0, 'location3', '1.7833 0.8016', 'overworld_wash.webp', 6, 1),
    (6, 1, 'location3', '1.0250 0.7438', 'map_gate.webp', 7, 9);

-- Gates open long before the water reaches them if the player wins the challenges, too. No gate may give a power-up
-- that HintPowerupInfo unlocks later.
CREATE TABLE UnlockRewardInfo (
    RewardID INTEGER PRIMARY KEY, Energy INTEGER, TextHint INTEGER, VisualHint INTEGER, Vaccum INTEGER,
    Prefill INTEGER, Adapter INTEGER
);
INSERT INTO UnlockRewardInfo VALUES
    (1, 3, 0, 2, 0, 0, 0),
    (2, 5, 0, 2, 0, 0, 0),   -- for a full stamp card
    (3, 3, 0, 1, 2, 0, 0),
    (4, 5, 0, 2, 1, 0, 0),
    (5, 3, 0, 1, 2, 0, 0),
    (6, 5, 0, 1, 1, 2, 0),
    (7, 3, 0, 1, 0, 1, 2);

CREATE TABLE Achievements (
    ID TEXT PRIMARY KEY, Hidden INTEGER DEFAULT 0, PreEarnedDescription TEXT, EarnedDescription TEXT, Image TEXT,
    SortingGroup INTEGER, FacebookDescription TEXT DEFAULT '', LevelFile TEXT DEFAULT '',
    GameCenterVisible INTEGER DEFAULT 1, AchievementType INTEGER DEFAULT 0, Location TEXT DEFAULT ''
);
-- AchievementType: 0 for the way in which any level is won (Achievements.cpp), 1 for all levels of a location,
-- 2 for all its ducks, 3 for all its ducks at night, 4 for three mystery ducks.
INSERT INTO Achievements
    (ID, PreEarnedDescription, EarnedDescription, Image, SortingGroup, AchievementType, Location) VALUES
    ('ACH_GARDEN_LEVELS', 'ACH_GARDEN_LEVELS_PRE', 'ACH_GARDEN_LEVELS_DESC', 'garden_levels.png', 1, 1, 'location1'),
    ('ACH_GARDEN_DUCKS', 'ACH_GARDEN_DUCKS_PRE', 'ACH_GARDEN_DUCKS_DESC', 'garden_ducks.png', 2, 2, 'location1'),
    ('ACH_GARDEN_NIGHT', 'ACH_GARDEN_NIGHT_PRE', 'ACH_GARDEN_NIGHT_DESC', 'garden_night.png', 3, 3, 'location1'),
    ('ACH_BATHS_LEVELS', 'ACH_BATHS_LEVELS_PRE', 'ACH_BATHS_LEVELS_DESC', 'baths_levels.png', 4, 1, 'location2'),
    ('ACH_BATHS_DUCKS', 'ACH_BATHS_DUCKS_PRE', 'ACH_BATHS_DUCKS_DESC', 'baths_ducks.png', 5, 2, 'location2'),
    ('ACH_BATHS_NIGHT', 'ACH_BATHS_NIGHT_PRE', 'ACH_BATHS_NIGHT_DESC', 'baths_night.png', 6, 3, 'location2'),
    ('ACH_WASH_LEVELS', 'ACH_WASH_LEVELS_PRE', 'ACH_WASH_LEVELS_DESC', 'wash_levels.png', 7, 1, 'location3'),
    ('ACH_WASH_DUCKS', 'ACH_WASH_DUCKS_PRE', 'ACH_WASH_DUCKS_DESC', 'wash_ducks.png', 8, 2, 'location3'),
    ('ACH_WASH_NIGHT', 'ACH_WASH_NIGHT_PRE', 'ACH_WASH_NIGHT_DESC', 'wash_night.png', 9, 3, 'location3'),
    ('ACH_ONE_STROKE', 'ACH_ONE_STROKE_PRE', 'ACH_ONE_STROKE_DESC', 'one_stroke.png', 10, 0, ''),
    ('ACH_CLEAN_RUSH', 'ACH_CLEAN_RUSH_PRE', 'ACH_CLEAN_RUSH_DESC', 'clean_rush.png', 11, 0, ''),
    ('ACH_LET_SLEEP', 'ACH_LET_SLEEP_PRE', 'ACH_LET_SLEEP_DESC', 'let_sleep.png', 12, 0, ''),
    ('ACH_HALF_TIME', 'ACH_HALF_TIME_PRE', 'ACH_HALF_TIME_DESC', 'half_time.png', 13, 0, ''),
    ('ACH_LONG_BATH', 'ACH_LONG_BATH_PRE', 'ACH_LONG_BATH_DESC', 'long_bath.png', 14, 0, ''),
    ('ACH_FIFTH_TRY', 'ACH_FIFTH_TRY_PRE', 'ACH_FIFTH_TRY_DESC', 'fifth_try.png', 15, 0, ''),
    ('ACH_STAMPS_1', 'ACH_STAMPS_1_PRE', 'ACH_STAMPS_1_DESC', 'stamps_1.png', 16, 4, ''),
    ('ACH_STAMPS_2', 'ACH_STAMPS_2_PRE', 'ACH_STAMPS_2_DESC', 'stamps_2.png', 17, 4, ''),
    ('ACH_STAMPS_3', 'ACH_STAMPS_3_PRE', 'ACH_STAMPS_3_DESC', 'stamps_3.png', 18, 4, '');
UPDATE Achievements SET LevelFile = 's_duck_rush' WHERE ID = 'ACH_CLEAN_RUSH';   -- where it can be tried

-- Things that were lost in the soil. Levels refer to them by "CollectibleID". Until one is found, its silhouette is shown.
CREATE TABLE CollectibleInfo (
    CollectibleID INTEGER PRIMARY KEY, Name TEXT, Description TEXT, LockedDescription TEXT, Type INTEGER,
    LevelID TEXT, LevelFile TEXT, Texture TEXT, SilhouetteTexture TEXT, IconTexture TEXT, FullTexture TEXT,
    MapPosition TEXT, AspectRatio TEXT, Size TEXT, Layer INTEGER, ParallaxValue TEXT, Unlocked INTEGER,
    HasViewed INTEGER
);
-- Three for each location, from the second on. The LevelFile of the third is a level for players who have all three.
INSERT INTO CollectibleInfo
    (CollectibleID, Name, Description, LockedDescription, Type, LevelFile, Texture, SilhouetteTexture, IconTexture,
     FullTexture) VALUES
    (1, 'FOUND_MITTEN_NAME', 'FOUND_MITTEN_DESC', 'FOUND_NOT_YET', 0, '', 'found_mitten.png', 'found_mitten_gone.png', 'found_mitten.png', 'found_mitten_card.png'),
    (2, 'FOUND_SKATE_NAME', 'FOUND_SKATE_DESC', 'FOUND_NOT_YET', 0, '', 'found_skate.png', 'found_skate_gone.png', 'found_skate.png', 'found_skate_card.png'),
    (3, 'FOUND_BELL_NAME', 'FOUND_BELL_DESC', 'FOUND_NOT_YET', 0, 's_ten_in_a_row', 'found_bell.png', 'found_bell_gone.png', 'found_bell.png', 'found_bell_card.png'),
    (4, 'FOUND_PEG_NAME', 'FOUND_PEG_DESC', 'FOUND_NOT_YET', 0, '', 'found_peg.png', 'found_peg_gone.png', 'found_peg.png', 'found_peg_card.png'),
    (5, 'FOUND_COG_NAME', 'FOUND_COG_DESC', 'FOUND_NOT_YET', 0, '', 'found_cog.png', 'found_cog_gone.png', 'found_cog.png', 'found_cog_card.png'),
    (6, 'FOUND_IRON_NAME', 'FOUND_IRON_DESC', 'FOUND_NOT_YET', 0, 's_big_quack', 'found_iron.png', 'found_iron_gone.png', 'found_iron.png', 'found_iron_card.png');
-- The level that hides each of them, and its place on the map.
UPDATE CollectibleInfo SET LevelID = 's_upside_down_bath', MapPosition = '0.5854 0.8281' WHERE CollectibleID = 1;
UPDATE CollectibleInfo SET LevelID = 's_toad_tea', MapPosition = '1.0833 0.8750' WHERE CollectibleID = 2;
UPDATE CollectibleInfo SET LevelID = 's_fire_drill', MapPosition = '1.4896 0.9219' WHERE CollectibleID = 3;
UPDATE CollectibleInfo SET LevelID = 's_put_a_lid', MapPosition = '0.4375 0.3047' WHERE CollectibleID = 4;
UPDATE CollectibleInfo SET LevelID = 's_up_and_pop', MapPosition = '0.5625 0.6344' WHERE CollectibleID = 5;
UPDATE CollectibleInfo SET LevelID = 's_one_red_sock', MapPosition = '1.4062 0.8594' WHERE CollectibleID = 6;

CREATE TABLE MysteryDuckSettings (ID INTEGER, Name TEXT PRIMARY KEY, Value TEXT);
INSERT INTO MysteryDuckSettings VALUES
    (0, 'Schedule', '86400'),
    (1, 'PlacementRange', '5'),
    (2, 'GateForFirstAppearance', '1'),
    (3, 'LevelForFirstAppearance', '8');

CREATE TABLE SocialSettings (ID INTEGER, Name TEXT PRIMARY KEY, Value TEXT);
INSERT INTO SocialSettings VALUES
    (0, 'MaxPendingMessages', '50'),
    (1, 'MaxPendingReceivedMessages', '50'),
    (2, 'MaxPendingGiftReceivedMessages', '20'),
    (3, 'MaxPendingEnergyReceivedMessages', '20'),
    (4, 'MaxPendingTicketReceivedMessagesOverall', '10'),
    (5, 'MaxPendingTicketReceivedMessagesPerGate', '3'),
    (6, 'FriendSelectorFilter', '');

CREATE TABLE BurstlyCurrencyInfo (
    Burstly_RewardID INTEGER PRIMARY KEY, Burstly_TextHint INTEGER, Burstly_VisualHint INTEGER,
    Burstly_Vaccum INTEGER, Burstly_Prefill INTEGER, Burstly_Adapter INTEGER, Burstly_LevelID TEXT
);
INSERT INTO BurstlyCurrencyInfo VALUES
    (1, 0, 1, 0, 0, 0, ''),
    (2, 0, 0, 1, 0, 0, ''),
    (3, 0, 0, 0, 1, 0, ''),
    (4, 0, 0, 0, 0, 1, 's_duck_rush');

-- These two tables have no rows yet.
CREATE TABLE EvilObjectInfo (
    ID INTEGER PRIMARY KEY, Basename TEXT, ObjectName TEXT, GroupName TEXT, Unlocked INTEGER, HasViewed INTEGER
);
CREATE TABLE LevelPackInfo (
    ID INTEGER PRIMARY KEY, Storyline INTEGER, PackName TEXT, Hidden INTEGER, Unlocked INTEGER, StarsRequired INTEGER,
    TitleText TEXT, SubtitleText TEXT, LockedText TEXT, MainTexture TEXT, FrameTexture TEXT, LockedTexture TEXT,
    IsLevelPack INTEGER, FB_AlbumName TEXT, LS_Unlocked INTEGER, SimulateUnlock INTEGER
);
CREATE TABLE MyDuckiesInfo (
    MyDuckiesInfoID INTEGER PRIMARY KEY, Name TEXT, Description TEXT, Texture TEXT, AchievementID TEXT,
    IsSynergy INTEGER, IsMysteryDuck INTEGER
);
-- Each duck is won with an achievement, except for the first, which every player has.
INSERT INTO MyDuckiesInfo VALUES
    (0, 'DUCK_PLAIN_NAME', 'DUCK_PLAIN_DESC', 'duck_plain.png', '', 0, 0),
    (1, 'DUCK_MOSS_NAME', 'DUCK_MOSS_DESC', 'duck_moss.png', 'ACH_GARDEN_LEVELS', 0, 0),
    (2, 'DUCK_SCARF_NAME', 'DUCK_SCARF_DESC', 'duck_scarf.png', 'ACH_GARDEN_DUCKS', 0, 0),
    (3, 'DUCK_HOT_NAME', 'DUCK_HOT_DESC', 'duck_hot.png', 'ACH_BATHS_LEVELS', 0, 0),
    (4, 'DUCK_COLD_NAME', 'DUCK_COLD_DESC', 'duck_cold.png', 'ACH_BATHS_DUCKS', 0, 0),
    (5, 'DUCK_BOBBLE_NAME', 'DUCK_BOBBLE_DESC', 'duck_bobble.png', 'ACH_BATHS_NIGHT', 0, 0),
    (6, 'DUCK_FOAM_NAME', 'DUCK_FOAM_DESC', 'duck_foam.png', 'ACH_WASH_LEVELS', 0, 0),
    (7, 'DUCK_PEG_NAME', 'DUCK_PEG_DESC', 'duck_peg.png', 'ACH_WASH_DUCKS', 0, 0),
    (8, 'DUCK_BOW_NAME', 'DUCK_BOW_DESC', 'duck_bow.png', 'ACH_WASH_NIGHT', 0, 0),
    (9, 'DUCK_SHADES_NAME', 'DUCK_SHADES_DESC', 'duck_shades.png', 'ACH_STAMPS_1', 0, 1),
    (10, 'DUCK_CROWN_NAME', 'DUCK_CROWN_DESC', 'duck_crown.png', 'ACH_STAMPS_2', 0, 1),
    (11, 'DUCK_SAILOR_NAME', 'DUCK_SAILOR_DESC', 'duck_sailor.png', 'ACH_STAMPS_3', 0, 1);
CREATE TABLE SynergyDuckInfo (MyDuckieID INTEGER, StartTime TEXT, EndTime TEXT);
CREATE TABLE VexoChallengeInfo (
    ID INTEGER PRIMARY KEY, Available INTEGER, Completed INTEGER, LevelName TEXT, LevelRequirements TEXT,
    TimesPlayed INTEGER, TimesCompleted INTEGER, Desc TEXT
);
CREATE TABLE VoiceInfo (
    ID INTEGER PRIMARY KEY, Filename TEXT, Character TEXT, LineType TEXT, Location TEXT, Animation TEXT,
    NextLine TEXT, IsReply INTEGER, AppearFromPack INTEGER, NextLineDelay REAL
);
-- Friends don't speak, but hum, mumble and whistle. Location is a level ("gubbo-1-3") or a friend. NextLineDelay is the time
-- from the end of the sound to the answer, in seconds. By then, players must have read the subtitle.
INSERT INTO VoiceInfo VALUES
    (1, 'gubbo-hum', 'Gubbo', 'IdleBark', 'gubbo', NULL, NULL, 0, -1, 0),
    (2, 'gubbo-hoo', 'Gubbo', 'IdleBark', 'gubbo', NULL, NULL, 0, -1, 0),
    (3, 'grumbo-mumble', 'Grumbo', 'Vexo_IdleBark', 'grumbo', NULL, NULL, 0, -1, 0),
    (4, 'grumbo-yawn', 'Grumbo', 'Vexo_IdleBark', 'grumbo', NULL, NULL, 0, -1, 0),
    (5, 'ferra-whistle', 'Ferra', 'IdleBark', 'ferra', NULL, NULL, 0, -1, 0),
    (6, 'ferra-call', 'Ferra', 'IdleBark', 'ferra', NULL, 'ferra-echo', 0, -1, 2.1),
    (7, 'ferra-echo', 'Ferra', 'IdleBark', 'ferra', NULL, NULL, 1, -1, 0),
    (8, 'gubbo-hum', 'Gubbo', 'LevelWin', 'gubbo', NULL, NULL, 0, -1, 0),
    (9, 'grumbo-mumble', 'Grumbo', 'Vexo_LevelWin', 'grumbo', NULL, NULL, 0, -1, 0),
    (10, 'ferra-whistle', 'Ferra', 'LevelWin', 'ferra', NULL, NULL, 0, -1, 0);
CREATE TABLE LocationBackgroundInfo (
    ID INTEGER PRIMARY KEY, Location TEXT, Texture TEXT, ExpertModeTexture TEXT, Layer INTEGER, ParallaxValue TEXT,
    Position TEXT, AspectRatio TEXT, Size TEXT, IsForExpertModeOnly INTEGER
);
CREATE TABLE LocationWidgetInfo (
    ID INTEGER PRIMARY KEY, Location TEXT, Texture TEXT, ExpertModeTexture TEXT, Layer INTEGER, ParallaxValue TEXT,
    Position TEXT, AspectRatio TEXT, Size TEXT, WidgetType TEXT, AspectBasis TEXT, GateType TEXT,
    IsForExpertModeOnly INTEGER, Velocity TEXT, Tile TEXT, FlipTexture INTEGER, Text TEXT
);
CREATE TABLE LocationSpriteInfo (
    ID INTEGER PRIMARY KEY, Location TEXT, Sprite TEXT, Layer INTEGER, ParallaxValue TEXT, Position TEXT,
    Scale TEXT, Animation TEXT
);
CREATE TABLE LocationArmatureInfo (
    ID INTEGER PRIMARY KEY, Location TEXT, Layer INTEGER, ParallaxValue TEXT, Position TEXT, Scale TEXT,
    AnimationType TEXT, Animations TEXT, WaitTime TEXT, SkeletonFile TEXT, XMLFile TEXT, ActorID TEXT,
    WidgetPosition TEXT, WidgetSize TEXT, WidgetAspectBasis TEXT, WidgetAspectRatio TEXT, IdleAnimations TEXT,
    IsForExpertModeOnly INTEGER, Velocity TEXT
);
-- Friends on the map of all locations.
INSERT INTO LocationArmatureInfo
    (ID, Location, Layer, ParallaxValue, Position, Scale, SkeletonFile, XMLFile, ActorID, IdleAnimations) VALUES
    (1, 'overworld', 4, '1 1', '1.0250 0.3719', '1 1', '/Fluvo/Skeletons/MainMenu_ferra.skeleton', '/Fluvo/Animations/MainMenu_MainMenu.xml', 'ferra', 'IdleMain'),
    (2, 'overworld', 4, '1 1', '1.5646 0.3797', '1 1', '/Fluvo/Skeletons/MainMenu_grumbo.skeleton', '/Fluvo/Animations/MainMenu_MainMenu.xml', 'grumbo', 'IdleMain');
CREATE TABLE OverWorldBackgroundInfo (
    ID INTEGER PRIMARY KEY, Texture TEXT, Layer INTEGER, ParallaxValue TEXT, Position TEXT, AspectRatio TEXT,
    Size TEXT
);
INSERT INTO OverWorldBackgroundInfo VALUES
    (1, 'overworld_sky.webp', 0, '0.28 1', '0.0000 0.0000', '1024 240', '1 0.1875'),
    (2, 'overworld_hills.webp', 1, '0.6 1', '0.0000 0.1344', '1368 68', '1 0.053125'),
    (3, 'overworld_1.webp', 2, '1 1', '0.0000 0.0312', '900 1240', '1 0.96875'),
    (4, 'overworld_2.webp', 2, '1 1', '0.9375 0.0312', '900 1240', '1 0.96875'),
    (5, 'map_garden_moss.webp', 10, '1 1', '0.0000 0.1594', '1800 48', '1 0.0375');
CREATE TABLE OverWorldWidgetInfo (
    ID INTEGER PRIMARY KEY, Texture TEXT, Layer INTEGER, ParallaxValue TEXT, Position TEXT, AspectRatio TEXT,
    Size TEXT, WidgetType TEXT, AspectBasis TEXT, MovementVelocity TEXT
);
INSERT INTO OverWorldWidgetInfo VALUES
    (1, 'map_tap.webp', 11, '1 1', '0.1958 0.1313', '124 190', '1 0.148438', 'WT_LABEL', 'height', '0 0');
CREATE TABLE OverWorldSpriteInfo (
    ID INTEGER PRIMARY KEY, Sprite TEXT, Layer INTEGER, ParallaxValue TEXT, Position TEXT, Scale TEXT, Animation TEXT
);
