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

    static std::optional<PushCommand> parse(const std::string& uri);   // empty if `uri` has no "://"
};

// Links and notifications that the player opens reach the game as commands. Until the game can carry them
// out, they are held in order. With a database, held commands are kept when the program ends.
class PushCommandManager {
public:
    using Handler = std::function<void(const PushCommand&)>;

    static PushCommandManager* getInstancePtr();

    // An empty id or fragment accepts any. Upper and lower case are the same.
    void addCommandHandler(Handler handler, const std::string& command, const std::string& id = {},
                           const std::string& fragment = {});
    void removeCommandHandlers(const std::string& command);
    // The link "puddlefind://screen:Store" opens the screen that is registered as "Store".
    void registerScreenCommand(int screenId, const std::string& name);

    void pushCommand(const std::string& uri, bool force = false);   // with `force`, it is never held
    void holdCommands() { mHolding = true; }
    void releaseHeldCommands();
    void setHeldCommandDatabase(int database) { mDatabase = database; }   // -1: they are held in memory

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
