/*
 * Edits a location's XML document through two copies of the same content: mDocument, which is
 * saved, and mMap, which is built from it and is what the user sees and taps. Most edits change
 * the document and then call _rebuild(); dragging changes both directly. Popups above this screen
 * reach it by find() and hand in new entries or changed water paths. Places occur in view units,
 * in map pixels, as fractions of a screen and in pixels of kWaterFrame, so each step between
 * document, map and camera has its conversion. mWork receives the document's text after loading
 * and after each successful save, and again when the user leaves.
 */
#include "game/editors/Screen_LocationMapEditor.h"

#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/Projection.h"
#include "engine/ui/Inks.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/Messages.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/editors/EditedMap.h"
#include "game/editors/EditorFiles.h"
#include "game/editors/LevelWriter.h"
#include "game/editors/Screen_EditorObjectEditor.h"
#include "game/flow/Navigation.h"
#include "game/flow/NotificationSingleton.h"
#include "game/flow/overlay/ShortNotice.h"
#include "game/objects/Band.h"
#include "game/objects/PropertyReading.h"

#include <algorithm>
#include <cmath>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Button {
    kExit = 1,
    kNight = 2900,
    kNightSign = 2901,
    kCanvas = 20000,
    kSave = 20100,
    kAdd = 20200,
    kChoose = 20300,
    kChooseMark = 20301,
    kBackgrounds = 20302,
    kBackgroundsMark = 20303,
    kHide = 20304
};

constexpr float kUnit = 100;                   // pixels of the map per unit of the view, whose y points up
constexpr Vector2 kWaterFrame = {768, 1024};   // points of water are stored in pixels of such a screen
constexpr Color kChosen = {255, 0, 255, 255};

// Pixel (250, 400) of the map is (2.5, -4) in the view, and toMap() turns it back. Neither adds an
// offset, so both also work for distances.
Vector2 toView(Vector2 pixels) { return {pixels.x / kUnit, -pixels.y / kUnit}; }
Vector2 toMap(Vector2 place) { return {place.x * kUnit, -place.y * kUnit}; }

// On a screen 1000 pixels high this is 750 x 1000, whatever the screen's real width, so a stored
// position of 0.5 0.5 means pixel (375, 500).
Vector2 pixelsOfPlace() {   // stored positions are fractions of this size
    const float height = screenMetrics().size.y;
    return {0.75f * height, height};
}

}

Screen_LocationMapEditor::Screen_LocationMapEditor() : CanvasScreen(kScreenLocationMapEditor, kCanvas) {}
Screen_LocationMapEditor::~Screen_LocationMapEditor() = default;

Screen_LocationMapEditor* Screen_LocationMapEditor::find() {
    return dynamic_cast<Screen_LocationMapEditor*>(
        ScreenManager::getScreenWithName(kScreenLocationMapEditor));
}

// Runs before the map is built, which needs the name. If no location is given, the present name
// stays.
void Screen_LocationMapEditor::loadPropertyList(const PropertyList& p) {
    mName = p.getString("Location", mName);
    GameSettings::playerPlace().location = mName;   // some locations have water of their own
}

void Screen_LocationMapEditor::enter() {
    const FileReadResult file = FileManager::getInstancePtr()->readFile("/Fluvo/Locations/" + mName + ".xml");
    // If the file can't be read as a Location, mDocument stays as it was constructed and the
    // editor still opens.
    if (auto root = XmlElement::read(file.bytes, "Location"))
        mDocument = LocationDocument(std::move(*root));
    // The text of the unchanged document is what later edits are held against, so this comes
    // before any edit.
    mWork.save(mDocument.write().write());
    // Puts the map's top left corner at the top left of the view: a screen of 768 x 1024 gives the
    // size (7.68, 10.24) and the centre (3.84, -5.12). _rebuild() reads the camera, so this has to
    // come first.
    const Vector2 screen = screenMetrics().size / kUnit;
    look({screen.x / 2, -screen.y / 2}, screen);
    _rebuild();
    loadLayout("/Fluvo/Data/SN_LocationMapEditor.xml");
    _showMode();
}

