-- All levels. This database replaces the player's copy at every start: change it freely.
--
-- ID            progress is kept under it: never change one that players have
-- LevelName     key of the title
-- FileName      with .png the ground, with .xml the objects
-- LevelType     normal, challenge or duckrush
-- MapPosition   of the node: pixels of the map strip (1280 high) / 960, / 1280
-- GateID        levels behind a gate have its ID
-- LevelOrder    from 1; a challenge has the order of the level that it belongs to
-- ShortDescription   the kind of a challenge, else None

CREATE TABLE LevelInfo (
    ID TEXT PRIMARY KEY, Location TEXT, LevelName TEXT, FileName TEXT, Character TEXT, LevelType TEXT,
    MapPosition TEXT, DucksPossible INTEGER, Texture TEXT DEFAULT '', GateID INTEGER, LevelOrder INTEGER,
    Description TEXT DEFAULT '', MysteryLevelID TEXT DEFAULT '', ShortDescription TEXT DEFAULT 'None',
    ExpertModeLevelID TEXT DEFAULT '', ChallengeOrder INTEGER DEFAULT -1, VideoType TEXT DEFAULT '',
    HasLoginDuck INTEGER DEFAULT 0
);

INSERT INTO LevelInfo
    (LevelOrder, ID, Location, LevelName, FileName, Character, LevelType, MapPosition, DucksPossible, GateID) VALUES
    (1, 's_new_beginnings', 'location1', 'LEVEL_NEW_BEGINNINGS', '/Fluvo/Levels/01_new_beginnings', 'gubbo', 'normal', '0.1979 0.3516', 3, 0),
    (2, 's_side_trip', 'location1', 'LEVEL_SIDE_TRIP', '/Fluvo/Levels/02_side_trip', 'gubbo', 'normal', '0.4115 0.3766', 3, 0),
    (3, 's_between_stones', 'location1', 'LEVEL_BETWEEN_STONES', '/Fluvo/Levels/03_between_stones', 'gubbo', 'normal', '0.6146 0.4156', 3, 0),
    (4, 's_two_springs', 'location1', 'LEVEL_TWO_SPRINGS', '/Fluvo/Levels/04_two_springs', 'gubbo', 'normal', '0.4479 0.5781', 3, 0),
    (5, 's_turn_the_wheel', 'location1', 'LEVEL_TURN_THE_WHEEL', '/Fluvo/Levels/05_turn_the_wheel', 'gubbo', 'normal', '0.6458 0.6578', 3, 0),
    (6, 's_keep_apart', 'location1', 'LEVEL_KEEP_APART', '/Fluvo/Levels/06_keep_apart', 'gubbo', 'normal', '0.9323 0.6768', 3, 1),
    (7, 's_moss_grows_fat', 'location1', 'LEVEL_MOSS_GROWS_FAT', '/Fluvo/Levels/07_moss_grows_fat', 'grumbo', 'normal', '1.1354 0.6906', 3, 1),
    (8, 's_hungry_ooze', 'location1', 'LEVEL_HUNGRY_OOZE', '/Fluvo/Levels/08_hungry_ooze', 'grumbo', 'normal', '1.3125 0.7047', 3, 1),
    (9, 's_let_off_steam', 'location1', 'LEVEL_LET_OFF_STEAM', '/Fluvo/Levels/09_let_off_steam', 'ferra', 'normal', '1.5 0.7266', 3, 1),
    (10, 's_fresh_wind', 'location1', 'LEVEL_FRESH_WIND', '/Fluvo/Levels/10_fresh_wind', 'ferra', 'normal', '1.3625 0.8214', 3, 1),
    (11, 's_big_bang', 'location1', 'LEVEL_BIG_BANG', '/Fluvo/Levels/11_big_bang', 'gubbo', 'normal', '1.5833 0.8971', 3, 2),
    (12, 's_duck_rush', 'location1', 'LEVEL_DUCK_RUSH', '/Fluvo/Levels/12_duck_rush', 'gubbo', 'duckrush', '1.7083 0.9031', 6, 2);

-- The first time a friend appears there is a film before it: Fluvo/Movies/location1_gubbo and so on.
UPDATE LevelInfo SET VideoType = Character WHERE ID IN ('s_new_beginnings', 's_moss_grows_fat', 's_let_off_steam');

-- The same ground by other rules, which stand in the level's file.
CREATE TEMP TABLE Rules (LevelID TEXT, Ending TEXT, Kind TEXT, Description TEXT);
INSERT INTO Rules VALUES
    ('s_new_beginnings', 'upside', 'UPSIDEDOWN_NAME', 'NEW_BEGINNINGS_UPSIDE_DESC'),
    ('s_side_trip', 'melody', 'FERRACHALLENGE_NAME', 'MELODY_DESC'),
    ('s_between_stones', 'zeroduck', 'ZERODUCK_NAME', 'ZERODUCK_DESC'),
    ('s_two_springs', 'guest', 'GOALSWAP_NAME', 'TWO_SPRINGS_GUEST_DESC'),
    ('s_turn_the_wheel', 'drill', 'DRILLFINGER_NAME', 'DRILL_DESC'),
    ('s_keep_apart', 'zeroduck', 'ZERODUCK_NAME', 'ZERODUCK_DESC'),
    ('s_moss_grows_fat', 'swap', 'DUCKSWAP_NAME', 'MOSS_GROWS_FAT_SWAP_DESC'),
    ('s_let_off_steam', 'melody', 'FERRACHALLENGE_NAME', 'MELODY_DESC'),
    ('s_big_bang', 'drill', 'DRILLFINGER_NAME', 'DRILL_DESC'),
    ('s_big_bang', 'upside', 'UPSIDEDOWN_NAME', 'BIG_BANG_UPSIDE_DESC');
INSERT INTO LevelInfo
    (ID, Location, LevelName, FileName, Character, LevelType, MapPosition, DucksPossible, GateID, LevelOrder,
     Description, ShortDescription, ChallengeOrder)
SELECT ID || '_C_' || Ending, Location, LevelName, FileName, Character, 'challenge', MapPosition, 3, GateID, LevelOrder,
       Rules.Description, Kind, Rules.rowid
FROM LevelInfo JOIN Rules ON ID = LevelID;
DROP TABLE Rules;

-- By night: the things that are marked "platinum" in the level's file, and none that is marked "normal".
UPDATE LevelInfo SET ExpertModeLevelID = ID || '_night'
WHERE ID IN ('s_new_beginnings', 's_moss_grows_fat', 's_let_off_steam', 's_big_bang');

-- Gifts: they lie on no map, and none of their ducks counts.
INSERT INTO LevelInfo (ID, Location, LevelName, FileName, Character, LevelType, DucksPossible, LevelOrder) VALUES
    ('s_ten_in_a_row', '', 'LEVEL_TEN_IN_A_ROW', '/Fluvo/Levels/11b_ten_in_a_row', 'gubbo', 'normal', 10, -1);

-- Beside these a strange duck may sit. Its level has the things of NAME_Myst.xml on the same ground.
UPDATE LevelInfo SET MysteryLevelID = ID || '_mystery' WHERE ID IN ('s_keep_apart', 's_moss_grows_fat', 's_hungry_ooze');
