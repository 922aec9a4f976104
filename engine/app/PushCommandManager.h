#pragma once

#include "engine/core/PropertyList.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace Tessaro {

// "puddlefind://screen:Store?PopAllScreens=True;Mode=A#Top" is the command "screen" with the id "Store", the
// values {"mode": "a", "popallscreens": "true"} and the fragment "Top".
struct PushCommand {
    std::string command, id, fragment;
    PropertyList values;

    static std::optional<PushCommand> parse(const std::string& uri);   // nothing without "://"
};

// Opened links and notices that the player tapped reach the game as commands. Until the game can follow them
// they are held, in the order in which they came; with a database they also outlive the program.
class PushCommandManager {
public:
    using Handler = std::function<void(const PushCommand&)>;

    static PushCommandManager* getInstancePtr();

    // An empty id or fragment hears all. Names are compared without regard to case.
    void addCommandHandler(Handler handler, const std::string& command, const std::string& id = {},
                           const std::string& fragment = {});
    void removeCommandHandlers(const std::string& command);
    void registerScreenCommand(int screenId, const std::string& name);   // "screen:name" goes there

    void pushCommand(const std::string& uri, bool force = false);   // a forced one is never held
    void holdCommands() { mHolding = true; }
    void releaseHeldCommands();
    void setHeldCommandDatabase(int database) { mDatabase = database; }   // -1: memory

private:
    struct Entry {
        std::string command, id, fragment;
        Handler handler;
    };

    void _dispatch(const std::string& uri);
    void _goToScreen(const PushCommand& command);

    std::vector<Entry> mHandlers;
    std::map<std::string, int> mScreens;
    std::vector<std::string> mHeld;
    int mDatabase = -1;
    bool mHolding = true;
};

}
