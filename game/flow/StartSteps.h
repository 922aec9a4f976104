#pragma once

#include <vector>

namespace Fluvo {

// What the game needs before it can be played and the first screen can do without. The shell makes the list,
// since it names rooms from everywhere; who wants to play runs it: the main menu step by step behind its bar,
// a script or a test at once.
struct StartStep {
    const char* name;
    bool (*run)();   // false: there is more to do, in another frame
    int units = 1;   // of the bar
};

namespace StartSteps {

void setList(std::vector<StartStep> steps);   // from the beginning
void runNext();
void runAll();
bool areDone();
float getProgress();   // 0 to 1

}

}
