#pragma once

namespace Fluvo::GameSettings {

// The player is asked what he thinks of the game when he has won a place, and again after the next one until
// he answers. The shell knows whether there is a page for it.
void setRatingPage(bool exists);
bool isRatingDue();
void markRatingAsked();
void markRatingAnswered();

}