// While a water path is edited above this screen, the map shows the same part.
void Screen_LocationMapEditor::update(bool isTop, float dt) {
    if (isTop) {
        CanvasScreen::update(isTop, dt);
        _stayNearMap();
    } else if (const auto* above = dynamic_cast<Screen_EditorObjectEditor*>(
                   ScreenManager::getScreenWithName(kScreenLocationMapEditorObjectEditor)))
        look(above->getCameraCentre(), above->getCameraSize());
    mMap->update(dt, toMap(getCameraCentre()));
}

// To the left of the map, there are pictures that are only seen on the way from the menu.
void Screen_LocationMapEditor::_stayNearMap() {
    // The centre of the view may go one screen width to the left of the map and as far as its
    // right end. Vertically it stays within one screen height.
    const Vector2 screen = screenMetrics().size, centre = toMap(getCameraCentre());
    look(toView({std::clamp(centre.x, -screen.x, mMap->getWidth()), std::clamp(centre.y, 0.f, screen.y)}),
         getCameraSize());
}

void Screen_LocationMapEditor::back() {
    dropWork([this] { _leave(); });
}

void Screen_LocationMapEditor::dropWork(std::function<void()> then) {
    mWork.drop(mDocument.write().write(), "EDITOR_LEAVE", std::move(then));
}

void Screen_LocationMapEditor::_leave() {
    // Leaves once, even if it is called again while the screen is closing.
    if (!std::exchange(mClosing, true))
        ScreenSettings::goLocationMapSelect();
}

// Content

void Screen_LocationMapEditor::_rebuild() {
    // Needed after changes to the document that the present map can't follow. The update by 0
    // seconds sets the new map to the current view before it is drawn.
    mMap = std::make_unique<EditedMap>(mName, mIsNight, mDocument);
    mMap->update(0, toMap(getCameraCentre()));
}

// Adds a picture or background, chooses it and brings it into view. IDs are counted separately in
// each section: if 0, 1 and 3 are taken, the new one is 2. Entries without an ID take none.
void Screen_LocationMapEditor::addEntry(bool isBackground, PropertyList values) {
    int id = 0;   // the smallest ID that is free
    const char* const section = isBackground ? "Backgrounds" : "Widgets";
    const std::vector<Entry> others = mDocument.all(section);
    while (std::ranges::any_of(others, [&](Entry entry) {
        const PropertyList other = mDocument.valuesOf(entry);
        return other.keyExists("ID") && other.getInt("ID") == id;
    }))
        ++id;
    values.setValueForKey("ID", id);
    values.setValueForKey("Location", mName);
    const Entry added = mDocument.add(section, isBackground ? "Background" : "Widget", values);
    mChosen = {added};
    // Must be set before _showMode(), which would otherwise clear the choice.
    mChooses = true;
    mChoosesBackgrounds = isBackground;
    _showMode();
    _rebuild();
    // Only the rebuilt map knows the box of the new entry, so this comes after _rebuild().
    _show(added);
}

// Moves the view to an entry, if it isn't visible.
void Screen_LocationMapEditor::_show(Entry entry) {
    const Vector2 view = getCameraSize(), place = toView(mMap->boxOf(entry).centre());
    // Only moves sideways. With a view 7.68 wide and centred at 3.84, an entry at 12 is 8.16 away,
    // so the view goes to 12. Coming back to an entry at 1, it stops at 3.84, where the left edge
    // of the map is the edge of the view.
    if (std::abs(place.x - getCameraCentre().x) > view.x / 2)
        look({std::max(place.x, view.x / 2), getCameraCentre().y}, view);
}

