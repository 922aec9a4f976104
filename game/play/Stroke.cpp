/*
 * Draws strokes as rows of dots and keeps them in XML files. readStrokes() and writeStrokes()
 * share the names of tags and attributes, so a change to one needs the same change in the other.
 */
#include "game/play/Stroke.h"

#include "engine/files/FileHelper.h"
#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "engine/render/SpriteBatch.h"

#include <algorithm>
#include <cstdio>

namespace Fluvo {

void Stroke::draw(Tessaro::SpriteBatch& batch, Tessaro::Color color, float seconds) const {
    constexpr float kStep = 2.2f, kRadius = 0.55f, kEndRadius = 1.1f;   // world units
    // One second shows 1 + 45 = 46 touches. The inner minimum is needed because `seconds` defaults
    // to the largest float, which doesn't fit into an integer.
    const std::size_t shown =
        std::min(touches.size(), std::size_t(1 + std::min(seconds, getSeconds()) * kTouchesPerSecond));
    if (touches.empty())
        return;
    batch.drawCircle(touches.front().position, kEndRadius, color);
    float since = 0;
    for (std::size_t i = 1; i < shown; ++i) {
        const Tessaro::Vector2 from = touches[i - 1].position, to = touches[i].position;
        const float length = distance(from, to);
        // `since` is the way gone since the last dot, so the spacing runs on across touches: after
        // a first segment of 3 units it is 0.8, and the next dot comes 1.4 units into the
        // following segment. It stays below kStep, so a segment of length 0 gets no dot and causes
        // no division by zero.
        for (float at = kStep - since; at <= length; at += kStep)
            batch.drawCircle(lerp(from, to, at / length), kRadius, color);
        since = std::fmod(since + length, kStep);
    }
    if (shown == touches.size())
        batch.drawCircle(touches.back().position, kEndRadius, color);
}

std::vector<Stroke> readStrokes(const std::string& path) {
    const Tessaro::FileReadResult file = Tessaro::FileManager::getInstancePtr()->readFile(path);
    if (!file)
        return {};
    const Tessaro::XMLDocument document(file, "Strokes");
    std::vector<Stroke> strokes;
    for (auto element = document.getRootIterator().getChildNamedIterator("Stroke"); element; ++element) {
        Stroke stroke;
        for (auto touch = element.getChildNamedIterator("Touch"); touch; ++touch)
            stroke.touches.push_back({touch.getAttribute("FrameStamp").asInt(),
                                      touch.getAttribute("PreviousPosition").asVector2(),
                                      touch.getAttribute("CurrentPosition").asVector2()});
        // Users of the list, such as VisualHint, take the first touch and divide by the number of
        // touches, so no stroke may be empty.
        if (!stroke.touches.empty())
            strokes.push_back(std::move(stroke));
    }
    return strokes;
}

bool writeStrokes(const std::string& path, const std::vector<Stroke>& strokes) {
    std::string text = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<Strokes>\n";
    for (const Stroke& stroke : strokes) {
        text += "  <Stroke>\n";
        for (const Stroke::Touch& touch : stroke.touches) {
            char line[400];
            std::snprintf(
                line, sizeof line,
                "    <Touch FrameStamp=\"%d\" PreviousPosition=\"%f %f\" CurrentPosition=\"%f %f\"/>\n",
                touch.frame, touch.previous.x, touch.previous.y, touch.position.x, touch.position.y);
            text += line;
        }
        text += "  </Stroke>\n";
    }
    text += "</Strokes>\n";
    return Tessaro::FileHelper::writeFile(path, text);
}

}
