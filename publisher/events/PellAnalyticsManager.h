#pragma once

#include "publisher/events/PellAdjustWrapper.h"
#include "publisher/events/PellAnalyticsWrapper.h"
#include "publisher/events/PellEventFields.h"
#include "publisher/events/PellEventTracker.h"
#include "publisher/events/PellSessions.h"

#include <functional>
#include <memory>
#include <mutex>
#include <string>

// Completes events and passes them on. An event consists of the game's common properties, its own fields and
// the library's fields. If several have the same name, the library's field is used, or else the event's own.
// The event then goes to the publisher's server, to the attribution service and to the listener. Any thread
// may add events, and the storage thread merges them.
class PellAnalyticsManager {
public:
    PellAnalyticsManager(PellBase& base, std::unique_ptr<PellAttributionClient> client);

    // For the storage thread. initialize() also calls start(), unless the settings defer that.
    void initialize();
    void start();
    void stop(PellUtils::Date now);   // until the next start(); deletes unsent events

    // Adds an event of the game. Returns its own fields and the common ones, without those of the library.
    PellFields addEvent(const PellFields& fields, const std::string& collection);
    void addAutoEvent(const PellFields& fields, const std::string& collection);   // an event of the library

    using CommonProperties = std::function<PellFields()>;
    void setCommonProperties(CommonProperties properties);   // called on the main thread before each event
    using EventListener = std::function<void(const std::string& collection, const PellFields& fields)>;
    void setAutoEventListener(EventListener listener);   // gets the library's own events, on the main thread

    void trackForegroundVisit();   // on the main thread
    void trackBackgroundVisit();

    const PellEventFields& fields() const { return mFields; }
    PellEventFields& fields() { return mFields; }
    PellFields getAllFields();   // as the next event would have them

    // News from the servers, the panel and the system.
    void updateServerTime(const std::string& time, const std::string& ip);
    void invalidStateEvent(const std::string& reason, const std::string& filter = {});
    void addFilterType(const std::string& name);   // letters, digits and _; added to all later events
    void playerInfoEvent() { addAutoEvent({}, "player_info"); }   // sent only if something has changed
    void remoteConfigLoaded();
    void setPushToken(const std::string& token);
    void processDeepLink(const std::string& url);

    // The event that is sent when the panel closes, or when the player leaves the game. For the main thread.
    void updatePanelClosesEvent(const PellValue& payload);
    void notifyPanelOpened();
    void sendPanelClosesEvent();

private:
    struct Event {
        std::string collection;
        PellFields fields;
        bool isAuto;
        PellUtils::Date date;
    };

    void _startTimers();   // on the main thread
    PellFields _add(Event event);
    PellFields _collectCommonProperties();
    void _route(Event event);   // on the storage thread, as all below
    void _adoptServerVersion(PellFields& fields);
    bool _refreshPlayerInfo(PellFields& fields);
    bool _wantsAttributionEvents() const;
    void _attributionChanged(const PellAttributionClient::Attribution& attribution);

    PellBase& mBase;
    PellEventFields mFields;
    PellAnalyticsWrapper mUpload;
    PellAdjustWrapper mAttribution;
    PellSessions mSessions;
    PellEventTracker mPanelCloses{"panel_closes"};
    bool mIsStarted = false, mIsUploading = false;
    std::string mOpenURL;   // for the attribution service, which may start later
    PellMainQueue::Timer mSendTimer, mLengthTimer;

    std::mutex mMutex;   // guards the members below
    CommonProperties mCommonProperties;
    PellFields mLastProperties;   // what the callback returned last, in case it is late next time
    EventListener mListener;
};
