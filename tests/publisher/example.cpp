// The library in a game of your own. Call it with the address of your server: example http://127.0.0.1:8080
#include "host/Folders.h"
#include "publisher/PelloriaAPI.h"

#include <chrono>
#include <thread>

int main(int, char** words) {
    Host::Folders::game = "my-game";   // the library keeps its data in ~/.local/share/my-game
    PelloriaAPI::initialize(
        {{"analytics_domain", words[1]}, {"pell_analytics_id", "my-game"}, {"pell_analytics_key", "my-key"}});
    PelloriaAPI::addEvent("level_ends", {{"level", 3}, {"won", true}});
    for (int frame = 0; frame < 60; ++frame) {   // your game's loop
        PelloriaAPI::update();
        std::this_thread::sleep_for(std::chrono::milliseconds(16));
    }
    PelloriaAPI::shutdown();
}
