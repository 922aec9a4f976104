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

// The way of an event: the game's common properties, over them its own fields, over those the library's; then
// to the publisher's server, to the attribution service and to whoever listens. Any thread may call, the
// storage thread merges.
class PellAnalyticsManager {
public:
    PellAnalyticsManager(PellBase& base, std::unique_ptr<PellAttributionClient> client);

    // All three on the storage thread. initialize() also starts, unless the settings defer that.
    void initialize();
    void start();
    void stop(PellUtils::Date now);   // until the next start(); events that wait are deleted

    // Of the game. Answers what it has sent: its fields and the common ones.
    PellFields addEvent(const PellFields& fields, const std::string& collection);
    void addAutoEvent(const PellFields& fields, const std::string& collection);   // of the library

    using CommonProperties = std::function<PellFields()>;
    void setCommonProperties(CommonProperties properties);   // asked on the main thread before each event
    using EventListener = std::function<void(const std::string& collection, const PellFields& fields)>;
    void setAutoEventListener(EventListener listener);   // hears the library's own events, on the main thread

    void trackForegroundVisit();   // on the main thread
    void trackBackgroundVisit();

    const PellEventFields& fields() const { return mFields; }
    PellEventFields& fields() { return mFields; }
    PellFields getAllFields();   // as the next event would have them

    // What servers and the panel know better.
    void updateServerTime(const std::string& time, const std::string& ip);
    void invalidStateEvent(const std::string& reason, const std::string& filter = {});
    void addFilterType(const std::string& name);   // letters, digits and _: all later events carry it
    void playerInfoEvent() { addAutoEvent({}, "player_info"); }   // goes out only when something has changed
    void remoteConfigLoaded();
    void setPushToken(const std::string& token);
    void processDeepLink(const std::string& url);

    // The panel's closing, told when it closes or the player leaves. On the main thread.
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

    std::mutex mMutex;   // guards what follows
    CommonProperties mCommonProperties;
    PellFields mLastProperties;   // of that callback, for when it is late
    EventListener mListener;
};
