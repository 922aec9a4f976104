#pragma once

#include <string>

namespace Fluvo {

struct LevelDescription;

// Reports what happens in a level to the statistics. Test plays aren't reported, except by wentTo().
namespace PlayEvents {

void started(const LevelDescription& level);
void won(const LevelDescription& level, int ducks);
void foundCollectible(const LevelDescription& level, int id);
void lost(const LevelDescription& level, const std::string& type, const char* why);
void gaveUp(const LevelDescription& level);   // with the retry button
void retried(const LevelDescription& level, int timesGivenUp);
void lasted(const LevelDescription& level, float seconds);
void showedHint(const LevelDescription& level, int stroke);
void wentTo(const char* button, const char* screen);

}

}
