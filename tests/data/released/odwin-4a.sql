-- The game's content besides its levels. A player's copy is led up to a new version by a script in UpdateScripts/,
-- see "Changing a shipped table" in content/README.md.

CREATE TABLE Settings (SettingsID INTEGER, Name TEXT PRIMARY KEY, Value INTEGER);
INSERT INTO Settings VALUES
    (0, 'DatabaseVersion', 4),
    (1, 'RVTSyncInterval', 0),
    (2, 'KillBurstly', 1),
    (3, 'TimesPaidThreshold', 0),
    (4, 'AmountPaidThreshold', 0),
    (5, 'ShoudBeConnectingToFB', 0),
    (6, 'LevelToStartAds', 1000),
    (7, 'LevelToRestartAds', 1000),
    (8, 'ExpertModeAvailable', 0),
    (9, 'DoRVTTimeCheck', 0),
    -- The player's answers, -1: not asked yet.
    (10, 'Age', -1),
    (11, 'SeenNewPublisher', -1),
    (12, 'SeenTrackingPermission', -1);

-- What a new player's tables hold. A row that the player has is never taken from here. The first power-up of each kind
-- is a gift that comes with its explanation.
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
CREATE TABLE EnergySystemSettings (ID INTEGER, Name TEXT PRIMARY KEY, Value TEXT);
INSERT INTO EnergySystemSettings VALUES
    (0, 'RechargeRate', '300'),
    (1, 'PlayCost', '1'),
    (2, 'RetryCost', '0'),
    (3, 'MaxEnergy', '10'),
    (4, 'GameplayReward', '0'),
    (5, 'OverfillBonus', '0'),
    (6, 'RechargeAmount', '1');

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

-- Places on the maps are pixels of the map strip (1280 high) / 960, / 1280.
CREATE TABLE OverworldMapInfo (
    LocationID INTEGER, LocationName TEXT PRIMARY KEY, BackgroundTexture TEXT, BackgroundLockedTexture TEXT,
    Layer INTEGER, ParallaxValue TEXT, Position TEXT, AspectRatio TEXT, Size TEXT, AspectBasis TEXT,
    RewardID INTEGER, PlayButtonOffset TEXT
);
INSERT INTO OverworldMapInfo VALUES (1, 'location1', '', '', 0, '1 1', '0.375 0.5', '1 1', '1 1', 'width', 0, '0 0');

-- A gate asks for about a third of the ducks before it.
CREATE TABLE GateInfo (
    ID INTEGER PRIMARY KEY, IsMiniGate INTEGER, Location TEXT, DuckCount INTEGER DEFAULT 0,
    TicketCount INTEGER DEFAULT 0, Position TEXT, Texture TEXT, RewardID INTEGER, LevelOrder INTEGER,
    IAPInternalID TEXT DEFAULT '', IsConstructionGate INTEGER DEFAULT 0
);
INSERT INTO GateInfo (ID, IsMiniGate, Location, Position, Texture, RewardID, LevelOrder) VALUES
    (1, 1, 'location1', '0.9948 0.682', '', 1, 7);

CREATE TABLE UnlockRewardInfo (
    RewardID INTEGER PRIMARY KEY, Energy INTEGER, TextHint INTEGER, VisualHint INTEGER, Vaccum INTEGER,
    Prefill INTEGER, Adapter INTEGER
);
-- No drop: whoever has one before level 8, which explains it, never hears of it again.
INSERT INTO UnlockRewardInfo VALUES (1, 3, 0, 1, 2, 0, 0);

CREATE TABLE Achievements (
    ID TEXT PRIMARY KEY, Hidden INTEGER DEFAULT 0, PreEarnedDescription TEXT, EarnedDescription TEXT, Image TEXT,
    SortingGroup INTEGER, FacebookDescription TEXT DEFAULT '', LevelFile TEXT DEFAULT '',
    GameCenterVisible INTEGER DEFAULT 1, AchievementType INTEGER DEFAULT 0, Location TEXT DEFAULT ''
);
-- AchievementType: 1 all levels of a location, 2 all its ducks, 3 all its ducks in expert mode.
INSERT INTO Achievements
    (ID, PreEarnedDescription, EarnedDescription, Image, SortingGroup, AchievementType, Location) VALUES
    ('ACH_GARDEN_LEVELS', 'ACH_GARDEN_LEVELS_PRE', 'ACH_GARDEN_LEVELS_DESC', 'garden_levels.png', 1, 1, 'location1'),
    ('ACH_GARDEN_DUCKS', 'ACH_GARDEN_DUCKS_PRE', 'ACH_GARDEN_DUCKS_DESC', 'garden_ducks.png', 2, 2, 'location1');

