#pragma once

#include "engine/sound/SoundEffectInstance.h"

#include <array>
#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace Fluvo {

// What the friends say. A table holds their lines, by type and place; chance picks one that was not heard
// lately, and another friend may answer.
//
//     VoiceOverManager::getInstancePtr()->request(VoiceOverManager::IdleBark, {"gubbo-1-3", "gubbo"});
class VoiceOverManager {
public:
    // The table has names for them; those of the second story begin with "Vexo".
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
        std::string animation;   // that goes with it
        Tessaro::SharedPtr<Tessaro::SoundEffectInstance> sound;
    };

    static VoiceOverManager* getInstancePtr();

    // The first of the places that has a line is taken, then the lines that fit everywhere. Only every so
    // many requests of a type are answered, unless it is forced. True when somebody speaks.
    bool request(LineType type, const std::vector<std::string>& places, bool force = false,
                 bool orAnywhere = true, float delay = 0);
    void setPatience(LineType type, int fewest, int most) { mTypes[type].between = {fewest, most}; }

    void update(float dt);
    bool isPlaying() const;
    const std::string& getSpeaker() const { return mLine.speaker; }   // of the last line
    void stop();                                                      // also those who were about to answer

    std::function<float(const Line&)> onStart;         // answers how many seconds it shall wait
    std::function<void(const Line&)> onStateChanged;   // it began, was paused, or is over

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
    Reply mReply;   // without a file nobody answers
};

}
