#pragma once

#include <vector>

namespace Fluvo {

// A part of the start-up that the first screen doesn't need. The shell makes the list of steps, since they
// involve all layers. The main menu runs them one by one behind a progress bar; scripts and tests run all at
// once.
struct StartStep {
    const char* name;
    bool (*run)();   // false: it isn't finished and must be called again
    int units = 1;   // its part of the progress bar, relative to other steps
};

namespace StartSteps {

void setList(std::vector<StartStep> steps);   // the first one is the next to run
void runNext();
void runAll();
bool areDone();
float getProgress();   // 0 to 1

}

}
