#pragma once

#include "platform/OdwinGameViewController.h"

#include <string>

namespace Fluvo {

// The program among others: it starts, loses and regains the player's attention, is sent links, and ends.
class OdwinGameAppDelegate {
public:
    explicit OdwinGameAppDelegate(Host::Window& window) : mViewController(window) {}

    void applicationDidFinishLaunching();
    void applicationWillResignActive();
    void applicationDidEnterBackground();
    void applicationWillEnterForeground();
    void applicationDidBecomeActive();
    void applicationWillTerminate();
    bool applicationOpenURL(const std::string& url);
    void openEditor(const std::string& level);   // or location, by its name or id; empty: the browser

    void handle(const Host::Event& event);
    bool hasEnded() const { return mViewController.hasQuit(); }
    OdwinGameViewController& getViewController() { return mViewController; }

private:
    OdwinGameViewController mViewController;
};

}
