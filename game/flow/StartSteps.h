#pragma once

#include <vector>

namespace Fluvo {

// What the game needs before it can be played, but not for its first screen. The shell makes the list, since
// the steps involve all layers. The main menu runs it step by step behind a progress bar; scripts and tests
// run it at once.
struct StartStep {
    const char* name;
    bool (*run)();   // false: there is more to do; called again in another frame
    int units = 1;   // its share of the progress bar
};

namespace StartSteps {

void setList(std::vector<StartStep> steps);   // starts at the beginning
void runNext();
void runAll();
bool areDone();
float getProgress();   // 0 to 1

}

}
