#include "game/data/FluvoGame.h"

namespace Fluvo {

namespace {

FluvoGame* sInstance = nullptr;

}

FluvoGame::FluvoGame() { sInstance = this; }

FluvoGame::~FluvoGame() {
    if (sInstance == this)
        sInstance = nullptr;
}

FluvoGame* FluvoGame::getInstancePtr() {
    static FluvoGame* sNoShell = nullptr;
    if (!sInstance)
        sInstance = sNoShell = sNoShell ? sNoShell : new FluvoGame;
    return sInstance;
}

}