void Screen_LocationMapEditor::_save() {
    const std::string path = EditorFiles::changedLocation(mName);
    const bool isSaved = EditorFiles::write(path, mDocument.write());
    NotificationSingleton::getInstancePtr()->post(
        TextManager::getString(isSaved ? "EDITOR_MAP_SAVED" : "EDITOR_NOT_SAVED"), ShortNotice::kShort);
    // After a failed write, mWork keeps the earlier text and no one is told of a saved location.
    if (!isSaved)
        return;
    mWork.save(mDocument.write().write());
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kLocationSaved,
                                                  {{"fileID", path}, {"fileName", mName + ".xml"}});
}

// Water

std::optional<PathOwner::Frame> Screen_LocationMapEditor::findFrame(const std::string&) const {
    const Vector2 stored = pixelsOfPlace() / kWaterFrame / kUnit;
    return Frame{.position = {}, .scale = {stored.x, -stored.y}};
}

void Screen_LocationMapEditor::setPath(const std::string& path, std::vector<Vector2> points, Vector2) {
    std::string text;
    for (const Vector2 point : points)
        text += (text.empty() ? "" : ",") + LevelWriter::vector2ToString(point);
    const std::vector<XmlElement*> waters = mDocument.waters();
    // The number is read back from the name that _openPath() made: "waterpath3" gives 3. The name
    // must contain a digit, or substr() throws.
    const std::size_t index = std::size_t(Property(path.substr(path.find_first_of("0123456789"))).asInt());
    if (index < waters.size())
        waters[index]->set("value", text);
    _rebuild();
}

// The number of a path has to mean the same path in mMap and in mDocument.waters(), since both are
// asked here. The popup starts with this screen's camera, so the map doesn't jump.
void Screen_LocationMapEditor::_openPath(int water) {
    PropertyList properties = {{"ObjectName", "waterpath" + std::to_string(water)},
                               {"CamPos", getCameraCentre()},
                               {"CamSize", getCameraSize()},
                               {"PathMode", 1},
                               {"DrawObject", 0},
                               {"PathIsCurve", int(mMap->water(water).isSmooth())}};
    const std::string* points = mDocument.waters().at(std::size_t(water))->find("value");
    for (int i = 0; const Vector2 point : readPath(points ? *points : ""))
        properties.setValueForKey(numbered("PathPoint", i++), point);
    ScreenSettings::goPopup(kScreenLocationMapEditorObjectEditor, properties);
}

void Screen_LocationMapEditor::addWaterPath() {
    // Relative to the middle of the view, in pixels of kWaterFrame.
    constexpr Vector2 kCurve[] = {{-100, 20}, {-50, 0}, {50, 0}, {100, 20}};
    // Undoes the scale of the frame. With a scale of (0.02, -0.02), the centre (7.68, -10.24)
    // becomes (384, 512), and the first point of the curve is then (284, 532).
    const Vector2 middle = getCameraCentre() / findFrame("")->scale;
    std::string points;
    for (const Vector2 point : kCurve)
        points += (points.empty() ? "" : ",") + LevelWriter::vector2ToString(middle + point);
    const int added = int(mDocument.addWater(points));
    // _openPath() asks the map about the new path, so the map has to contain it by then.
    _rebuild();
    _openPath(added);
}

// Fingers

void Screen_LocationMapEditor::tapped(Vector2 place) {
    if (!mChooses)
        return;
    const Vector2 onMap = toMap(place);
    const Entry* entry = mMap->pick(onMap, mChoosesBackgrounds);
    const int water = mChoosesBackgrounds ? -1 : mMap->pickWater(onMap);
    // Water wins where nothing else was hit, or where the entry lies in a layer below the water.
    // While backgrounds are being chosen, water is ignored.
    if (water >= 0 && (!entry || mMap->layerOf(*entry) < LevelNodes::kWaterLayer))
        return _openPath(water);
    // A tap on a chosen entry removes it from the choice, since erase() then returns 1. A tap on
    // an empty place leaves the choice alone.
    if (entry && !mChosen.erase(*entry))
        mChosen.insert(*entry);
    enable(kHide, !mChosen.empty());
}

