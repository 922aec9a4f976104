#pragma once

#include "engine/sound/SoundEffectInstance.h"

#include <array>
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace Fluvo {

// The friends' voices. A table holds the sentences ("lines") that they say, by type and place. A line that
// wasn't heard lately is chosen at random, and another friend may answer it.
//
//     VoiceOverManager::getInstancePtr()->request(VoiceOverManager::IdleBark, {"gubbo-1-3", "gubbo"});
class VoiceOverManager {
public:
    // In the order of kTypeNames, the types' names in the table. Types that begin with "Vexo" are for the
    // second story.
    enum LineType {
        LevelIntro,
        LevelWin,
        LevelFail,
        IdleBark,
        LevelIntroBonus,
        LevelWinBonus,
        LevelFailBonus,
        IdleBarkBonus,
        LevelEvent,
        VexoLevelIntro,
        VexoLevelWin,
        VexoLevelFail,
        VexoIdleBark,
        VexoLevelIntroBonus,
        VexoLevelWinBonus,
        VexoLevelFailBonus,
        VexoIdleBarkBonus,
        VexoLevelEvent,
        VexoInterrupted,
        kLineTypes
    };

    struct Line {
        LineType type = LevelIntro;
        std::string speaker;
        std::string animation;   // to be played with the line
        Tessaro::SharedPtr<Tessaro::SoundEffectInstance> sound;
    };

    static VoiceOverManager* getInstancePtr();

    // Plays a line for the first of `places` that has one. If none has, `orAnywhere` allows a line that fits
    // everywhere. Unless `force` is set, some requests are skipped, see setPatience(). False: no line is
    // played.
    bool request(LineType type, const std::vector<std::string>& places, bool force = false,
                 bool orAnywhere = true, float delay = 0);
    // Sets how many requests it takes until a line is played: a random number from `fewest` to `most`.
    void setPatience(LineType type, int fewest, int most) { mTypes[type].between = {fewest, most}; }

    void update(float dt);
    bool isPlaying() const;
    const std::string& getSpeaker() const { return mLine.speaker; }   // of the line that was played last
    void stop();                                                      // also cancels another friend's answer

    std::function<float(const Line&)> onStart;         // returns the delay of the line in seconds
    std::function<void(const Line&)> onStateChanged;   // the line has started, paused or ended

private:
    struct TypeState {
        int requests = 0;
        int needed = 1;
        std::pair<int, int> between = {1, 1};
        std::vector<int> recent;   // ids, the oldest first
    };
    struct Reply {
        std::string file;
        float secondsLeft = 0;
    };

    bool _play(LineType type, const std::string& place, float delay);
    void _start(const std::string& file, const std::string& replyFile, float replyDelay, float delay);
    void _answer();

    std::array<TypeState, kLineTypes> mTypes;
    Line mLine;
    Tessaro::SoundEffectInstance::State mState = Tessaro::SoundEffectInstance::Stopped;
    float mDelay = 0;
    Reply mReply;   // no file: there is no answer
};

}
