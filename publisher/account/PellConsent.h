#pragma once

#include "publisher/base/PellBase.h"

#include <functional>
#include <string>
#include <utility>
#include <vector>

// A question that the game shows in its own way, with one button. The links are words of the message.
struct PellAlert {
    std::string title, message, button;
    std::vector<std::pair<std::string, std::string>> links;   // word and address
};

// Whether the player agrees to the publisher's policy: whom to ask, what he answered, and when. Any thread
// may call; the question is put on the main thread.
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
    void check(const User& user);     // after the server has told its rules
    void trigger(const User& user);   // the moment that the game has chosen for a question that was put off
    std::function<void()> openPanel = [] {};

private:
    static std::string _key(const char* name, std::int64_t user) {
        return name + ("." + std::to_string(user));
    }
    void _ask(const User& user);

    PellBase& mBase;
    Presenter mPresenter;
};
