-- All levels. This database replaces the player's copy at every start: change it freely.
--
-- ID            the player's progress is saved by it: never change it after a release
-- LevelName     text key of the title
-- FileName      the path without an ending: .png is the ground, .xml has the objects
-- LevelType     normal, challenge or duckrush
-- MapPosition   of the node, on a map that is 1280 pixels high: x in pixels / 960, y in pixels / 1280
-- GateID        levels behind a gate have its ID
-- LevelOrder    from 1; a challenge has the order of the level that it belongs to
-- ShortDescription   the kind of a challenge; None for other levels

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
    (11, 's_big_bang', 'location1', 'LEVEL_BIG_BANG', '/Fluvo/Levels/11_big_bang', 'gubbo', 'normal', '1.6667 0.9250', 3, 2),
    (12, 's_duck_rush', 'location1', 'LEVEL_DUCK_RUSH', '/Fluvo/Levels/12_duck_rush', 'gubbo', 'duckrush', '1.8 0.9281', 6, 2),
    (1, 's_cold_nose', 'location2', 'LEVEL_COLD_NOSE', '/Fluvo/Levels/13_cold_nose', 'gubbo', 'normal', '0.2354 0.3609', 3, 3),
    (2, 's_kettle', 'location2', 'LEVEL_KETTLE', '/Fluvo/Levels/14_kettle', 'ferra', 'normal', '0.4375 0.3859', 3, 3),
    (3, 's_hot_and_cold', 'location2', 'LEVEL_HOT_AND_COLD', '/Fluvo/Levels/15_hot_and_cold', 'gubbo', 'normal', '0.6479 0.4422', 3, 3),
    (4, 's_clean_again', 'location2', 'LEVEL_CLEAN_AGAIN', '/Fluvo/Levels/16_clean_again', 'gubbo', 'normal', '0.5833 0.5781', 3, 3),
    (5, 's_three_courses', 'location2', 'LEVEL_THREE_COURSES', '/Fluvo/Levels/17_three_courses', 'grumbo', 'normal', '0.3667 0.6656', 3, 3),
    (6, 's_upside_down_bath', 'location2', 'LEVEL_UPSIDE_DOWN_BATH', '/Fluvo/Levels/18_upside_down_bath', 'ferra', 'normal', '0.6354 0.7125', 3, 3),
    (7, 's_rock_garden', 'location2', 'LEVEL_ROCK_GARDEN', '/Fluvo/Levels/19_rock_garden', 'gubbo', 'normal', '0.8083 0.7375', 3, 3),
    (8, 's_toad_tea', 'location2', 'LEVEL_TOAD_TEA', '/Fluvo/Levels/20_toad_tea', 'grumbo', 'normal', '1.1458 0.7828', 3, 4),
    (9, 's_round_and_round', 'location2', 'LEVEL_ROUND_AND_ROUND', '/Fluvo/Levels/21_round_and_round', 'ferra', 'normal', '1.3229 0.8047', 3, 4),
    (10, 's_fire_drill', 'location2', 'LEVEL_FIRE_DRILL', '/Fluvo/Levels/22_fire_drill', 'gubbo', 'normal', '1.4896 0.8281', 3, 4),
    (11, 's_cloud_burst', 'location2', 'LEVEL_CLOUD_BURST', '/Fluvo/Levels/23_cloud_burst', 'gubbo', 'normal', '1.6458 0.8641', 3, 4),
    (12, 's_up_and_away', 'location2', 'LEVEL_UP_AND_AWAY', '/Fluvo/Levels/24_up_and_away', 'ferra', 'duckrush', '1.7750 0.8860', 6, 4),
    (1, 's_house_pipes', 'location3', 'LEVEL_HOUSE_PIPES', '/Fluvo/Levels/25_house_pipes', 'gubbo', 'normal', '0.3438 0.3531', 3, 5),
    (2, 's_put_a_lid', 'location3', 'LEVEL_PUT_A_LID', '/Fluvo/Levels/26_put_a_lid', 'gubbo', 'normal', '0.5042 0.3721', 3, 5),
    (3, 's_keep_pressing', 'location3', 'LEVEL_KEEP_PRESSING', '/Fluvo/Levels/27_keep_pressing', 'gubbo', 'normal', '0.6396 0.3828', 3, 5),
    (4, 's_crossing', 'location3', 'LEVEL_CROSSING', '/Fluvo/Levels/28_crossing', 'grumbo', 'normal', '0.7178 0.5281', 3, 5),
    (5, 's_red_balloon', 'location3', 'LEVEL_RED_BALLOON', '/Fluvo/Levels/29_red_balloon', 'gubbo', 'normal', '0.5625 0.5469', 3, 5),
    (6, 's_up_and_pop', 'location3', 'LEVEL_UP_AND_POP', '/Fluvo/Levels/30_up_and_pop', 'ferra', 'normal', '0.4375 0.6250', 3, 5),
    (7, 's_gusts', 'location3', 'LEVEL_GUSTS', '/Fluvo/Levels/31_gusts', 'ferra', 'normal', '0.6250 0.6953', 3, 5),
    (8, 's_rain_again', 'location3', 'LEVEL_RAIN_AGAIN', '/Fluvo/Levels/32_rain_again', 'grumbo', 'normal', '0.8333 0.7141', 3, 5),
    (9, 's_spin_cycle', 'location3', 'LEVEL_SPIN_CYCLE', '/Fluvo/Levels/33_spin_cycle', 'gubbo', 'normal', '1.2083 0.7516', 3, 6),
    (10, 's_one_red_sock', 'location3', 'LEVEL_ONE_RED_SOCK', '/Fluvo/Levels/34_one_red_sock', 'grumbo', 'normal', '1.4062 0.7703', 3, 6),
    (11, 's_follow_that_duck', 'location3', 'LEVEL_FOLLOW_THAT_DUCK', '/Fluvo/Levels/35_follow_that_duck', 'gubbo', 'normal', '1.5833 0.8125', 3, 6),
    (12, 's_last_rush', 'location3', 'LEVEL_LAST_RUSH', '/Fluvo/Levels/36_last_rush', 'gubbo', 'duckrush', '1.7500 0.8750', 6, 6);

