#pragma once

#include <functional>
#include <memory>
#include <string>

namespace Host {

struct Event;

// An ad network, which shows its advertisements above the game's picture. When and where they appear, and
// what the player gets for watching one, is up to the game. This base class has no advertisements; subclasses
// override what they support.
class Advertising {
public:
    enum Format { Banner, Rectangle, Interstitial, Video };

    struct Report {   // about an advertisement that was shown
        std::string network;
        std::string instance;
        float revenue = 0;
        std::string precision;   // of `revenue`
    };

    // Called on the main thread, for example by update(), but never from within load(), show() or hide().
    class Listener {
    public:
        virtual void adLoaded(Format format, const Report& report) = 0;
        virtual void adFailed(Format format, const std::string& error) = 0;   // to load or to be shown
        virtual void adOpened(Format format, const Report& report) = 0;
        virtual void adRewarded() = 0;   // the player has watched a video; comes before adClosed()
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

    // Consent, as the law requires. An empty error means success.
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
        bool isForChildren = false;   // is also passed on to the networks that this one uses
    };
    // Whether the networks may track the player. Called before start(), and again when the player's answer
    // changes.
    virtual void setTrackingAllowed(bool) {}
    virtual void start(const Start&, Listener&) {}   // once, before the calls below

    // A screen that loads on another thread may call these functions, too. They take effect with the next
    // frame.
    virtual void load(Format) {}
    virtual bool isReady(Format) const { return false; }
    virtual void show(Format, [[maybe_unused]] const std::string& placement) {}
    virtual void hide(Format) {}
    virtual int getBannerHeight() const { return 0; }   // pixels that the banner covers now

    // An offer is a small sign on a screen of the game. The screen decides where it is, and may move it.
    struct Place {
        float x, y, width, height;   // in pixels; x and y are the centre
    };
    virtual void findOffer([[maybe_unused]] int offer) {}
    virtual void showOffer([[maybe_unused]] int offer, const Place&) {}
    virtual void hideOffer([[maybe_unused]] int offer) {}

    // For networks that draw into the game's own frame.
    virtual void update([[maybe_unused]] float dt) {}
    virtual void draw() {}
    virtual bool touch(const Event&) { return false; }   // true: the game doesn't get the touch
    virtual bool back() { return false; }
    virtual bool coversGame() const { return false; }   // true: the game pauses behind the advertisement
};

// The device's own network.
std::unique_ptr<Advertising> openAdvertising();

}
