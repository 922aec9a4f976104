#pragma once

#include "engine/render/Texture.h"

namespace Tessaro {

// A texture that comes from a file. TextureManager makes them.
class Texture2D : public Texture {
public:
    Texture2D(std::string fileName, const TextureSettings& settings);

    void reload() override;

private:
    bool _loadCompressed();
};

}
