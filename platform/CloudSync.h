#pragma once

#include <string>

namespace Fluvo {

// Keeps the player's devices in step: what the player earns on one of them is added to the progress on the
// others.
class CloudSync {
public:
    void initiCloudAvailability(const std::string& folder);   // the shared folder; empty: none
    void initLocalPlayerData();                               // call it once the game has loaded
    void update();                                            // takes over what other devices have written
    void getRemotePlayerData();
    void updateLocalPlayerDataAndSendToCloud();
    void clearCloudData();

private:
    void _exchange();
    void _sendPlayerDataToCloud();

    bool mGameHasLoaded = false;
    bool mHasAsked = false;   // the player was asked since the program started
};

}
