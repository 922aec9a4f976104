#pragma once

namespace Fluvo::GameSettings {

// When players have completed a location, they are asked to rate the game, and again after each further
// location until they answer. The shell calls setRatingPage(), since only it knows whether there is a page
// for ratings.
void setRatingPage(bool exists);
bool isRatingDue();
void markRatingAsked();
void markRatingAnswered();

}
