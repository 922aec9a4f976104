#pragma once

#include "game/world/loading/LevelFile.h"

#include <string>
#include <vector>

namespace Fluvo {

class Algae;
class Ground;
class InteractiveObject;
class LevelObjects;
class LevelServices;
class Spout;
struct LevelStart;

// Adds the things of a level file to the level, makes room for them in the soil, and connects them.
class ObjectPlacement {
public:
    // The name of the spout above the friend, in every level.
    static constexpr const char* kShowerName = "GUBBO_SPOUT";

    ObjectPlacement(const LevelStart& start, const LevelRules& rules, LevelServices& level, Ground& ground,
                    LevelObjects& objects);

    // Whether a thing belongs to the level as it is played now: one file is used by day, at night and for
    // challenges.
    static bool isPlaced(const LevelFile::Thing& thing, const LevelStart& start, const LevelRules& rules);
    // The file that describes the thing. Some challenges replace the ducks by those of another friend.
    static std::string getDefinition(const LevelFile::Thing& thing, const LevelStart& start,
                                     const LevelRules& rules);

    void place(const LevelFile::Thing& thing);
    // For things that aren't in the file. Returns null if the definition can't be loaded.
    InteractiveObject* add(const std::string& kind, const std::string& name, const std::string& definition,
                           Vector2 position, float angle = 0, const Tessaro::PropertyList& properties = {});

    bool wantsShower() const;                   // whether a drain leads to the friend
    Vector2 getNest() const { return mNest; }   // where ducklings come from; {0, 0}: not set
    // Call it after everything is placed. Returns the goals: the spouts whose fluid counts for the friend.
    std::vector<Spout*> link();

private:
    struct Link {
        std::string from, to;
        float probability = 1;
    };
    bool _addDestination(const LevelFile::Thing& thing, Vector2 position);
    void _readLinks(const InteractiveObject& object, const Tessaro::PropertyList& properties);
    void _makeRoom(InteractiveObject& object);
    void _growMoss(Algae& moss);
    template <class F> void _forEachCellOf(const InteractiveObject& object, F&& f);
    template <class F> void _forEach(std::vector<Link>& links, F&& f) const;

    const LevelStart& mStart;
    const LevelRules& mRules;
    LevelServices& mLevel;
    Ground& mGround;
    LevelObjects& mObjects;
    std::vector<Link> mSpoutLinks;
    std::vector<Link> mLinks;
    Vector2 mNest;
};

}
