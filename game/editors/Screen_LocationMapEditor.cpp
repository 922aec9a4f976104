#include "game/editors/Screen_LocationMapEditor.h"

#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/Projection.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/Inks.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/LevelInfo.h"
#include "game/data/Messages.h"
#include "game/editors/EditorFiles.h"
#include "game/editors/LevelWriter.h"
#include "game/flow/Navigation.h"
#include "game/flow/NotificationSingleton.h"
#include "game/flow/overlay/ShortNotice.h"
#include "game/objects/PropertyReading.h"
#include "game/screens/map/LocationContent.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Button {
    kExit = 1,
    kCanvas = 20000,
    kSave = 20100,
    kAdd = 20200,
    kChoose = 20300,
    kChooseMark = 20301,
    kBackgrounds = 20302,
    kBackgroundsMark = 20303,
    kHide = 20304
};

// The world is the strip of the map, its upper left corner at the origin; a unit is so many pixels.
constexpr float kUnit = 100;
constexpr Vector2 kWaterFrame = {768, 1024};   // in which its points are stored
constexpr Color kChosen = {255, 0, 255, 255};
constexpr int kWaterLayer = 6;

Vector2 toMap(Vector2 pixels) { return {pixels.x / kUnit, -pixels.y / kUnit}; }

Vector2 pixelsOfPlace() {   // of a stored place
    const float height = screenMetrics().size.y;
    return {0.75f * height, height};
}

}

Screen_LocationMapEditor::Screen_LocationMapEditor() : CanvasScreen(kScreenLocationMapEditor, kCanvas) {}

Screen_LocationMapEditor* Screen_LocationMapEditor::find() {
    return dynamic_cast<Screen_LocationMapEditor*>(
        ScreenManager::getScreenWithName(kScreenLocationMapEditor));
}

void Screen_LocationMapEditor::loadPropertyList(const PropertyList& p) {
    mName = p.getString("Location", "location1");
    const FileReadResult file = FileManager::getInstancePtr()->readFile(EditorFiles::locationOf(mName));
    if (auto root = XmlElement::read(file.bytes, "Location"))
        mDocument = LocationDocument(std::move(*root));
    mWork.save(mDocument.write().write());
    _rebuild();
}

void Screen_LocationMapEditor::enter() {
    const Vector2 screen = screenMetrics().size / kUnit;
    look({screen.x / 2, -screen.y / 2}, screen);
    loadLayout("/Fluvo/Data/SN_LocationMapEditor.xml");
    _showMode();
}

void Screen_LocationMapEditor::back() { mWork.leave(mDocument.write().write()); }

void Screen_LocationMapEditor::_leave() {
    if (!std::exchange(mClosing, true))
        ScreenSettings::goLocationMapSelect({});
}

// What is there

void Screen_LocationMapEditor::_rebuild() {
    mPictures.clear();
    mWaters.clear();
    const auto add = [&](Entry entry, const std::string& texture, Vector2 corner, Vector2 size, int layer,
                         Vector2 parallax, bool isBackground, bool isFlipped) {
        if (!texture.empty())
            mPictures.push_back({entry,
                                 TextureManager::getManager()->getTexture("/Fluvo/Textures/" + texture),
                                 AABB(toMap(corner + Vector2(0, size.y)), toMap(corner + Vector2(size.x, 0))),
                                 layer, isBackground, isFlipped, parallax.x});
    };
    for (const Entry entry : mDocument.all("Backgrounds")) {
        const LocationContent::Background b = readBackground(mDocument.valuesOf(entry));
        add(entry, b.texture, b.corner, b.size, b.layer, b.parallax, true, false);
    }
    for (const Entry entry : mDocument.all("Widgets")) {
        const LocationContent::Picture p = readPicture(mDocument.valuesOf(entry));
        add(entry, p.texture, p.centre - p.size / 2, p.size, p.layer, p.parallax, false, p.isFlipped);
    }
    std::ranges::stable_sort(mPictures, {}, &Picture::layer);
    for (const Entry entry : mDocument.all("WaterPaths")) {
        Water water{entry, readPath(mDocument.getPoints(entry)), std::make_unique<MapPathObject>(0)};
        Line onMap = water.points;
        for (Vector2& point : onMap)
            point = point / kWaterFrame * pixelsOfPlace();
        water.brook->setPathPoints(onMap);
        water.brook->flood();
        mWaters.push_back(std::move(water));
    }
}

