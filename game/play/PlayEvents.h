#pragma once

#include <string>

namespace Fluvo::PlayEvents {

// What the statistics hear of a level that is played. Each tells of the current level.

std::string getLevelKind();   // "gubbo", "duckrush", or what the challenge is called

void started();
void won(int ducks);
void foundCollectible(int id);
void failed();   // given up with the retry button
void retried(int timesGivenUp);
void lasted(float seconds);
void showedHint(int stroke);
void wentTo(const char* button, const char* screen);

}