UPDATE LevelInfo SET Description = 'RUSH_DESC' WHERE LevelType = 'duckrush';

-- A film is shown before the first level of each friend: Fluvo/Movies/location1_gubbo and so on.
UPDATE LevelInfo SET VideoType = Character WHERE ID IN ('s_new_beginnings', 's_moss_grows_fat', 's_let_off_steam');

-- Challenges have the ground of their level, but other rules, which are in the level's file.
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
    ('s_big_bang', 'upside', 'UPSIDEDOWN_NAME', 'BIG_BANG_UPSIDE_DESC'),
    ('s_kettle', 'oneline', 'ONELINE_NAME', 'ONELINE_DESC'),
    ('s_hot_and_cold', 'melody', 'FERRACHALLENGE_NAME', 'HOT_AND_COLD_MELODY_DESC'),
    ('s_clean_again', 'swap', 'DUCKSWAP_NAME', 'CLEAN_AGAIN_SWAP_DESC'),
    ('s_fire_drill', 'oneline', 'ONELINE_NAME', 'ONELINE_DESC'),
    ('s_cloud_burst', 'guest', 'GOALSWAP_NAME', 'CLOUD_BURST_GUEST_DESC'),
    ('s_put_a_lid', 'guest', 'GOALSWAP_NAME', 'PUT_A_LID_GUEST_DESC'),
    ('s_red_balloon', 'zeroduck', 'ZERODUCK_NAME', 'RED_BALLOON_ZERODUCK_DESC'),
    ('s_gusts', 'vacuum', 'VACUFINGER_NAME', 'GUSTS_VACUUM_DESC'),
    ('s_rain_again', 'upside', 'UPSIDEDOWN_NAME', 'RAIN_AGAIN_UPSIDE_DESC'),
    ('s_spin_cycle', 'greedy', 'ZERODUCK_NAME', 'SPIN_CYCLE_GREEDY_DESC'),
    ('s_one_red_sock', 'drill', 'DRILLFINGER_NAME', 'ONE_RED_SOCK_DRILL_DESC');
INSERT INTO LevelInfo
    (ID, Location, LevelName, FileName, Character, LevelType, MapPosition, DucksPossible, GateID, LevelOrder,
     Description, ShortDescription, ChallengeOrder)
SELECT ID || '_C_' || Ending, Location, LevelName, FileName, Character, 'challenge', MapPosition, 3, GateID, LevelOrder,
       Rules.Description, Kind, Rules.rowid
FROM LevelInfo JOIN Rules ON ID = LevelID;
DROP TABLE Rules;

-- Night versions. They have the things that are marked "platinum" in the level's file, but not those marked "normal".
UPDATE LevelInfo SET ExpertModeLevelID = ID || '_night'
WHERE ID IN
    ('s_new_beginnings', 's_moss_grows_fat', 's_let_off_steam', 's_big_bang', 's_hot_and_cold', 's_upside_down_bath',
     's_toad_tea', 's_put_a_lid', 's_keep_pressing', 's_crossing', 's_follow_that_duck');

-- Gifts. They aren't on any map, and their ducks don't count.
INSERT INTO LevelInfo (ID, Location, LevelName, FileName, Character, LevelType, DucksPossible, LevelOrder) VALUES
    ('s_ten_in_a_row', '', 'LEVEL_TEN_IN_A_ROW', '/Fluvo/Levels/11b_ten_in_a_row', 'gubbo', 'normal', 10, -1),
    ('s_big_quack', '', 'LEVEL_BIG_QUACK', '/Fluvo/Levels/36b_big_quack', 'gubbo', 'normal', 3, -1);

-- A strange duck may sit beside these levels. Its level has the same ground, with the things of NAME_Myst.xml.
UPDATE LevelInfo SET MysteryLevelID = ID || '_mystery' WHERE ID IN
    ('s_keep_apart', 's_moss_grows_fat', 's_hungry_ooze', 's_kettle', 's_cold_nose', 's_hot_and_cold', 's_house_pipes',
     's_keep_pressing', 's_crossing');

-- After these levels, which end a location, a film is shown.
UPDATE LevelInfo SET VideoType = 'outro' WHERE ID IN ('s_up_and_away', 's_last_rush');
