/*
 * Builds a skeleton's animation from XML or from a binary stream and collects its tracks and
 * markers. Both readers look up each track's target in the given skeleton, fill the track
 * completely and then hand it to the matching add method, which lengthens the animation to the end
 * of the track. The tracks keep pointers to the skeleton's nodes and sprites, so an animation
 * belongs to the skeleton it was read for.
 */
#include "engine/scene/Animation.h"

#include "engine/core/BinaryReader.h"
#include "engine/core/Logger.h"
#include "engine/core/StringHelper.h"
#include "engine/files/Xml.h"
#include "engine/scene/CurveManager.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/Sprite.h"

#include <algorithm>
#include <cmath>

namespace Tessaro {

namespace {

using Track = NodeAnimationTrack;

// If a file has both "angleRelCurvePath" and "angleZRelCurvePath", the latter is used.
const struct {
    const char* attribute;
    Track::Channel channel;
} kCurveAttributes[] = {
    {"posXRelCurvePath", Track::PositionX}, {"posYRelCurvePath", Track::PositionY},
    {"posZRelCurvePath", Track::PositionZ}, {"scaleXRelCurvePath", Track::ScaleX},
    {"scaleYRelCurvePath", Track::ScaleY},  {"scaleZRelCurvePath", Track::ScaleZ},
    {"angleXRelCurvePath", Track::AngleX},  {"angleYRelCurvePath", Track::AngleY},
    {"angleRelCurvePath", Track::AngleZ},   {"angleZRelCurvePath", Track::AngleZ},
    {"skewRelCurvePath", Track::Skew},      {"pivotXRelCurvePath", Track::PivotX},
    {"pivotYRelCurvePath", Track::PivotY},  {"pivotZRelCurvePath", Track::PivotZ},
};

void reportMissingNode(Skeleton& skeleton, const std::string& node, const std::string& animation) {
    skeleton.printTree();
    Logger::printf("TessaroAnimation", Logger::Error,
                   "Bone [%s] does not exists in skeleton for animation [%s]\n", node.c_str(),
                   animation.c_str());
}

// The values must stand in the order of the members of Event, since they are matched by position.
SpriteAnimationTrack::Event readSpriteEvent(const XMLNodeIterator& element) {
    PropertyList values = element.getAttributes();
    return {values.getFloat("time"), values.getFloat("playOffset"), values.getString("animationName"),
            values.getBool("loops"), values.getBool("singleFrame")};
}

}

std::unique_ptr<Animation> Animation::createFromXml(const XMLNodeIterator& element, Skeleton& skeleton) {
    auto animation = std::make_unique<Animation>(element.getAttribute("name").asString());
    if (element.getAttribute("forceFPS").asBool())
        animation->mSnapFps = element.getAttribute("fps").asFloat();

    // A missing bone costs its own track and is logged; the rest of the animation is still read. A
    // missing sprite below is skipped without a message.
    for (auto child = element.getChildNamedIterator("NodeAnimationTrack"); child; ++child) {
        std::string name = child.getAttribute("node").asString();
        NodeAnimationTrack track{skeleton.getNode(name), {}};
        if (!track.node) {
            reportMissingNode(skeleton, name, animation->mName);
            continue;
        }
        // Channels without a path keep their default entry in `curves`. The order of the rows
        // matters, since a later row overwrites an earlier one for the same channel.
        for (const auto& row : kCurveAttributes)
            if (std::string path = child.getAttribute(row.attribute).asString(); !path.empty())
                track.curves[row.channel] = CurveManager::getManager()->getCurve(path);
        animation->addNodeTrack(std::move(track));
    }
    for (auto child = element.getChildNamedIterator("SpriteAnimationTrack"); child; ++child) {
        SpriteAnimationTrack track{skeleton.getSprite(child.getAttribute("sprite").asString()), {}};
        if (!track.sprite)
            continue;
        for (auto event = child.getChildNamedIterator("SpriteAnimationEvent"); event; ++event)
            track.events.push_back(readSpriteEvent(event));
        animation->addSpriteTrack(std::move(track));
    }
    return animation;
}

// The data is read strictly in sequence, so the values of a track must be read even if the
// skeleton lacks its bone or sprite. Otherwise all that follows would be read from the wrong
// place.
std::unique_ptr<Animation> Animation::createFromBinary(BinaryReader& reader, const std::string& name,
                                                       Skeleton& skeleton) {
    auto animation = std::make_unique<Animation>(name);
    float fps = reader.readFloat();
    // The frame rate is stored even when it isn't used, so it has to be read before the flag that
    // turns it on.
    animation->mSnapFps = reader.readUInt32() ? fps : 0;

    // The channel for each bit of the flags, from the lowest bit on. Bit 0x40 is a single angle; the three
    // other angles are then ignored.
    const Track::Channel kBits[] = {Track::PositionX, Track::PositionY, Track::PositionZ, Track::ScaleX,
                                    Track::ScaleY,    Track::ScaleZ,    Track::AngleZ,    Track::AngleX,
                                    Track::AngleY,    Track::AngleZ,    Track::PivotX,    Track::PivotY,
                                    Track::PivotZ,    Track::Skew};
    // Testing the reader as well ends the loop early when the data runs out, however large the
    // count is.
    for (std::uint32_t left = reader.readUInt32(); left && reader; --left) {
        std::string node = reader.readString();
        std::uint32_t flags = reader.readUInt32();
        // 0x380 covers bits 7 to 9, the three other angles. Clearing them also means that no paths
        // are read for them: flags of 0x3C1 become 0x41, and two paths follow, for PositionX and
        // AngleZ.
        if (flags & 0x40)
            flags &= ~0x380u;
        std::string folder = reader.readString();
        NodeAnimationTrack track{skeleton.getNode(node), {}};
        for (int bit = 0; bit < int(std::size(kBits)); ++bit)
            if (flags & 1u << bit) {
                // The path is read before the node is tested, to keep the reader in step. Paths
                // follow each other from the lowest set bit up.
                std::string path = StringHelper::appendPath(folder, reader.readString());
                if (track.node && reader)
                    track.curves[kBits[bit]] = CurveManager::getManager()->getCurve(path);
            }
        if (track.node)
            animation->addNodeTrack(std::move(track));
        else
            reportMissingNode(skeleton, node, name);
    }
    for (std::uint32_t left = reader.readUInt32(); left && reader; --left) {
        SpriteAnimationTrack track{skeleton.getSprite(reader.readString()), {}};
        for (std::uint32_t events = reader.readUInt32(); events && reader; --events) {
            SpriteAnimationTrack::Event event;
            event.animation = reader.readString();
            event.playOffset = reader.readFloat();
            event.time = reader.readFloat();
            event.singleFrame = reader.readUInt16() != 0;
            event.loops = reader.readUInt16() != 0;
            track.events.push_back(std::move(event));
        }
        if (track.sprite)
            animation->addSpriteTrack(std::move(track));
    }
    // A failed read at any point discards the whole animation, including the tracks that were
    // complete.
    return reader ? std::move(animation) : nullptr;
}

// At 10 frames per second, 0.37 becomes floor(3.7) / 10 = 0.3. Without a fixed rate the time is
// returned unchanged.
float Animation::snapped(float time) const {
    return mSnapFps > 0 ? std::floor(mSnapFps * time) / mSnapFps : time;
}

void Animation::addNodeTrack(NodeAnimationTrack track) {
    // The length must be taken before the track is moved away in the next line, and the curves
    // must be complete by then, because later changes wouldn't lengthen the animation.
    _extendTo(track.getLength());
    mNodeTracks.push_back(std::move(track));
}

void Animation::addSpriteTrack(SpriteAnimationTrack track) {
    _extendTo(track.getLength());
    mSpriteTracks.push_back(std::move(track));
}

void Animation::addNumericTrack(NumericAnimationTrack track) {
    _extendTo(track.getLength());
    mNumericTracks.push_back(std::move(track));
}

// Keeps the markers sorted as they are inserted. upper_bound finds the first later marker, so one
// with an equal time goes behind those already there: adding 0.5 to 0, 0.5 and 1 puts it just
// before 1. Markers don't change the animation's length.
void Animation::addEvent(int value, float time) {
    auto later = [](float t, const Marker& marker) { return t < marker.time; };
    mMarkers.insert(std::upper_bound(mMarkers.begin(), mMarkers.end(), time, later), {time, value});
}

}
