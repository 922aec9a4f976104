#pragma once

#include "engine/ui/ScreenManager.h"
#include "game/data/settings/PlayerSettings.h"
#include "host/Clock.h"
#include "host/Folders.h"
#include "platform/OdwinGameAppDelegate.h"
#include "tests/TestCanvas.h"
#include "tests/TestFolder.h"

#include <gtest/gtest.h>

#include <chrono>
#include <optional>
#include <thread>

// The real program, off screen. Its files are in a folder of their own, and its clock only runs when a test
// asks for a frame.
class RunningProgram : public testing::Test {
protected:
    RunningProgram() {
        Host::folders() = Host::Folders::below(mFolder.path);
        Host::Clock::stop(1767355200);
        Host::Clock::advance(100);
        start();
    }
    ~RunningProgram() override {
        mProgram.reset();
        Host::Clock::resume();
    }

    void start() {   // again, if it is running
        mProgram.reset();
        mProgram.emplace(TestCanvas::window());
        mProgram->applicationDidFinishLaunching();
    }
    static void allowTracking() {
        Fluvo::GameSettings::setAge(30);
        Fluvo::GameSettings::setSeenTrackingPermission(true);
        Fluvo::GameSettings::setTrackingAllowed(true);
    }
    Fluvo::OdwinGameViewController& controller() { return mProgram->getViewController(); }
    void frame(double seconds) {
        Host::Clock::advance(seconds);
        controller().drawFrame();
    }
    bool waitUntil(auto isSo) {
        for (int i = 0; i < 2000 && !isSo(); ++i) {
            frame(1 / 15.);
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
        }
        return isSo();
    }

    TestFolder mFolder;
    std::optional<Fluvo::OdwinGameAppDelegate> mProgram;
};
