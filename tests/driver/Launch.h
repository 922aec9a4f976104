#pragma once

#include <string>

class Player;

// Opens a level or a layout directly, which players can't do. Files may be the game's own or loose ones,
// anywhere on the disk.
namespace Launch {

struct Level {
    std::string name;   // an id or file of the game, or PATH.png and PATH.xml, with or without the ending
    std::string character = "gubbo";   // only for loose files
    std::string kind = "normal";       // or duckrush, mystery, expert, or the id of a challenge in PATH.xml
};
// Starts a level at once, so that the first stroke digs. With `withIntro`, the player sees everything that a
// level begins with.
void playLevel(Player& player, const Level& level, bool withIntro);

// The id of the normal level that is played on this ground, such as "22_fire_drill"; empty if there is none.
std::string findByFile(const std::string& ground);

// Shows a layout, and nothing else.
void showLayout(Player& player, const std::string& path);

}
