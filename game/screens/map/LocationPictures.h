#pragma once

#include "engine/core/SharedPtr.h"

#include <string>
#include <vector>

namespace Tessaro {
class Texture;
}

namespace Fluvo {

// Loads the pictures of a location one by one while the player does something else, so that its map opens
// without a delay. The pictures stay loaded while this object exists.
class LocationPictures {
public:
    bool isReading(const std::string& location) const { return location == mLocation; }
    void start(const std::string& location);
    void update(float dt);

private:
    std::string mLocation;
    std::vector<std::string> mMissing;
    std::vector<Tessaro::SharedPtr<Tessaro::Texture>> mPictures;
    float mWait = 0;
};

}
