#pragma once

#include "engine/core/Vector2.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

namespace Tessaro {

// The positions of a text's glyphs, at scale 1.
struct TextLayout {
    struct Glyph {
        Vector2 centre;   // relative to the top left corner of its line
        Vector2 size;
        Vector2 uvMin;
        Vector2 uvMax;
        int page;
    };
    struct Line {
        int glyphCount = 0;
        float width = 0;
    };
    std::vector<Glyph> glyphs;   // line by line
    std::vector<Line> lines;
    Vector2 size;

    static bool endsLine(std::uint32_t code) { return code == '\n' || code == '\r' || code == 0x2028; }
};

// Keeps the layouts of recently used texts, so that a label isn't laid out again in every frame.
class TextLayoutCache {
public:
    const TextLayout* find(std::string_view text);   // null if it is unknown
    const TextLayout& add(std::string_view text, TextLayout layout);
    void clear();

private:
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
    };
    using Map = std::unordered_map<std::string, TextLayout, Hash, std::equal_to<>>;

    void _makeRoom();

    Map mRecent;
    Map mOlder;   // when mRecent is full, its layouts replace these
};

}
