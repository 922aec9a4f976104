#pragma once

#include "engine/core/AABB.h"
#include "game/editors/CanvasScreen.h"
#include "game/editors/LocationDocument.h"
#include "game/editors/PathOwner.h"
#include "game/editors/UnsavedWork.h"
#include "game/screens/map/MapPathObject.h"

#include <set>
#include <string>
#include <vector>

namespace Fluvo {

// The editor of a location's map: pictures, backgrounds and water. A finger moves the view; once things are
// to be chosen, it moves those.
class Screen_LocationMapEditor final : public CanvasScreen, public PathOwner {
public:
    Screen_LocationMapEditor();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void back() override;

    // For the screens that lie on top of it.
    static Screen_LocationMapEditor* find();
    void addEntry(bool isBackground, PropertyList values);
    void addWaterPath();
    std::string getTextureListPath() const { return "/Fluvo/Locations/" + mName + "_textures_list.xml"; }
    std::optional<Frame> findFrame(const std::string& path) const override;
    void setPath(const std::string& path, std::vector<Vector2> points, Vector2 position) override;

private:
    using Entry = LocationDocument::Entry;
    struct Picture {
        Entry entry;
        Tessaro::SharedPtr<Tessaro::Texture> texture;
        Tessaro::AABB box;
        int layer;
        bool isBackground;
        bool isFlipped;
        float parallax;   // across
    };
    struct Water {
        Entry entry;
        std::vector<Vector2> points;   // as they are stored
        std::unique_ptr<MapPathObject> brook;
    };
    void _rebuild();
    void _leave();
    void _save();
    void _showMode();
    void _openPath(const Water& water);
    Vector2 _shift(const Picture& picture) const;   // what lies far away moves less
    const Picture* _pick(Vector2 place) const;
    const Water* _pickWater(Vector2 place) const;

    void drawWorld() override;
    void _drawWaters();
    void _drawLevels();
    bool fingerMoved(Vector2 now, Vector2 before) override;
    void tapped(Vector2 place) override;
    void buttonPressed(int id) override;

    std::string mName;
    LocationDocument mDocument;
    UnsavedWork mWork{[this] { _leave(); }};
    std::vector<Picture> mPictures;   // from the back
    std::vector<Water> mWaters;
    std::set<Entry> mChosen;
    bool mChooses = false;
    bool mChoosesBackgrounds = false;
};

}
