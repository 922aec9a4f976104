/*
 * Reads which textures a location needs and then loads one per pause, holding on to each so that
 * it stays in memory.
 */
#include "game/screens/map/LocationPictures.h"

#include "engine/render/TextureManager.h"
#include "game/screens/map/LocationContent.h"

namespace Fluvo {

namespace {
constexpr float kPause = 0.2f;   // seconds between two pictures
}

void LocationPictures::start(const std::string& location) {
    mLocation = location;
    mMissing.clear();
    // Lets go of the former location's textures before the new list is made.
    mPictures.clear();
    const LocationContent content = readLocationFile(location);
    for (const LocationContent::Background& ground : content.backgrounds)
        mMissing.push_back(ground.texture);
    for (const LocationContent::Picture& picture : content.pictures)
        mMissing.push_back(picture.texture);
}

void LocationPictures::update(float dt) {
    mWait -= dt;
    if (mWait > 0 || mMissing.empty())
        return;
    mWait = kPause;
    // Takes names from the end of the list, so pictures load before backgrounds, and removing a
    // name moves no others.
    mPictures.push_back(
        Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/" + mMissing.back()));
    mMissing.pop_back();
}

}