-- What was lost in the soil. A level names it as "CollectibleID"; a silhouette stands for what is still missing.
CREATE TABLE CollectibleInfo (
    CollectibleID INTEGER PRIMARY KEY, Name TEXT, Description TEXT, LockedDescription TEXT, Type INTEGER,
    LevelID TEXT, LevelFile TEXT, Texture TEXT, SilhouetteTexture TEXT, IconTexture TEXT, FullTexture TEXT,
    MapPosition TEXT, AspectRatio TEXT, Size TEXT, Layer INTEGER, ParallaxValue TEXT, Unlocked INTEGER,
    HasViewed INTEGER
);
INSERT INTO CollectibleInfo
    (CollectibleID, Name, Description, LockedDescription, Type, Texture, SilhouetteTexture, IconTexture, FullTexture) VALUES
    (1, 'FOUND_PLUG_NAME', 'FOUND_PLUG_DESC', 'FOUND_NOT_YET', 0, 'found_plug.png', 'found_ring.png', 'found_plug.png', 'found_plug.png'),
    (2, 'FOUND_SPOON_NAME', 'FOUND_SPOON_DESC', 'FOUND_NOT_YET', 0, 'found_spoon.png', 'found_ring.png', 'found_spoon.png', 'found_spoon.png'),
    (3, 'FOUND_FORK_NAME', 'FOUND_FORK_DESC', 'FOUND_NOT_YET', 0, 'found_fork.png', 'found_ring.png', 'found_fork.png', 'found_fork.png');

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
    (4, 0, 0, 0, 0, 1, '');

-- Links and notices that wait until the game can follow them.
CREATE TABLE CommandURI (HeldPushCommand TEXT);

-- Still without rows.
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
CREATE TABLE SynergyDuckInfo (MyDuckieID INTEGER, StartTime TEXT, EndTime TEXT);
CREATE TABLE VexoChallengeInfo (
    ID INTEGER PRIMARY KEY, Available INTEGER, Completed INTEGER, LevelName TEXT, LevelRequirements TEXT,
    TimesPlayed INTEGER, TimesCompleted INTEGER, Desc TEXT
);
CREATE TABLE VoiceInfo (
    ID INTEGER PRIMARY KEY, Filename TEXT, Character TEXT, LineType TEXT, Location TEXT, Animation TEXT,
    NextLine TEXT, IsReply INTEGER, AppearFromPack INTEGER, NextLineDelay REAL
);
-- Nobody speaks a language: friends hum, mumble and whistle. The place is a level ("gubbo-1-3") or who lives there.
INSERT INTO VoiceInfo VALUES
    (1, 'gubbo-hum', 'Gubbo', 'IdleBark', 'gubbo', NULL, NULL, 0, -1, 0),
    (2, 'gubbo-hoo', 'Gubbo', 'IdleBark', 'gubbo', NULL, NULL, 0, -1, 0),
    (3, 'grumbo-mumble', 'Grumbo', 'Vexo_IdleBark', 'grumbo', NULL, NULL, 0, -1, 0),
    (4, 'grumbo-yawn', 'Grumbo', 'Vexo_IdleBark', 'grumbo', NULL, NULL, 0, -1, 0),
    (5, 'ferra-whistle', 'Ferra', 'IdleBark', 'ferra', NULL, NULL, 0, -1, 0),
    (6, 'ferra-call', 'Ferra', 'IdleBark', 'ferra', NULL, 'ferra-echo', 0, -1, 0.4),
    (7, 'ferra-echo', 'Ferra', 'IdleBark', 'ferra', NULL, NULL, 1, -1, 0);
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
CREATE TABLE OverWorldBackgroundInfo (
    ID INTEGER PRIMARY KEY, Texture TEXT, Layer INTEGER, ParallaxValue TEXT, Position TEXT, AspectRatio TEXT,
    Size TEXT
);
CREATE TABLE OverWorldWidgetInfo (
    ID INTEGER PRIMARY KEY, Texture TEXT, Layer INTEGER, ParallaxValue TEXT, Position TEXT, AspectRatio TEXT,
    Size TEXT, WidgetType TEXT, AspectBasis TEXT, MovementVelocity TEXT
);
CREATE TABLE OverWorldSpriteInfo (
    ID INTEGER PRIMARY KEY, Sprite TEXT, Layer INTEGER, ParallaxValue TEXT, Position TEXT, Scale TEXT, Animation TEXT
);
