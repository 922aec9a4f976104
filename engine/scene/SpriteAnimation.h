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
// "loop", "loops" and "pingpong"; all else plays once.
PlaybackMode playbackModeFromName(const std::string& name);

// What a flip-book shows, as its file describes it. All sprites of the same file share it.
struct SpriteFrames {
    std::string name;
    std::vector<SpriteFrame> frames;
    std::vector<int> sequence;   // which frame stands in each equal slice of time
    float framesPerSecond = 1;
    PlaybackMode playbackMode = kPlayLoop;

    float getDuration() const { return float(sequence.size()) / framesPerSecond; }
};

// One sprite's way through a flip-book.
class SpriteAnimation {
public:
    enum Result { kNothing = 0, kFinished = 4, kLooped = 8, kKey = 32 };

    explicit SpriteAnimation(SharedPtr<const SpriteFrames> frames);

    const std::string& getName() const { return mFrames->name; }
    bool isPlaying() const { return mPlaying; }   // also after its end: it shows its last frame
    PlaybackMode getPlaybackMode() const { return mPlaybackMode; }
    void setPlaybackMode(PlaybackMode mode) { mPlaybackMode = mode; }
    PlaybackMode getModeOfFile() const { return mFrames->playbackMode; }
    float getTime() const { return mTime; }
    float getDuration() const { return mFrames->getDuration(); }

    void play() { mPlaying = true; }
    void play(float startTime);         // forwards
    void stop() { mPlaying = false; }   // where it is
    void reset();                       // stopped, at the start
    void addEvent(int value, float time);

    // Tells what happened; of a reached key also its value.
    Result update(float dt, int& value);

    const SpriteFrame* getCurrentFrame() const;   // null without frames
    int getFrameIndex() const { return mFrameIndex; }

    float speed = 1;

private:
    int _frameAt(float time) const;

    SharedPtr<const SpriteFrames> mFrames;
    PlaybackMode mPlaybackMode;
    bool mPlaying = false;
    int mDirection = 1;
    int mFrameIndex = 0;   // in the sequence
    float mTime = 0;
    struct Key {
        float time;
        int value;
    };
    std::vector<Key> mKeys;   // by time
    std::size_t mNextKey = 0;
};

}
