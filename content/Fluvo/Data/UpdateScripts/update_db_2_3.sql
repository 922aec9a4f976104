-- Adds achievements and lost things. The first power-up of each kind becomes a gift.
UPDATE FirstRunRows SET Value = '0' WHERE TableName = 'PowerupInfo' AND ColumnName = 'Count';
INSERT INTO Achievements
    (ID, PreEarnedDescription, EarnedDescription, Image, SortingGroup, AchievementType, Location) VALUES
    ('ACH_GARDEN_LEVELS', 'ACH_GARDEN_LEVELS_PRE', 'ACH_GARDEN_LEVELS_DESC', 'garden_levels.png', 1, 1, 'location1'),
    ('ACH_GARDEN_DUCKS', 'ACH_GARDEN_DUCKS_PRE', 'ACH_GARDEN_DUCKS_DESC', 'garden_ducks.png', 2, 2, 'location1');
INSERT INTO CollectibleInfo
    (CollectibleID, Name, Description, LockedDescription, Type, Texture, SilhouetteTexture, IconTexture, FullTexture) VALUES
    (1, 'FOUND_PLUG_NAME', 'FOUND_PLUG_DESC', 'FOUND_NOT_YET', 0, 'found_plug.png', 'found_ring.png', 'found_plug.png', 'found_plug.png'),
    (2, 'FOUND_SPOON_NAME', 'FOUND_SPOON_DESC', 'FOUND_NOT_YET', 0, 'found_spoon.png', 'found_ring.png', 'found_spoon.png', 'found_spoon.png'),
    (3, 'FOUND_FORK_NAME', 'FOUND_FORK_DESC', 'FOUND_NOT_YET', 0, 'found_fork.png', 'found_ring.png', 'found_fork.png', 'found_fork.png');
UPDATE Settings SET Value = 3 WHERE Name = 'DatabaseVersion';
