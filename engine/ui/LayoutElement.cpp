/*
 * Turns the attributes of one layout node into numbers, colors, pixel sizes, textures and words.
 * The compound readers build on the simple ones, which first check that the attribute exists, so
 * defaults set by the caller survive. Malformed numbers still count as present and leave 0 or
 * another default.
 */
#include "engine/ui/LayoutElement.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/core/StringHelper.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <cstring>

namespace Tessaro {

int LayoutElement::getInt(const char* name, int missing) const {
    // The parameter doubles as the result. Text without a number gives 0, not `missing`.
    read(name, missing);
    return missing;
}

bool LayoutElement::isTrue(const char* name) const {
    bool flag = false;
    read(name, flag);
    return flag;
}

bool LayoutElement::read(const char* name, std::string& text) const {
    std::string found = getText(name);
    if (found.empty())
        return false;
    text = std::move(found);
    return true;
}

bool LayoutElement::read(const char* name, bool& flag) const {
    if (!has(name))
        return false;
    flag = StringHelper::isYes(getText(name));
    return true;
}

bool LayoutElement::read(const char* name, int& number) const {
    if (!has(name))
        return false;
    number = std::atoi(getText(name).c_str());
    return true;
}

bool LayoutElement::read(const char* name, float& number) const {
    if (!has(name))
        return false;
    number = std::strtof(getText(name).c_str(), nullptr);
    return true;
}

bool LayoutElement::read(const char* name, Vector2& pair) const {
    if (!has(name))
        return false;
    // sscanf leaves alone what it can't parse, so without the reset "5" would keep the caller's
    // old y.
    pair = {};
    std::sscanf(getText(name).c_str(), "%f %f", &pair.x, &pair.y);
    return true;
}

bool LayoutElement::read(const char* name, Color& color) const {
    if (!has(name))
        return false;
    int parts[4] = {0, 0, 0, 255};
    std::sscanf(getText(name).c_str(), "%d %d %d %d", &parts[0], &parts[1], &parts[2], &parts[3]);
    for (int& part : parts)
        part = std::clamp(part, 0, 255);
    // Alpha itself isn't scaled. With alpha 128, red 200 becomes (25600 + 127) / 255 = 100. The
    // clamp above keeps the result within a byte.
    const auto times = [&](int part) { return std::uint8_t((part * parts[3] + 127) / 255); };
    color = {times(parts[0]), times(parts[1]), times(parts[2]), std::uint8_t(parts[3])};
    return true;
}

bool LayoutElement::readRatio(const char* name, float& ratio) const {
    if (!read(name, ratio))
        return false;
    // For "4:3", read() has stored 4 so far, and the division replaces it with 1.33. "4:0" gives
    // 0, which readPartSize() treats as no ratio.
    int a = 0;
    int b = 0;
    if (std::sscanf(getText(name).c_str(), "%d:%d", &a, &b) == 2)
        ratio = b == 0 ? 0 : float(a) / float(b);
    return true;
}

bool LayoutElement::readPixels(const char* name, Vector2& pixels) const {
    if (!has(name))
        return false;
    Vector2 share;
    int x = 0;
    int y = 0;
    std::sscanf(getText(name).c_str(), "%f %f %d %d", &share.x, &share.y, &x, &y);
    // On a screen of 1000 x 600, "0.5 0 0 20" gives (500, 20).
    pixels = share * screenMetrics().size + Vector2(float(x), float(y));
    return true;
}

bool LayoutElement::readMillimetres(const char* name, Vector2& pixels) const {
    if (!read(name, pixels))
        return false;
    pixels *= screenMetrics().pixelsPerMM;
    return true;
}

bool LayoutElement::readPartSize(const char* millimetres, const char* pixels, const char* ratio,
                                 Vector2& size) const {
    Vector2 found;
    if (!readMillimetres(millimetres, found) && !has(pixels))
        return false;
    // Also reached if the millimetres are "0 0". In pixels, a width of 400 with ratio 4:3 gives a
    // height of 300; sizes in millimetres ignore the ratio.
    if (found == Vector2()) {
        readPixels(pixels, found);
        if (float r = 0; readRatio(ratio, r) && r != 0)
            found.y = found.x / r;
    }
    size = found;
    return true;
}

bool LayoutElement::readSides(const std::string& name, Sides& sides) const {
    bool found = false;
    // The common value comes first so that single sides override it: "padding" 10 and "paddingL" 4
    // give 4 on the left and 10 elsewhere.
    if (float all = 0; read(name.c_str(), all)) {
        sides = {all, all, all, all};
        found = true;
    }
    found |= read((name + "L").c_str(), sides.left);
    found |= read((name + "R").c_str(), sides.right);
    found |= read((name + "T").c_str(), sides.top);
    found |= read((name + "B").c_str(), sides.bottom);
    return found;
}

bool LayoutElement::readTexture(const char* name, SharedPtr<Texture>& texture) const {
    const std::string file = getText(name);
    if (file.empty())
        return false;
    texture = TextureManager::getManager()->getTexture(mTexturePath + file);
    return true;
}

bool LayoutElement::readWords(const char* key, const char* literal, std::string& words) const {
    if (read(literal, words))
        return true;
    if (!read(key, words))
        return false;
    words = TextManager::getString(words);
    return true;
}

}
