#pragma once

#include "engine/core/Message.h"
#include "engine/core/Vector2.h"
#include "host/Folders.h"
#include "host/Picture.h"
#include "platform/OdwinGameAppDelegate.h"
#include "publisher/base/PellValue.h"
#include "tests/driver/Ear.h"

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

// Thrown when a script can't go on, or finds a fault in the game.
struct Failure : std::runtime_error {
    using std::runtime_error::runtime_error;
};

PellValue exactly(float value);   // prints only the digits that a float has, not those of a double

// Plays the real game off screen, with a clock of its own. Without a folder for the player's files, it begins
// as a new player, and leaves no files behind.
class Player : Tessaro::MessageReceiver {
public:
    explicit Player(const std::string& folder = {});
    ~Player();

    // By default, the player has already answered the game's first questions. The command `newcomer` changes
    // this.
    void answerFirstQuestions(bool answered);
    void restart();   // closes the program and starts it again, with the same files
    void crash();     // like restart(), but the program is killed and can't save anything
    // Starts again with the same files and with the time at 0, so that what follows doesn't depend on what
    // was played before.
    void beginAnew();
    void seed(std::uint64_t seed);
    std::uint64_t getSeed() const { return mSeed; }
    double getTime() const;   // seconds played

    struct Time {             // in milliseconds
        double passed = 0;    // real time
        double worked = 0;    // processor time of this thread, however busy the machine is
        double updated = 0;   // the part of `worked` that was spent before drawing
    };
    // These return the largest value of a frame since the last call.
    Time takeSlowestFrame() { return std::exchange(mSlowest, {}); }
    long takeMostPixels() { return std::exchange(mMostPixels, 0); }   // pixels that were read from files
    double takeMostDrawn() { return std::exchange(mMostDrawn, 0); }   // the part of the view that was drawn

    void setFrameRate(int rate) { mFrameRate = rate; }   // as on a slower machine
    // One frame of 1/60 s. If the program has ended, it starts again first. An OpenGL error ends the script.
    void frame();
    void step(double seconds);
    void waitFor(int screen, double patience);   // until this screen is on top, and ready for touches
    void stepInWholeFrames(double seconds);      // fails if redrawing only what changed isn't enough

    void touch(Host::Event::Kind kind, int finger, Tessaro::Vector2 place);   // from 0 to 1 across the view
    void tap(Tessaro::Vector2 place);
    void tapTogether(const std::vector<Tessaro::Vector2>& places);   // a finger for each
    void liftFingers();
    void leave();   // the window loses the focus, which lifts all fingers
    void openEditor(const std::string& of) { mProgram->openEditor(of); }
    void openLink(const std::string& url) { mProgram->applicationOpenURL(url); }
    void handle(const Host::Event& event) { mProgram->handle(event); }
    Tessaro::Vector2 findWidget(int id) const;   // its centre, on the topmost screen that has it
    // The centres of all widgets on the top screen that react to touches.
    std::vector<Tessaro::Vector2> findButtons() const;

    Host::Picture look();
    void shoot(const std::string& path);
    // Writes all sound to this WAV file until the program ends. With "", it stops writing.
    void hear(const std::string& path);
    PellValue getState();   // a map
    bool seesAd() { return mProgram->getViewController().getAds().getProvider().coversGame(); }

    bool drawsAll = false;                // draws every frame
    bool isLive = false;                  // frames take as long as for a player
    bool drawsNew = true;                 // draws the first frame of each screen and level
    std::filesystem::path scriptFolder;   // loose files are looked for there, too
    std::function<void()> onFrame;        // called after each frame; an exception ends the script

private:
    bool messageRx(Tessaro::Message& message) override;
    void _draw();

    std::string mFolder;   // has the player's files
    bool mIsFolderOurs;
    std::unique_ptr<Host::Window> mWindow;
    std::optional<Fluvo::OdwinGameAppDelegate> mProgram;
    std::map<int, Tessaro::Vector2> mFingers;   // where each finger is that touches the screen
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
