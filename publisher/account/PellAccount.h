#pragma once

#include "publisher/account/PellActiveUser.h"

// The player's account with the publisher, and everything that belongs to it. It only exists if the
// settings contain the game's id.
class PellAccount {
public:
    PellAccount(PellBase& base, PellAnalyticsManager& analytics, PellPanel& panel);

    void startUp();   // on the storage thread, before the first event

    // For the main thread.
    void toForeground();
    void toBackground();
    void willResignActive();

    PellSharedDataStore shared;
    PellCookieManager cookies;
    PellStatisticsManager statistics;
    PellConsent consent;
    PellActiveUser user;

private:
    void _markInstalled();

    PellBase& mBase;
    PellPanel& mPanel;
    PellMainQueue::Timer mNetworkTimer;
};