void Screen_LocationMapEditor::addEntry(bool isBackground, PropertyList values) {
    int id = 0;   // the smallest that is free
    const char* const section = isBackground ? "Backgrounds" : "Widgets";
    const std::vector<Entry> others = mDocument.all(section);
    while (std::ranges::any_of(others, [&](Entry entry) {
        const PropertyList other = mDocument.valuesOf(entry);
        return other.keyExists("ID") && other.getInt("ID") == id;
    }))
        ++id;
    values.setValueForKey("ID", id);
    values.setValueForKey("Location", mName);
    mChosen = {mDocument.add(section, isBackground ? "Background" : "Widget", values)};
    mChooses = true;
    mChoosesBackgrounds = isBackground;
    _showMode();
    _rebuild();
}

void Screen_LocationMapEditor::_save() {
    const std::string path = EditorFiles::changedLocation(mName);
    const bool isSaved = EditorFiles::write(path, mDocument.write());
    NotificationSingleton::getInstancePtr()->post(
        TextManager::getString(isSaved ? "EDITOR_MAP_SAVED" : "EDITOR_NOT_SAVED"), ShortNotice::kShort);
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
    const std::size_t index = std::size_t(Property(path.substr(path.find_first_of("0123456789"))).asInt());
    if (index < mWaters.size())
        mDocument.setPoints(mWaters[index].entry, text);
    _rebuild();
}

void Screen_LocationMapEditor::_openPath(const Water& water) {
    const std::string name = "waterpath" + std::to_string(&water - mWaters.data());
    PropertyList properties = {{"ObjectName", name},
                               {"CamPos", getCameraCentre()},
                               {"CamSize", getCameraSize()},
                               {"PathMode", 1},
                               {"DrawObject", 0},
                               {"PathIsCurve", int(water.brook->isSmooth())}};
    for (int i = 0; const Vector2 point : water.points)
        properties.setValueForKey(numbered("PathPoint", i++), point);
    ScreenSettings::goPopup(kScreenLocationMapEditorObjectEditor, properties);
}

void Screen_LocationMapEditor::addWaterPath() {
    constexpr Vector2 kCurve[] = {{-100, 20}, {-50, 0}, {50, 0}, {100, 20}};   // about the middle of the view
    const Vector2 middle = getCameraCentre() / findFrame("")->scale;
    const Entry entry = mDocument.add("WaterPaths", "WaterPath", {});
    std::string points;
    for (const Vector2 point : kCurve)
        points += (points.empty() ? "" : ",") + LevelWriter::vector2ToString(middle + point);
    mDocument.setPoints(entry, points);
    _rebuild();
    _openPath(mWaters.back());
}

// Fingers

Vector2 Screen_LocationMapEditor::_shift(const Picture& picture) const {
    const float start = screenMetrics().size.x / 2 / kUnit;   // where all lies in its place
    return {(1 - picture.parallax) * (getCameraCentre().x - start), 0};
}

const Screen_LocationMapEditor::Picture* Screen_LocationMapEditor::_pick(Vector2 place) const {
    for (auto picture = mPictures.rbegin(); picture != mPictures.rend(); ++picture)
        if (picture->isBackground == mChoosesBackgrounds && picture->box.contains(place - _shift(*picture)))
            return &*picture;
    return nullptr;
}

const Screen_LocationMapEditor::Water* Screen_LocationMapEditor::_pickWater(Vector2 place) const {
    for (auto water = mWaters.rbegin(); water != mWaters.rend(); ++water)
        if (water->brook->isOnWater(Vector2(place.x, -place.y) * kUnit))
            return &*water;
    return nullptr;
}

