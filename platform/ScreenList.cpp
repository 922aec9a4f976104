#include "platform/ScreenList.h"

#include "engine/ui/GameScreen.h"
#include "game/screens/menu/Screen_MainMenu.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo::ScreenList {

using Tessaro::GameScreen;

namespace {

template <class Screen> std::unique_ptr<GameScreen> make() { return std::make_unique<Screen>(); }

struct Entry {
    int id;
    Tessaro::ScreenManager::ScreenMaker maker;
};
const Entry kEntries[] = {
    {kScreenMainMenu, make<Screen_MainMenu>},
};

}

Tessaro::ScreenManager::ScreenMaker find(int screenId) {
    for (const Entry& entry : kEntries)
        if (entry.id == screenId)
            return entry.maker;
    return nullptr;
}

}
