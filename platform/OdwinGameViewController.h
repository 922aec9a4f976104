#pragma once

#include "game/data/DataTableManager.h"
#include "game/data/progress/ProgressStore.h"
#include "platform/CloudSync.h"
#include "platform/EAGLView.h"
#include "platform/FluvoGame_iOS.h"
#include "platform/FriendsFolder.h"
#include "platform/advertising/AdMediation.h"

#include <map>
#include <optional>
#include <string>

namespace Fluvo {

// Creates the game, updates and draws it once a frame, and pauses it in the background.
class OdwinGameViewController {
public:
    explicit OdwinGameViewController(Host::Window& window);
    ~OdwinGameViewController();
    OdwinGameViewController(const OdwinGameViewController&) = delete;

    void initializeGame();   // returns when the first frame has been drawn

    void drawFrame();   // updates and draws one frame, in real time
    // The two halves of drawFrame(), for callers that control the time.
    void update(float dt);
    bool draw();   // draws what has changed since the last frame; false if nothing has

    // The window has lost the focus, or has got it back.
    void suspended();
    void backFromSuspension();
    bool isInBackground() const { return mIsBackground; }
    void quit() { mHasQuit = true; }
    bool hasQuit() const { return mHasQuit; }

    bool handleURL(const std::string& url);
    void didReceiveMemoryWarning();
    unsigned getFramesPerSecond() const { return unsigned(1 / mSmoothedFrameTime); }
    const std::string& getConfigValue(const std::string& key) const;   // from the player's config.txt

    void touch(const Host::Event& event);   // goes to an advertisement at that place, otherwise to the game
    void back();

    EAGLView& getView() { return mView; }
    Host::Window& getWindow() { return mWindow; }
    CloudSync& getCloud() { return mCloud; }
    FriendsFolder& getFriends() { return mFriends; }
    FluvoGame_iOS& getGame() { return *mGame; }
    AdMediation& getAds() { return *mAds; }

    // Steps of the start-up.
    void makeGame();
    void readConfiguration();
    void restoreProgress();

private:
    void _readConfiguration(const std::string& path);
    void _drawAll();

    Host::Window& mWindow;
    EAGLView mView;
    std::optional<DataTableManager> mDataTables;
    std::optional<ProgressStore> mProgress;
    std::optional<FluvoGame_iOS> mGame;
    std::optional<AdMediation> mAds;
    std::map<std::string, std::string> mConfiguration;
    CloudSync mCloud;
    FriendsFolder mFriends;
    bool mIsBackground = false;
    bool mHasQuit = false;
    bool mHasToldOfDisk = false;
    double mPreviousTime = 0;   // 0 before the first frame
    float mSmoothedFrameTime = 0.016f;
};

}
