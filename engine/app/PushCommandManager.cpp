#include "engine/app/PushCommandManager.h"

#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/data/DatabaseManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"

namespace Tessaro {

namespace {

using StringHelper::toLowerCase;

constexpr const char* kTag = "PushCommand";
constexpr float kWipeSeconds = 0.4f;   // duration of the transition to another screen
constexpr std::size_t kNone = std::string::npos;

// "a=1;b=2"
PropertyList parseValues(const std::string& text) {
    PropertyList values;
    for (std::size_t start = 0; start != kNone;) {
        std::size_t equals = text.find('=', start);
        if (equals == kNone) {
            Logger::printf(kTag, Logger::Error, "Could not find value for key value pair: %s\n",
                           text.c_str());
            break;
        }
        std::size_t end = text.find(';', start);
        std::size_t valueEnd = end == kNone || end < equals ? kNone : end - equals - 1;
        values.setValueForKey(toLowerCase(text.substr(start, equals - start)),
                              toLowerCase(text.substr(equals + 1, valueEnd)));
        start = end == kNone ? kNone : end + 1;
    }
    return values;
}

bool isTrue(const std::string& text) { return text == "t" || text == "y" || text == "true" || text == "yes"; }

bool fits(const std::string& wanted, const std::string& given) {
    return wanted.empty() || toLowerCase(wanted) == toLowerCase(given);
}

}

std::optional<PushCommand> PushCommand::parse(const std::string& uri) {
    std::size_t scheme = uri.find("://");
    if (scheme == kNone) {
        Logger::printf(kTag, Logger::Warn, "Malformed URI: %s\n", uri.c_str());
        return {};
    }
    // Only the first ":", "?" and "#" are separators. They may come in any order.
    std::string text = uri.substr(scheme + 3);
    std::size_t id = text.find(':'), values = text.find('?'), fragment = text.find('#');
    std::size_t valuesEnd = fragment == kNone ? text.size() : fragment;
    std::size_t idEnd = values == kNone ? valuesEnd : values;
    auto cut = [&](std::size_t start, std::size_t end) {
        return text.substr(start, end < start ? kNone : end - start);
    };
    for (auto [separator, note] :
         {std::pair{id, "No ID Seperator found, Assuming No ID"},
          std::pair{values, "No Key Value pair sperator found, Assuming No Key Values"},
          std::pair{fragment, "No fragment seperator found, Assuming no fragment"}})
        if (separator == kNone)
            Logger::printf(kTag, Logger::Info, "%s, URI: %s\n", note, uri.c_str());
    PushCommand command;
    command.command = cut(0, id == kNone ? idEnd : id);
    if (id != kNone)
        command.id = cut(id + 1, idEnd);
    if (values != kNone)
        command.values = parseValues(cut(values + 1, valuesEnd));
    if (fragment != kNone)
        command.fragment = text.substr(fragment + 1);
    return command;
}

PushCommandManager* PushCommandManager::getInstancePtr() {
    static PushCommandManager sInstance;
    return &sInstance;
}

void PushCommandManager::addCommandHandler(Handler handler, const std::string& command, const std::string& id,
                                           const std::string& fragment) {
    mHandlers.push_back({command, id, fragment, std::move(handler)});
}

void PushCommandManager::removeCommandHandlers(const std::string& command) {
    std::erase_if(mHandlers, [&](const Entry& entry) { return entry.command == command; });
}

void PushCommandManager::pushCommand(const std::string& uri, bool force) {
    if (!mHolding || force)
        _dispatch(uri);
    else if (mDatabase == -1 || !DatabaseManager::executeQuery(
                                    mDatabase, "INSERT INTO CommandURI (HeldPushCommand) VALUES (?)", {uri}))
        mHeld.push_back(uri);
}

void PushCommandManager::releaseHeldCommands() {
    mHolding = false;
    // A command may make the game hold commands again. The remaining ones are then held, too.
    std::vector<std::string> released;
    DatabaseIterator stored(mDatabase, "SELECT HeldPushCommand FROM CommandURI ORDER BY rowid");
    while (stored.next())
        released.push_back(stored.getStringAtIndex(0));
    if (!released.empty())
        DatabaseManager::executeQuery(mDatabase, "DELETE FROM CommandURI");
    released.insert(released.end(), mHeld.begin(), mHeld.end());
    mHeld.clear();
    for (const std::string& uri : released)
        pushCommand(uri);
}

void PushCommandManager::_dispatch(const std::string& uri) {
    std::optional<PushCommand> command = PushCommand::parse(uri);
    if (!command)
        return;
    std::vector<Handler> called;   // a copy, since handlers may add and remove handlers
    for (const Entry& entry : mHandlers)
        if (toLowerCase(entry.command) == toLowerCase(command->command) && fits(entry.id, command->id) &&
            fits(entry.fragment, command->fragment))
            called.push_back(entry.handler);
    for (Handler& handler : called)
        handler(*command);
}

void PushCommandManager::registerScreenCommand(int screenId, const std::string& name) {
    if (mScreens.empty())
        addCommandHandler([this](const PushCommand& command) { _goToScreen(command); }, "screen");
    mScreens[toLowerCase(name)] = screenId;
}

void PushCommandManager::_goToScreen(const PushCommand& command) {
    auto found = mScreens.find(toLowerCase(command.id));
    GameScreen* top = ScreenManager::peekTop();
    if (found == mScreens.end() || !top || top->getScreenId() == found->second)
        return;
    ScreenManager::change({.closesAll = isTrue(command.values.getString("popallscreens")),
                           .opens = {{found->second, command.values}},
                           .cover = {{ScreenTransition::kWipe}, {}, kWipeSeconds}});
}

}
