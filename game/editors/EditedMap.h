#pragma once

#include "engine/core/AABB.h"
#include "engine/ui/WidgetManager.h"
#include "game/editors/LocationDocument.h"
#include "game/screens/map/Decorations.h"
#include "game/screens/map/FilmButtons.h"
#include "game/screens/map/LevelNodes.h"
#include "game/screens/map/MapFinds.h"
#include "game/screens/map/MapGates.h"
#include "game/screens/map/MapGubbo.h"

#include <map>
#include <string>

namespace Fluvo {

// Shows a document as a map, in the same way as the game: with its levels, gates, friends and lost things.
// All positions are in pixels, from the upper left corner of the map.
class EditedMap {
public:
    using Entry = LocationDocument::Entry;

    EditedMap(const std::string& location, bool isNight, const LocationDocument& document);

    float getWidth() const { return mGround.getWidth(); }
    void update(float dt, Vector2 centre);   // `centre`: the middle of the view
    void draw(Tessaro::SpriteBatch& batch, Vector2 centre, Vector2 size) const;

    const Entry* pick(Vector2 place, bool amongBackgrounds) const;   // the topmost one; null: none
    Tessaro::AABB boxOf(Entry entry) const;   // not valid if the map doesn't show the entry
    int layerOf(Entry entry) const;
    void move(Entry entry, Vector2 way) const;
    int pickWater(Vector2 place) const;   // number of the path; -1: none
    const MapPathObject& water(int number) const { return *mWaters[std::size_t(number)]; }

private:
    MapLocation mLocation;
    Tessaro::WidgetManager mWidgets;
    MapGround mGround;
    Decorations mDecorations;
    MapGates mGates;
    LevelNodes mNodes;
    FilmButtons mFilms;
    MapFinds mFinds;
    MapGubbo mGubbo;
    struct Part {
        Entry entry;
        Tessaro::Widget* widget;
        bool isBackground;
    };
    std::vector<Part> mParts;
    std::vector<const MapPathObject*> mWaters;
};

}
