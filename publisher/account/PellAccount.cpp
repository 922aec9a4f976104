/*
 * Builds the parts of the player's account, connects them and passes on what the system reports
 * about the game. startUp() prepares the tables and restores the player or a guest. After that,
 * the main thread posts work on the player to the storage thread, and results for the panel come
 * back by another post.
 */
#include "publisher/account/PellAccount.h"

#include <algorithm>

// `user` gets references to the other four members, so the header has to declare it after them:
// C++ builds members in the order of their declaration.
PellAccount::PellAccount(PellBase& base, PellAnalyticsManager& analytics, PellPanel& panel)
    : shared(base.settings), cookies(base, shared, panel), statistics(base), consent(base),
      user({base, shared, cookies, statistics, analytics, consent, panel}), mBase(base), mPanel(panel) {
    consent.openPanel = [&panel] { panel.open("", ""); };
    statistics.onSync = [this] { mBase.main.post([this] { mPanel.statisticsHaveChanged(); }); };
    constexpr double kLook = 5;   // seconds
    mNetworkTimer = base.main.every(kLook, [this] {
        mBase.storage.post([this] {
            if (mBase.reachability.hasComeBack())
                user.getUserAndGameInfo(false);
        });
    });
    statistics.resumeScheduledTasks();
}

void PellAccount::startUp() {
    mBase.store.run("CREATE TABLE IF NOT EXISTS PellUser (id INTEGER PRIMARY KEY, username)");
    statistics.createTables();
    mBase.reachability.hasComeBack();   // records the state, so that only later returns count
    // Counts and remember-me data come before the player, because restoring the player compares
    // the new count with the last one and validates the remembered login.
    user.loadNotifications();
    cookies.loadRememberMe();
    user.loadActiveUser();
    _markInstalled();
}

// Adds this game to the list of installed games, which the publisher's games share.
void PellAccount::_markInstalled() {
    const PellValue& game = mBase.settings["bundle_id"];
    PellValue::List installed = PellValue::parse(shared.getItem("installed")).value_or(PellValue()).getList();
    if (game.isNull() || std::find(installed.begin(), installed.end(), game) != installed.end())
        return;
    installed.push_back(game);
    shared.setItem("installed", PellValue(std::move(installed)).print());
}

void PellAccount::toForeground() {
    mBase.storage.post([this] {
        // Another of the publisher's games may have changed the shared player, so the panel is
        // told only after the data has been read again.
        const bool hasChanged = user.loadActiveUser();
        mBase.main.post([this, hasChanged] { mPanel.setInBackground(false, hasChanged); });
    });
    statistics.resumeScheduledTasks();
}

void PellAccount::toBackground() {
    cookies.copyCookiesToKeyStore();
    statistics.pauseScheduledTasks();
    mPanel.setInBackground(true, false);
}

void PellAccount::willResignActive() {
    if (mPanel.isOpen())   // a guest may be logging in on the panel's page
        return;
    mBase.storage.post([this] {
        // Even for a guest, this clears session cookies and makes the answers to earlier requests
        // outdated.
        if (user.isGuest())
            user.logoutActiveUser();
    });
}
