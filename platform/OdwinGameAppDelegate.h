#pragma once

#include "platform/OdwinGameViewController.h"

#include <string>

namespace Fluvo {

// Handles what the desktop tells the program: it has started, has lost or regained the focus, should follow a
// link, or should end.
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
    // Opens a level or a location, by its name or id; the list of levels if the name is empty.
    void openEditor(const std::string& level);

    void handle(const Host::Event& event);
    bool hasEnded() const { return mViewController.hasQuit(); }
    OdwinGameViewController& getViewController() { return mViewController; }

private:
    OdwinGameViewController mViewController;
};

}
