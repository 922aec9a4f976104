#pragma once

#include <string>

class Player;

// Ways into a level or a layout that no player has. Files are the game's own or loose ones.
namespace Launch {

struct Level {
    std::string name;   // an id or file of the game, or PATH.png and PATH.xml, with or without the ending
    std::string character = "gubbo";   // of loose files
    std::string kind = "normal";       // or duckrush, mystery, expert, or the id of a challenge in PATH.xml
};
// Nothing comes before play, the first stroke digs; or else the player sees all that a level begins with.
void playLevel(Player& player, const Level& level, bool withIntro);

// The id of the normal level that is played on this ground, such as "22_fire_drill"; empty if there is none.
std::string findByFile(const std::string& ground);

// A layout alone on the screen.
void showLayout(Player& player, const std::string& path);

}
