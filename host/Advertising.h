#pragma once

#include <functional>
#include <memory>
#include <string>

namespace Host {

struct Event;

// Whoever has advertisements, and shows them above the game's picture. Where and when they come, and what
// somebody gets for watching one, is the game's business. This one has none; others override what they have.
class Advertising {
public:
    enum Format { Banner, Rectangle, Interstitial, Video };

    struct Report {   // on an advertisement that was shown
        std::string network;
        std::string instance;
        float revenue = 0;
        std::string precision;   // of that number
    };

    // Hears what happens, on the main thread and never within one of the calls below.
    class Listener {
    public:
        virtual void adLoaded(Format format, const Report& report) = 0;
        virtual void adFailed(Format format, const std::string& error) = 0;   // to load, or to be shown
        virtual void adOpened(Format format, const Report& report) = 0;
        virtual void adRewarded() = 0;   // a video, before it is closed
        virtual void adClosed(Format format, const Report& report) = 0;
        virtual void videoAvailabilityChanged(bool isAvailable) = 0;
        virtual void offerFound(int offer) = 0;
        virtual void offerTapped(int offer) = 0;

    protected:
        ~Listener() = default;
    };

    virtual ~Advertising() = default;

    virtual bool exists() const { return false; }
    virtual bool isReachable() const { return false; }

    // What the law asks of him. An empty error means that all went well.
    using Answer = std::function<void(const std::string& error)>;
    virtual void updateConsent([[maybe_unused]] bool isUnderAge, const Answer& answer) {
        answer("no consent service");
    }
    virtual bool isConsentFormRequired() const { return false; }
    virtual void showConsentForm(const Answer& answer) { answer("no consent form"); }
    virtual void showPrivacyOptions(const Answer& answer) { answer("no privacy options"); }
    virtual bool mayRequestAds() const { return false; }

    struct Start {
        std::string applicationKey;
        int age = 0;
        bool isForChildren = false;   // for every network behind him, too
    };
    // Whether the networks may follow the player. Told before start(), and again when the answer changes.
    virtual void setTrackingAllowed(bool) {}
    virtual void start(const Start&, Listener&) {}   // once, before the calls below

    // A screen may ask while it loads beside the main thread: what is asked for comes with the next frame.
    virtual void load(Format) {}
    virtual bool isReady(Format) const { return false; }
    virtual void show(Format, [[maybe_unused]] const std::string& placement) {}
    virtual void hide(Format) {}
    virtual int getBannerHeight() const { return 0; }   // pixels of the game's picture that it takes now

    // Small signs on a screen of the game, each with an offer behind it. It says where they are, and may move
    // them.
    struct Place {
        float x, y, width, height;   // pixels; x and y of the middle
    };
    virtual void findOffer([[maybe_unused]] int offer) {}
    virtual void showOffer([[maybe_unused]] int offer, const Place&) {}
    virtual void hideOffer([[maybe_unused]] int offer) {}

    // For those who draw into the game's own frame.
    virtual void update([[maybe_unused]] float dt) {}
    virtual void draw() {}
    virtual bool touch(const Event&) { return false; }   // true: the game doesn't hear of it
    virtual bool back() { return false; }
    virtual bool coversGame() const { return false; }   // which stands still behind it
};

std::unique_ptr<Advertising> openAdvertising();   // that of the device

}
