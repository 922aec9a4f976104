#pragma once

#include "publisher/base/PellApiEvents.h"
#include "publisher/base/PellHttpQueueManager.h"
#include "publisher/base/PellMainQueue.h"
#include "publisher/base/PellQueue.h"
#include "publisher/base/PellReachability.h"
#include "publisher/base/PellSettings.h"
#include "publisher/base/PellStore.h"
#include "publisher/base/PellUserDefaults.h"

// What all parts of the library use. It must be created on the game's main thread.
//
// There are three threads: the main thread, which never waits for the others; the storage thread, which owns
// the store and everything that the library knows; and the one that sends requests to servers.
struct PellBase {
    explicit PellBase(PellSettings chosen) : settings(std::move(chosen)) {}
    ~PellBase() { end(); }

    // Stores what still has to be stored. Afterwards, no callback is called.
    void end() {
        main.close();                // first, because the storage thread may be waiting for an answer
        storage.whenDone().wait();   // its tasks may still submit requests
        http.end();
        storage.end();
        store.close();   // the game may call initialize() before this is destroyed
    }

    const PellSettings settings;
    PellMainQueue main;
    PellApiEvents apiEvents{main};
    PellStore store;
    PellQueue storage;
    PellDefaultsStore defaults{storage, store};
    PellUserDefaults globalDefaults{defaults, "pell."};
    PellUserDefaults analyticsDefaults{defaults, "pell.analytics."};
    PellUserDefaults wrapperDefaults{defaults, "pell.analyticswrapper."};
    PellUserDefaults remoteConfig{defaults, "pell.remote_config."};
    PellUserDefaults consentDefaults{defaults, "pell.local_gdpr."};
    PellReachability reachability{settings};
    PellHttpQueueManager http{settings, apiEvents};
};