void Screen_LocationMapEditor::tapped(Vector2 place) {
    if (!mChooses)
        return;
    if (const Water* water = mChoosesBackgrounds ? nullptr : _pickWater(place))
        return _openPath(*water);
    if (const Picture* picture = _pick(place); picture && !mChosen.erase(picture->entry))
        mChosen.insert(picture->entry);
    enable(kHide, !mChosen.empty());
}

bool Screen_LocationMapEditor::fingerMoved(Vector2 now, Vector2 before) {
    if (mChosen.empty())
        return false;
    const Vector2 way = now - before;
    for (Picture& picture : mPictures)
        if (mChosen.contains(picture.entry)) {
            picture.box = AABB(picture.box.min + way, picture.box.max + way);
            const Vector2 place =
                picture.isBackground ? Vector2(picture.box.min.x, picture.box.max.y) : picture.box.centre();
            const Vector2 stored = Vector2(place.x, -place.y) * kUnit / pixelsOfPlace();
            mDocument.set(picture.entry, "Position",
                          LevelWriter::toFixedString(6, stored.x) + " " +
                              LevelWriter::toFixedString(6, stored.y));
        }
    return true;
}

void Screen_LocationMapEditor::_showMode() {
    if (!mChooses) {
        mChosen.clear();
        mChoosesBackgrounds = false;
    }
    const std::pair<int, bool> kShown[] = {
        {kChooseMark, mChooses}, {kBackgrounds, mChooses}, {kBackgroundsMark, mChoosesBackgrounds}};
    for (const auto& [id, isShown] : kShown)
        if (Widget* widget = mWidgets.getWidget(id))
            widget->setVisible(isShown);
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
        mChosen.clear();
        return _showMode();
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

// Picture

void Screen_LocationMapEditor::drawWorld() {
    mBatch.start(BatchMode::InOrder);
    mBatch.drawQuad({.centre = getCameraCentre(), .size = getCameraSize(), .color = Inks::kDark});
    bool isWaterDue = true;
    const auto drawWaters = [&] {
        _drawWaters();
        isWaterDue = false;
    };
    for (const Picture& picture : mPictures) {
        if (isWaterDue && picture.layer >= kWaterLayer)
            drawWaters();
        const Vector2 size = picture.box.size();
        mBatch.drawQuad(picture.texture, {.centre = picture.box.centre() + _shift(picture),
                                          .size = {picture.isFlipped ? -size.x : size.x, -size.y}});
    }
    if (isWaterDue)
        drawWaters();
    _drawLevels();
    for (const Picture& picture : mPictures)
        if (mChosen.contains(picture.entry)) {
            const Vector2 low = picture.box.min + _shift(picture), high = picture.box.max + _shift(picture);
            const Vector2 corners[] = {low, {high.x, low.y}, high, {low.x, high.y}};
            for (std::size_t i = 0; i < 4; ++i)
                drawCasedLine(corners[i], corners[(i + 1) % 4], kChosen);
        }
    mBatch.flush();
}

// As the game does, in pixels.
void Screen_LocationMapEditor::_drawWaters() {
    const Vector2 toPixels(kUnit, -kUnit);
    mBatch.flush();
    useWorldProjection(getCameraCentre() * toPixels, getCameraSize() * toPixels);
    mBatch.start();
    for (const Water& water : mWaters)
        water.brook->draw(mBatch);
    mBatch.flush();
    useWorldProjection(getCameraCentre(), getCameraSize());
    mBatch.start(BatchMode::InOrder);
}

void Screen_LocationMapEditor::_drawLevels() {
    constexpr float kRadius = 0.4f;
    for (const LevelPlacementRecord& level : GameSettings::getLevelsOfLocation(mName)) {
        const Vector2 place = toMap(level.placedPosition * screenMetrics().size);
        mBatch.drawCircle(place, kRadius, Inks::kBark);
        mBatch.drawCircle(place, kRadius * 0.85f, Inks::kCream);
    }
}

}
