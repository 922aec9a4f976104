/*
 * Keeps track of the running shell and puts a NoShell in its place when there is none.
 */
#include "game/data/FluvoGame.h"

namespace Fluvo {

namespace {

FluvoGame* sInstance = nullptr;

struct NoShell : FluvoGame {
    bool messageRx(Tessaro::Message&) override { return false; }   // leaves messages to other receivers
};

}

FluvoGame::FluvoGame() { sInstance = this; }

FluvoGame::~FluvoGame() {
    // Another instance may have registered since, and its entry must survive the end of this one.
    if (sInstance == this)
        sInstance = nullptr;
}

FluvoGame* FluvoGame::getInstancePtr() {
    static FluvoGame* sNoShell = nullptr;
    // The NoShell is created at most once and used again whenever a shell has gone.
    if (!sInstance)
        sInstance = sNoShell = sNoShell ? sNoShell : new NoShell;
    return sInstance;
}

}
