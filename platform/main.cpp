#include "engine/core/Logger.h"
#include "engine/core/ScreenMetrics.h"
#include "platform/OdwinGameAppDelegate.h"

int main() {
    Tessaro::Logger::setMinimumSeverity(Tessaro::Logger::Error);
    const Tessaro::Vector2 size = Tessaro::screenMetrics().size;
    const auto window = Host::openWindow("Puddlefind", int(size.x), int(size.y));
    if (!window)
        return 1;
    Fluvo::OdwinGameAppDelegate application(*window);
    application.applicationDidFinishLaunching();
    while (!application.hasEnded()) {
        constexpr int kPatience = 100;   // milliseconds; nothing moves while nobody looks
        const bool sleeps = application.getViewController().isInBackground();
        for (const Host::Event& event : window->takeEvents(sleeps ? kPatience : 0))
            application.handle(event);
        application.getViewController().drawFrame();
    }
}
