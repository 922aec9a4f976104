#pragma once

namespace Fluvo {

struct Stage;

// Explains a challenge in which fingers pull fluid: a hand leads some of it to the nearest duck. What follows
// the hand is only an effect, and the level stays as it is.
void addPullLesson(Stage& stage);   // to the timeline

}
