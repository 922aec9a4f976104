#pragma once

#include "publisher/base/PellBase.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

// A question with one button, which the game shows in its own style. The links are words in the message.
struct PellAlert {
    std::string title, message, button;
    std::vector<std::pair<std::string, std::string>> links;   // word and address
};

// Asks the player to accept the publisher's policy, and remembers the answer and its date. Any thread may
// call this; the question appears on the main thread.
class PellConsent {
public:
    explicit PellConsent(PellBase& base) : mBase(base) {}

    using Presenter = std::function<void(const PellAlert& alert, std::function<void()> pressed)>;
    void setPresenter(Presenter presenter) { mPresenter = std::move(presenter); }   // on the main thread

    std::int64_t getAcceptedVersion(std::int64_t user) const;
    PellValue getAcceptedAt(std::int64_t user) const;   // a date, or null

    struct User {
        std::int64_t id = 0;
        bool hasAccepted = false;   // on the publisher's site
        bool needsParents = false;
        std::int64_t acceptedVersion = 0;
    };
    void check(const User& user);     // call it once the server's configuration has loaded
    void trigger(const User& user);   // asks the question if it was put off
    std::function<void()> openPanel = [] {};

private:
    static std::string _key(const char* name, std::int64_t user) {
        return name + ("." + std::to_string(user));
    }
    void _ask(const User& user);

    PellBase& mBase;
    Presenter mPresenter;
    // expires with the library; the player may press the button later
    const std::shared_ptr<int> mLife = std::make_shared<int>(0);
};
