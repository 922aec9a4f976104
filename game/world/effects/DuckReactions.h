/*
 * Declares a receiver of duck events with one public entry point, and private helpers for
 * drinking, ending, travelling and a note's place in a melody.
 */
#pragma once

namespace Fluvo {

class IntroEffects;
class LevelPowerups;
class ObjectReactions;
class StarSeed;
struct DuckEvent;
struct LevelParts;

// Responds to what ducks do, with sounds, pictures and explosions.
class DuckReactions {
public:
    DuckReactions(LevelParts& level, IntroEffects& introEffects, ObjectReactions& reactions,
                  const LevelPowerups& powerups)
        : mLevel(level), mIntroEffects(introEffects), mReactions(reactions), mPowerups(powerups) {}

    void duckDid(const DuckEvent& event);

private:
    void _duckDrank(const DuckEvent& event);
    void _duckEnded(const DuckEvent& event);
    void _duckTravelled(const DuckEvent& event);
    int _placeInMelody(const StarSeed& note) const;

    // These are references, so the four objects must outlive this one. The powerups are only read.
    LevelParts& mLevel;
    IntroEffects& mIntroEffects;
    ObjectReactions& mReactions;
    const LevelPowerups& mPowerups;
};

}
