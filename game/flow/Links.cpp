/*
 * Connects the names used in links with the game. follow() gives both map commands the same
 * handler and registers the screens by name. forgetMap() takes back only the map commands, so
 * links to screens keep working.
 */
#include "game/flow/Links.h"

#include "game/ui/ScreenIds.h"

#include <utility>

namespace Fluvo {

namespace {

constexpr std::pair<ScreenId, const char*> kScreens[] = {
    {kScreenMainMenu, "MainMenu"}, {kScreenMyDuckies, "MyDuckie"}, {kScreenLocationMap, "LocationMap"}};
constexpr const char* kMapCommands[] = {"locationMapPopup", "PauseTolocationMapPopup"};

}

void Links::follow(std::function<void(const Tessaro::PushCommand&)> openMap) {
    auto* links = Tessaro::PushCommandManager::getInstancePtr();
    for (const char* command : kMapCommands)
        links->addCommandHandler(openMap, command);
    // These need no handler of their own, since the manager gets the screen's ID along with its
    // name.
    for (const auto& [screen, name] : kScreens)
        links->registerScreenCommand(screen, name);
}

void Links::forgetMap() {
    for (const char* command : kMapCommands)
        Tessaro::PushCommandManager::getInstancePtr()->removeCommandHandlers(command);
}

}