// Returns false if nothing is chosen, so that the movement is left to the view.
bool Screen_LocationMapEditor::fingerMoved(Vector2 now, Vector2 before) {
    if (mChosen.empty())
        return false;
    const Vector2 way = toMap(now - before);
    for (const Entry entry : mChosen) {
        // Map and document are moved by the same way, which spares a rebuild at each movement of
        // the finger.
        mMap->move(entry, way);
        const PropertyList values = mDocument.valuesOf(entry);
        // Friends have a second position, where they can be tapped.
        for (const char* key : {"Position", "WidgetPosition"})
            if (values.keyExists(key)) {
                // A move by 75 pixels on a screen 1000 pixels high adds 75 / 750 = 0.1 to the
                // stored x.
                const Vector2 stored = values.getVector2(key) + way / pixelsOfPlace();
                mDocument.set(entry, key,
                              LevelWriter::toFixedString(6, stored.x) + " " +
                                  LevelWriter::toFixedString(6, stored.y));
            }
    }
    return true;
}

void Screen_LocationMapEditor::_showMode() {
    // Leaving the mode also drops the choice; otherwise fingers would go on moving things instead
    // of the view.
    if (!mChooses) {
        mChosen.clear();
        mChoosesBackgrounds = false;
    }
    const std::pair<int, bool> kShown[] = {
        {kChooseMark, mChooses}, {kBackgrounds, mChooses}, {kBackgroundsMark, mChoosesBackgrounds}};
    for (const auto& [id, isShown] : kShown)
        if (Widget* widget = mWidgets.getWidget(id))
            widget->setVisible(isShown);
    setPicture(kNightSign, mIsNight ? "/Fluvo/Textures/PFD2_UI_sign_day.webp"
                                    : "/Fluvo/Textures/PFD2_UI_sign_night.webp");
    enable(kHide, !mChosen.empty());
}

void Screen_LocationMapEditor::buttonPressed(int id) {
    switch (id) {
    case kExit:
        return back();
    case kSave:
        return _save();
    case kAdd:
        return ScreenSettings::goPopup(kScreenLocationMapEditorAddScreen);
    case kChoose:
        mChooses = !mChooses;
        return _showMode();
    case kBackgrounds:
        mChoosesBackgrounds = !mChoosesBackgrounds;
        // Keeps the choice to one kind, either widgets or backgrounds.
        mChosen.clear();
        return _showMode();
    case kNight:
        mIsNight = !mIsNight;
        mChosen.clear();
        _showMode();
        return _rebuild();
    case kHide:
        for (const Entry entry : mChosen)
            mDocument.hide(entry);
        mChosen.clear();
        _showMode();
        return _rebuild();
    default:
        return;
    }
}

// Drawing

void Screen_LocationMapEditor::drawWorld() {
    mBatch.start(BatchMode::InOrder);
    mBatch.drawQuad({.centre = getCameraCentre(), .size = getCameraSize(), .color = Inks::kDark});
    mBatch.flush();
    mMap->draw(mBatch, toMap(getCameraCentre()), getCameraSize() * kUnit);
    // The map was given its view in pixels. The frames below are in view units, so the projection
    // is set again after the map.
    useWorldProjection(getCameraCentre(), getCameraSize());
    mBatch.start(BatchMode::InOrder);
    for (const Entry entry : mChosen)
        if (const AABB box = mMap->boxOf(entry); box.valid) {
            const Vector2 a = toView(box.min), b = toView(box.max);
            const Vector2 corners[] = {a, {b.x, a.y}, b, {a.x, b.y}};
            for (std::size_t i = 0; i < 4; ++i)
                drawCasedLine(corners[i], corners[(i + 1) % 4], kChosen);
        }
    mBatch.flush();
}

}
