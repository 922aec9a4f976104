#pragma once

#include "engine/core/SharedPtr.h"
#include "engine/core/Vector2.h"
#include "engine/files/FileManager.h"

#include <string>
#include <string_view>

namespace Tessaro {

class Texture;

// One font, drawn from pictures of its letters by SpriteBatch::drawString. Texts are UTF-8. Widths and
// heights are at scale 1 in pixels of the screen. Measuring a text that was drawn or measured lately costs a
// look-up.
class BitmapFont {
public:
    struct Wrapped {
        std::string text;   // with line feeds
        int lines = 1;
    };
    struct Fitted {
        std::string text;
        float scale = 1;
    };

    LoadStatus loadFont(const std::string& path, const std::string& pageFolder = {});

    const std::string& getFace() const { return mFace; }
    float getLineHeight() const { return mLineHeight; }

    Vector2 measureString(std::string_view text, float scale = 1) const;

    // Between words, and between the letters of scripts that write without blanks.
    Wrapped wrapText(std::string_view text, float scale, float maxWidth) const;
    // Wraps, and shrinks when the text is still too large for the box.
    Fitted fitText(std::string_view text, Vector2 box, float scale = 1) const;

    // A small picture that stands in a text like a letter. It is never higher than a line.
    void addCharacter(char32_t code, const SharedPtr<Texture>& picture);

private:
    std::string mFace;
    float mLineHeight = 0;
};

}
