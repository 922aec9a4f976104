#pragma once

#include "engine/core/Color.h"
#include "engine/core/SharedPtr.h"
#include "engine/core/Vector2.h"

#include <string>
#include <vector>

namespace Tessaro {

class Texture;

struct SpriteFrame {
    Vector2 offset;
    Vector2 size = {1, 1};
    float angle = 0;   // radians; only for callers that draw frames themselves
    Color color;
    SharedPtr<Texture> texture;
};

enum PlaybackMode { kPlayOnce = 0, kPlayLoop = 1, kPlayPingPong = 2 };
// "loop", "loops" and "pingpong"; any other name means kPlayOnce.
PlaybackMode playbackModeFromName(const std::string& name);

// The frames of a flip-book, an animation that shows one picture after another. All sprites from the same
// file share them.
struct SpriteFrames {
    std::string name;
    std::vector<SpriteFrame> frames;
    std::vector<int> sequence;   // the frame for each time slot; all slots are equally long
    float framesPerSecond = 1;
    PlaybackMode playbackMode = kPlayLoop;

    float getDuration() const { return float(sequence.size()) / framesPerSecond; }
};

// A flip-book as one sprite plays it, with its current time and frame.
class SpriteAnimation {
public:
    enum Result { kNothing = 0, kFinished = 4, kLooped = 8, kKey = 32 };

    explicit SpriteAnimation(SharedPtr<const SpriteFrames> frames);

    const std::string& getName() const { return mFrames->name; }
    bool isPlaying() const { return mPlaying; }   // also true after its end, when it shows its last frame
    PlaybackMode getPlaybackMode() const { return mPlaybackMode; }
    void setPlaybackMode(PlaybackMode mode) { mPlaybackMode = mode; }
    PlaybackMode getModeOfFile() const { return mFrames->playbackMode; }
    float getTime() const { return mTime; }
    float getDuration() const { return mFrames->getDuration(); }

    void play() { mPlaying = true; }
    void play(float startTime);         // plays forwards from that time
    void stop() { mPlaying = false; }   // keeps the current frame
    void reset();                       // stops and goes back to the start
    void addEvent(int value, float time);

    // Returns what has happened. For kKey, `value` becomes the value given to addEvent().
    Result update(float dt, int& value);

    const SpriteFrame* getCurrentFrame() const;   // null without frames
    int getFrameIndex() const { return mFrameIndex; }

    float speed = 1;   // below 0, it plays backwards

private:
    int _frameAt(float time) const;

    SharedPtr<const SpriteFrames> mFrames;
    PlaybackMode mPlaybackMode;
    bool mPlaying = false;
    int mDirection = 1;
    int mFrameIndex = 0;   // index in the sequence
    float mTime = 0;
    struct Key {
        float time;
        int value;
    };
    std::vector<Key> mKeys;   // sorted by time
    std::size_t mNextKey = 0;
};

}
