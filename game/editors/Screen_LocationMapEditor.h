/*
 * Declares the map editor, which is a canvas for fingers and also the owner of the water paths
 * that another screen edits. The document is the lasting state; the map is a picture of it that
 * can be rebuilt at any time, and the choice consists of entries of the document.
 */
#pragma once

#include "game/editors/CanvasScreen.h"
#include "game/editors/LocationDocument.h"
#include "game/editors/PathOwner.h"
#include "game/editors/UnsavedWork.h"

#include <memory>
#include <set>
#include <string>
#include <vector>

namespace Fluvo {

class EditedMap;

// The editor of a location's map: its pictures, signs, friends, backgrounds and water. A finger moves the
// view, or the chosen things.
class Screen_LocationMapEditor final : public CanvasScreen, public PathOwner {
public:
    Screen_LocationMapEditor();
    // Defined in the .cpp file, because destroying mMap needs the complete type EditedMap.
    ~Screen_LocationMapEditor() override;

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void update(bool isTop, float dt) override;
    void back() override;
    void dropWork(std::function<void()> then) override;

    // Called by screens above this one.
    static Screen_LocationMapEditor* find();
    void addEntry(bool isBackground, PropertyList values);
    void addWaterPath();
    std::string getTextureListPath() const { return "/Fluvo/Locations/" + mName + "_textures_list.xml"; }
    std::optional<Frame> findFrame(const std::string& path) const override;
    // Finds the path by the number in its name and ignores `position`.
    void setPath(const std::string& path, std::vector<Vector2> points, Vector2 position) override;

private:
    using Entry = LocationDocument::Entry;

    void _rebuild();
    void _show(Entry entry);
    void _stayNearMap();
    void _leave();
    void _save();
    void _showMode();
    void _openPath(int water);   // `water`: number of the path

    void drawWorld() override;
    bool fingerMoved(Vector2 now, Vector2 before) override;
    void tapped(Vector2 place) override;
    void buttonPressed(int id) override;

    std::string mName = "location1";
    LocationDocument mDocument;
    // Null until enter() builds it.
    std::unique_ptr<EditedMap> mMap;
    UnsavedWork mWork;
    // Holds entries of one kind at a time, as mChoosesBackgrounds tells, and is empty while
    // mChooses is false.
    std::set<Entry> mChosen;
    bool mChooses = false;
    bool mChoosesBackgrounds = false;
    bool mIsNight = false;
};

}
