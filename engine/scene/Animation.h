#pragma once

#include "engine/scene/AnimationEvent.h"
#include "engine/scene/AnimationTracks.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace Tessaro {

class BinaryReader;
class Skeleton;
class XMLNodeIterator;

// An animation of a skeleton, as its file describes it: its tracks and its markers. AnimationManager plays
// it.
class Animation {
public:
    explicit Animation(std::string name) : mName(std::move(name)) {}

    // Tracks for bones and sprites that the skeleton doesn't have are left out.
    static std::unique_ptr<Animation> createFromXml(const XMLNodeIterator& element, Skeleton& skeleton);
    static std::unique_ptr<Animation> createFromBinary(BinaryReader& reader, const std::string& name,
                                                       Skeleton& skeleton);

    const std::string& getName() const { return mName; }
    float getLength() const { return mLength; }
    // If the animation has a fixed frame rate, rounds the time down to the start of a frame.
    float snapped(float time) const;

    void addNodeTrack(NodeAnimationTrack track);
    void addSpriteTrack(SpriteAnimationTrack track);
    void addNumericTrack(NumericAnimationTrack track);
    const std::vector<NodeAnimationTrack>& getNodeTracks() const { return mNodeTracks; }
    const std::vector<SpriteAnimationTrack>& getSpriteTracks() const { return mSpriteTracks; }
    const std::vector<NumericAnimationTrack>& getNumericTracks() const { return mNumericTracks; }

    struct Marker {
        float time;
        int value;
    };
    // Adds a marker, which is reported when the animation passes it forwards.
    void addEvent(int value, float time);
    const std::vector<Marker>& getMarkers() const { return mMarkers; }

    std::function<void(const AnimationEvent&)> onEvent;   // called for all events of this animation

private:
    void _extendTo(float length) { mLength = length > mLength ? length : mLength; }

    std::string mName;
    std::vector<NodeAnimationTrack> mNodeTracks;
    std::vector<SpriteAnimationTrack> mSpriteTracks;
    std::vector<NumericAnimationTrack> mNumericTracks;
    std::vector<Marker> mMarkers;   // sorted by time
    float mLength = 0;
    float mSnapFps = 0;   // 0: no fixed frame rate
};

}
