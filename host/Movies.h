#pragma once

#include <string>

// A film over the upper part of the screen. This build has no player for them: a film that starts has ended.
namespace Host::Movies {

void play(const std::string& path);
void stop();
void resume();
void shrink(float height);   // taken from the bottom, in pixels of the game's picture
bool takeEnded();            // true once for each film that came to its end

}
