#include "platform/CloudSync.h"

#include "engine/core/Logger.h"
#include "engine/files/TextManager.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/Messages.h"
#include "game/data/progress/CloudProgress.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/flow/Navigation.h"
#include "host/CloudStore.h"

#include <algorithm>

namespace Fluvo {

using Tessaro::Logger;
namespace TextManager = Tessaro::TextManager;

void CloudSync::initiCloudAvailability(const std::string& folder) {
    CloudProgress::clearProgressCaches();
    Host::CloudStore::open(folder);
}

void CloudSync::initLocalPlayerData() {
    mGameHasLoaded = true;
    _exchange();
}

void CloudSync::update() {
    if (!mGameHasLoaded || Tessaro::ScreenManager::isLoading() || !Host::CloudStore::hasChanged())
        return;
    Logger::printf("Odwin", Logger::Info, "remotePlayerDataChanged notification!\n");
    _exchange();
}

// Writes even if there is nothing new, because the folder lacks what was earned while it was out of reach.
void CloudSync::_exchange() {
    CloudProgress::collectLocalProgress();
    getRemotePlayerData();
    if (GameSettings::isCloudSyncEnabled())
        _sendPlayerDataToCloud();
}

void CloudSync::getRemotePlayerData() {
    if (!Host::CloudStore::isAvailable())
        return;
    const CloudProgress::Texts texts = CloudProgress::getRemoteProgress();
    const bool isNew = GameSettings::getPlayerValue("CloudSyncPrompted").asInt() == 0;
    const bool hasAnswered = !GameSettings::getSettingValue("CloudSync").asString().empty();
    const bool isFirst = std::ranges::all_of(texts, &std::string::empty);
    if (isFirst && !Host::CloudStore::isKnown())
        return;   // update() comes back when the folder is within reach
    // The first device shares its progress without asking, because the player has just set the folder. A
    // device that has lost its progress, but has shared it before, doesn't ask either, because it was
    // allowed to share.
    if (isNew && !hasAnswered && (isFirst || Host::CloudStore::hasShared()))
        GameSettings::setCloudSyncEnabled(true);
    if (isFirst)
        return;
    if (GameSettings::isCloudSyncEnabled()) {
        if (CloudProgress::mergeRemoteProgress(texts))
            updateLocalPlayerDataAndSendToCloud();
    } else if (isNew || (!hasAnswered && !mHasAsked)) {   // the last question may not have been answered
        mHasAsked = true;
        ScreenSettings::goDialogue({.id = Messages::kCloudQuestion,
                                    .type = Dialogue::kYesOrNo,
                                    .heading = TextManager::getString("CLOUD_SYNC_PROMPT_HEADER"),
                                    .words = TextManager::getString("CLOUD_SYNC_PROMPT_BODY")});
        GameSettings::setPlayerValue("CloudSyncPrompted", 1);
    }
}

void CloudSync::updateLocalPlayerDataAndSendToCloud() {
    if (mGameHasLoaded && GameSettings::isCloudSyncEnabled() && CloudProgress::collectLocalProgress())
        _sendPlayerDataToCloud();
}

// The folder may have become available just now, so its texts are merged before they are replaced.
void CloudSync::_sendPlayerDataToCloud() {
    if (!Host::CloudStore::isAvailable())
        return;
    getRemotePlayerData();
    for (int key = 0; key < CloudProgress::kKeyCount; key++)
        Host::CloudStore::set(CloudProgress::kNames[std::size_t(key)],
                              CloudProgress::serialize(CloudProgress::Key(key)));
    Host::CloudStore::synchronize();
}

void CloudSync::clearCloudData() {
    CloudProgress::clearProgressCaches();
    // Fills the caches again. Merging applies most entries only if the caches already have them.
    CloudProgress::collectLocalProgress();
    Host::CloudStore::beginAnew();
}

}
