#pragma once

#include "engine/render/Texture.h"

namespace Tessaro {

// A texture whose pixels come from code.
class ProgrammaticTexture2D : public Texture {
public:
    static SharedPtr<ProgrammaticTexture2D> create(const std::string& name, Image image);
    static SharedPtr<ProgrammaticTexture2D> create(const std::string& name, int width, int height,
                                                   Color color);

    void setData(Image image);   // may have another size than before
    void reload() override;

private:
    explicit ProgrammaticTexture2D(std::string name) : Texture(std::move(name)) {}

    Image mImage;   // kept to restore the texture after a lost context
};

}
