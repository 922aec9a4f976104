#pragma once

#include "game/world/LevelFile.h"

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

// Puts into a level what its file lists, makes room for it in the soil, and joins what belongs together.
class ObjectPlacement {
public:
    // The spout over the friend goes by this name in every level.
    static constexpr const char* kShowerName = "GUBBO_SPOUT";

    ObjectPlacement(const LevelStart& start, const LevelRules& rules, LevelServices& level, Ground& ground,
                    LevelObjects& objects);

    // Whether the thing is part of the level as it is played now: one file serves day, night and challenges.
    static bool isPlaced(const LevelFile::Thing& thing, const LevelStart& start, const LevelRules& rules);

    void place(const LevelFile::Thing& thing);
    // For things that no file lists. Null when there is no such definition.
    InteractiveObject* add(const std::string& kind, const std::string& name, const std::string& definition,
                           Vector2 position, float angle = 0, const Tessaro::PropertyList& properties = {});

    bool wantsShower() const;                   // some drain leads to the friend
    Vector2 getNest() const { return mNest; }   // from where small ducks come; the origin without one
    // Once everything lies in its place. Answers the spouts where fluid counts.
    std::vector<Spout*> link();

private:
    struct Link {
        std::string from, to;
        float probability = 1;
    };
    std::string _definitionOf(const LevelFile::Thing& thing, const std::string& kind) const;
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
