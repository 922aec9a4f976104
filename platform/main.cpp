/*
 * Opens the window, launches the game, and then alternates between handling events and drawing a
 * frame until the game ends.
 */
#include "engine/core/Logger.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/render/Image.h"
#include "host/Device.h"
#include "host/Picture.h"
#include "platform/OdwinGameAppDelegate.h"

#include <string>
#include <utility>

int main(int count, char** words) {
    Host::Device::keepFreedMemory();
    Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Error);
    const Tessaro::Vector2 size = Tessaro::screenMetrics().size;
    const auto window = Host::openWindow("Puddlefind", int(size.x), int(size.y));
    if (!window)
        return 1;
    // Declared after the window, so it is destroyed before the window it refers to.
    Fluvo::OdwinGameAppDelegate application(*window);
    application.applicationDidFinishLaunching();
    if (Tessaro::Image icon = Tessaro::readImage("/Fluvo/Textures/window_icon.png"))
        window->setIcon({icon.width, icon.height, std::move(icon.pixels)});
    // Counts only as the first word, and the word after it is optional.
    if (count > 1 && std::string(words[1]) == "--editor")
        application.openEditor(count > 2 ? words[2] : "");
    else
        for (int i = 1; i < count; ++i)
            application.applicationOpenURL(words[i]);   // links that the desktop passes
    while (!application.hasEnded()) {
        constexpr int kPatience = 100;   // milliseconds to wait for an event while in the background
        // Without the wait, the loop would spin in the background. With it, a quiet background
        // still gets about ten calls of drawFrame() a second, and an event ends the wait early.
        const bool sleeps = application.getViewController().isInBackground();
        for (const Host::Event& event : window->takeEvents(sleeps ? kPatience : 0))
            application.handle(event);
        application.getViewController().drawFrame();
    }
}
