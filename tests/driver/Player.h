#pragma once

#include "engine/core/Message.h"
#include "engine/core/Vector2.h"
#include "host/Folders.h"
#include "host/Picture.h"
#include "platform/OdwinGameAppDelegate.h"
#include "tests/driver/Ear.h"
#include "tests/driver/Json.h"

#include <filesystem>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

namespace Tessaro {
class GameScreen;
}

// What went wrong with a line of the script.
struct Failure : std::runtime_error {
    using std::runtime_error::runtime_error;
};

// Somebody who plays the real game, off screen, in a time of their own. Without a folder for the player's
// files they start as a new player, and leave nothing behind.
class Player : Tessaro::MessageReceiver {
public:
    explicit Player(const std::string& folder = {});
    ~Player();

    // Players have answered the first questions of the game, unless their script says `newcomer`.
    void answerFirstQuestions(bool answered);
    void restart();     // closes the program and starts it again, with the same files
    void crash();       // the same, but it dies before it can write another byte
    void beginAnew();   // with the same files, but as if it were the first start: what follows is the same
    void seed(std::uint64_t seed);
    std::uint64_t getSeed() const { return mSeed; }
    double getTime() const;   // seconds played

    struct Time {             // in milliseconds
        double passed = 0;    // on the wall
        double worked = 0;    // by this thread alone, however busy the machine is
        double updated = 0;   // the part of its work before anything is drawn
    };
    // Of the frames since the last time.
    Time takeSlowestFrame() { return std::exchange(mSlowest, {}); }
    long takeMostPixels() { return std::exchange(mMostPixels, 0); }   // that one read from files
    double takeMostDrawn() { return std::exchange(mMostDrawn, 0); }   // of the view, in one of them

    void setFrameRate(int rate) { mFrameRate = rate; }   // of a slower machine
    void frame();   // 1/60 s; a program that was quit starts again. An OpenGL error ends the script
    void step(double seconds);
    void waitFor(int screen, double patience);   // on top, and ready for fingers
    void stepInWholeFrames(double seconds);      // fails if one looks other than drawn in parts

    void touch(Host::Event::Kind kind, int finger, Tessaro::Vector2 place);   // 0 to 1 of the view
    void tap(Tessaro::Vector2 place);
    void tapTogether(const std::vector<Tessaro::Vector2>& places);   // a finger for each
    void liftFingers();
    void leave();   // as a window that loses the focus: it lifts all fingers first
    void openEditor(const std::string& of) { mProgram->openEditor(of); }
    void openLink(const std::string& url) { mProgram->applicationOpenURL(url); }
    void handle(const Host::Event& event) { mProgram->handle(event); }
    Tessaro::Vector2 findWidget(int id) const;           // its middle, in the highest screen that has it
    std::vector<Tessaro::Vector2> findButtons() const;   // and what else of the top screen answers a finger

    Host::Picture look();
    void shoot(const std::string& path);
    void hear(const std::string& path);   // writes this WAV until the program ends; "" for no longer
    Json getState();
    bool seesAd() { return mProgram->getViewController().getAds().getProvider().coversGame(); }

    bool drawsAll = false;                // every frame
    bool isLive = false;                  // frames take their time, as for somebody who watches
    bool drawsNew = true;                 // the first frame of each screen and level
    std::filesystem::path scriptFolder;   // loose files are looked for there, too
    std::function<void()> onFrame;        // after each; what it throws ends whatever is played

private:
    bool messageRx(Tessaro::Message& message) override;
    void _draw();

    std::string mFolder;   // of the player's files
    bool mIsFolderOurs;
    std::unique_ptr<Host::Window> mWindow;
    std::optional<Fluvo::OdwinGameAppDelegate> mProgram;
    std::map<int, Tessaro::Vector2> mFingers;   // that are down
    std::uint64_t mSeed = 1;
    int mFrameRate = 60;
    double mTime = 0;
    const Tessaro::GameScreen* mSeenScreen = nullptr;
    bool mIsLevelNew = false;
    std::unique_ptr<Ear> mEar;
    Time mSlowest;
    long mMostPixels = 0;
    double mMostDrawn = 0;
};
