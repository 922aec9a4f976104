/*
 * Runs the game in an offscreen window, with a folder of its own for its files, and lets a
 * benchmark show screens and draw frames one at a time. The constructor sets the folders before it
 * launches the program and completes the start steps, so that screens can be opened at once.
 */
#pragma once

#include "engine/core/Logger.h"
#include "engine/core/PropertyList.h"
#include "engine/ui/ScreenManager.h"
#include "game/flow/StartSteps.h"
#include "host/Folders.h"
#include "platform/OdwinGameAppDelegate.h"

#include <filesystem>
#include <string>

// The whole program, running off screen, with a new player.
class RunningGame {
public:
    RunningGame() {
        Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Error);
        Host::folders() = Host::Folders::below(mFolder);
        mProgram.applicationDidFinishLaunching();
        Fluvo::StartSteps::runAll();
    }
    ~RunningGame() { std::filesystem::remove_all(mFolder); }

    void open(int screen, const Tessaro::PropertyList& properties = {}) {
        Tessaro::ScreenManager::popAllScreens();
        Tessaro::ScreenManager::pushScreen(screen, properties);
        Tessaro::ScreenManager::commitScreenChanges();
        frame();
    }
    void frame() {
        mProgram.getViewController().drawFrame();
        // Reading the picture back makes GL finish it, so the drawing counts in the measured time.
        mProgram.getViewController().getView().getFramebuffer().read();
    }

private:
    const std::string mFolder = std::filesystem::temp_directory_path() / "puddlefind-bench";
    const std::unique_ptr<Host::Window> mWindow = Host::openOffscreen();
    // Refers to the window, so it must be declared after mWindow: it is then made later and
    // destroyed earlier.
    Fluvo::OdwinGameAppDelegate mProgram{*mWindow};
};
