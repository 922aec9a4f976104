#pragma once

#include <string>

namespace Fluvo {

// Keeps the player's devices in step: what one of them earns becomes part of the others' progress.
class CloudSync {
public:
    void initiCloudAvailability(const std::string& folder);   // where the texts lie; empty: nowhere
    void initLocalPlayerData();                               // the game has loaded
    void update();                                            // notices what other devices have written
    void getRemotePlayerData();
    void updateLocalPlayerDataAndSendToCloud();
    void clearCloudData();

private:
    void _sendPlayerDataToCloud();

    bool mGameHasLoaded = false;
    bool mHasAsked = false;   // whether the player's devices share, since the program began
};

}
