/*
 * Builds a scrolling page of previews for the things that can be placed, and hands the tapped one
 * to the editor below. On entering, the page either makes a list with the water path alone or asks
 * for the definition files by message, and both ways end in _show, which creates the previews and
 * lays them out once in world coordinates. Drawing, tapping and revealing then rely on the boxes
 * stored there. Scrolling moves the camera and not the things: the input only sets a speed, and
 * update applies it within the limit that _show has worked out.
 */
#include "game/editors/Screen_EditorObjectSelect.h"

#include "engine/core/Logger.h"
#include "engine/ui/Inks.h"
#include "game/data/Messages.h"
#include "game/editors/Screen_Editor.h"
#include "game/editors/Screen_LocationMapEditor.h"
#include "game/editors/ThingPictures.h"
#include "game/objects/InteractiveObject.h"
#include "game/objects/ObjectDefinition.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr float kGap = 4;   // between two things, and around all of them
constexpr float kTopBar = 12;

constexpr const char* kWaterPath = "water_path.hs";   // the only thing that can be added to maps

// Builds a rounded rectangle from two crossed quads and four circles. A box of 10 by 6 with radius
// 1 gives quads of 10 by 4 and 8 by 6, and circles 4 to the sides and 2 above and below the
// centre. The parts overlap, so a translucent colour would look denser there.
void drawPlate(SpriteBatch& batch, const AABB& box, float radius, Color color) {
    const Vector2 size = box.size(), inner = size - Vector2(2, 2) * radius;
    batch.drawQuad({.centre = box.centre(), .size = {size.x, inner.y}, .color = color});
    batch.drawQuad({.centre = box.centre(), .size = {inner.x, size.y}, .color = color});
    for (const Vector2 corner : {Vector2(-1, -1), Vector2(1, -1), Vector2(-1, 1), Vector2(1, 1)})
        batch.drawCircle(box.centre() + inner / 2 * corner, radius, color);
}

}

Screen_EditorObjectSelect::Screen_EditorObjectSelect(int screenId)
    : CanvasScreen(screenId), MessageReceiver(kGameMessages) {
    constexpr float kWidth = 80;
    showWidth(kWidth);
}

// Defined here because the previews own InteractiveObjects, which the header only declares;
// unique_ptr needs the full type to delete them.
Screen_EditorObjectSelect::~Screen_EditorObjectSelect() = default;

void Screen_EditorObjectSelect::enter() {
    loadLayout("/Fluvo/Data/SN_EditorObjectSelect.xml");
    // The list has the same form as the answer to kListFiles: a count, and the names under "0",
    // "1" and so on.
    if (getScreenId() == kScreenLocationMapEditorObjectSelect)
        return _show({{"count", 1}, {"0", kWaterPath}});
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kListFiles,
                                                  {{"extension", "hs"}, {"dir", "/Content/Fluvo/Objects"}});
}

// Receives the answer to the request in enter. Until then there are no previews and mLowest is 0,
// so the view stays where it is.
bool Screen_EditorObjectSelect::messageRx(Message& message) {
    if (message.id != Messages::kFilesListed)
        return false;
    _show(message.properties);
    return true;
}

Screen_EditorObjectSelect::Preview::Preview(const std::string& file)
    : definition(file), object(std::make_unique<InteractiveObject>(Vector2(), Vector2(1, 1))) {
    object->loadFromFile(definition, {});
    // A known picture also decides the size, centred on the origin like the object itself. The
    // sprites and shapes are then not measured.
    if (const ThingPicture known = ThingPicture::of(definition); known.texture) {
        picture = known.texture;
        box = AABB(known.size / -2, known.size / 2);
        return;
    }
    box = object->sprites().bounds();
    // Reads the shapes from the definition, since those of the object also contain the area of its wind.
    for (const Polygon& shape : readObjectDefinition(definition).shapes)
        for (const Vector2 corner : shape)
            box.expandToInclude(corner);
}

// Object and box must move together: the object draws itself at its own position, while taps,
// plates and pictures go by the box.
void Screen_EditorObjectSelect::Preview::move(Vector2 way) {
    object->setLocalPosition(object->getLocalPosition2D() + way);
    box = AABB(box.min + way, box.max + way);
}

void Screen_EditorObjectSelect::Preview::draw(SpriteBatch& batch) const {
    // The negative height mirrors the picture from top to bottom.
    if (picture)
        return batch.drawQuad(picture, {.centre = box.centre(), .size = {box.size().x, -box.size().y}});
    for (int layer = 0; layer < ObjectSprites::kLayers; ++layer)
        object->draw(batch, layer);
    for (int layer = 0; layer < ObjectSprites::kLayers; ++layer)
        object->drawLayer(batch, layer);
}

// Arranges the things in rows, from left to right.
void Screen_EditorObjectSelect::_show(const PropertyList& files) {
    mPreviews.clear();
    const Vector2 half = getCameraSize() / 2;
    const float left = -half.x + kGap, right = half.x - kGap;
    Vector2 corner(left, half.y - kGap - kTopBar);   // upper left corner of the next thing
    float height = 0;                                // of the row
    for (int i = 0; i < files.getInt("count"); ++i) {
        const std::string name = files.getString(std::to_string(i));
        // Keeps only what follows the last slash. Without a slash, rfind gives npos, and adding 1
        // wraps to 0, so the whole name stays.
        Preview preview("/Fluvo/Objects/" + name.substr(name.rfind('/') + 1));
        const bool isOfMaps = name == kWaterPath, isOnMap = getScreenId() != kScreenEditorObjectSelect;
        // The water path appears only on the page for maps, and everything else only on the page
        // for levels. A definition can also exclude itself through its defaults.
        if (isOfMaps != isOnMap ||
            readObjectDefinition(preview.definition).defaults.getInt("IgnoreInEditorObjectSelect") == 1)
            continue;
        const AABB box = preview.box;
        // Without a valid box there is nothing to place or tap, and its size would spoil the row.
        if (!box.valid) {
            Logger::printf("ODN", Logger::Error, "invalid AABB! %s\n", preview.definition.c_str());
            continue;
        }
        // Starts a new row when the thing would cross the right edge. The second condition keeps a
        // thing that is wider than the page in the row it has just begun, instead of leaving an
        // empty row above it.
        if (corner.x + box.size().x > right && corner.x > left) {
            corner = {left, corner.y - height - kGap};
            height = 0;
        }
        // Puts the upper left corner of the box on the cursor. A box from (-3, -2) to (3, 2) with
        // the cursor at (-36, 14) moves by (-33, 12) and then spans (-36, 10) to (-30, 14).
        preview.move(corner - Vector2(box.min.x, box.max.y));
        corner.x += box.size().x + kGap;
        height = std::max(height, box.size().y);
        mPreviews.push_back(std::move(preview));
    }
    // This is the camera centre at which the lower edge of the view lies one gap below the last
    // row. With half.y 30, a row starting at -50 and 10 high gives -34, so the view ends at -64.
    // The limit of 0 stops scrolling when everything fits, and keeps the range valid for
    // std::clamp.
    mLowest = std::min(corner.y - height - kGap + half.y, 0.0f);
}

void Screen_EditorObjectSelect::update(bool isTop, float dt) {
    // Applied per frame, regardless of dt. A speed of 1 carries the view about 20 units in total,
    // unless it reaches an end.
    constexpr float kGlide = 0.95f;   // fraction of the speed that is left after a frame
    CanvasScreen::update(isTop, dt);
    look({0, std::clamp(getCameraCentre().y + mSpeed, mLowest, 0.0f)}, getCameraSize());
    mSpeed *= kGlide;
}

std::optional<Vector2> Screen_EditorObjectSelect::reveal(const std::string& name) {
    for (const Preview& preview : mPreviews)
        if (preview.definition == "/Fluvo/Objects/" + name + ".hs") {
            const Vector2 place = preview.box.centre();
            // The view must move before toPixel is called, since the pixel depends on where the
            // camera is. Near the ends the clamp keeps the thing off the middle of the screen.
            look({0, std::clamp(place.y, mLowest, 0.0f)}, getCameraSize());
            return toPixel(place);
        }
    return {};
}

bool Screen_EditorObjectSelect::fingerMoved(Vector2 now, Vector2 before) {
    // The view moves against the finger, so the things follow it. The last speed remains after
    // lifting and lets the page glide on.
    mSpeed = before.y - now.y;
    return true;
}

void Screen_EditorObjectSelect::tapped(Vector2 place) {
    const auto picked =
        std::ranges::find_if(mPreviews, [&](const Preview& preview) { return preview.box.contains(place); });
    if (picked == mPreviews.end() || mClosing)
        return;
    // Copies the name, so that it doesn't depend on the previews once the page is closing. Later
    // taps are ignored through mClosing, so a double tap adds one thing.
    const std::string definition = picked->definition;
    close();
    if (getScreenId() != kScreenEditorObjectSelect) {
        if (Screen_LocationMapEditor* map = Screen_LocationMapEditor::find())
            map->addWaterPath();
    } else if (Screen_Editor* editor = Screen_Editor::find()) {
        editor->addThing(definition);
    }
}

void Screen_EditorObjectSelect::buttonPressed(int id) {
    if (id == 1)
        back();
}

void Screen_EditorObjectSelect::drawWorld() {
    constexpr Color kRim = {143, 119, 104, 255};
    constexpr float kMargin = 1;
    constexpr float kRadius = 18, kRimWidth = 2.5f;   // pixels
    const Vector2 half = getCameraSize() / 2;
    const AABB view(getCameraCentre() - half, getCameraCentre() + half);
    mBatch.start(BatchMode::InOrder);
    mBatch.drawQuad({.centre = view.centre(), .size = view.size(), .color = faded(Inks::kDark, 215 / 255.f)});
    for (const Preview& preview : mPreviews) {
        const AABB& box = preview.box;
        if (!box.intersects(view))
            continue;
        // Draws the larger plate first, then the smaller one over it, which leaves a rim of 2.5
        // pixels. The radius grows by the same amount, so the rim is equally wide around the
        // corners.
        for (const auto& [rim, color] : {std::pair{kRimWidth * pixel(), kRim}, {0.0f, Inks::kHollow}}) {
            const Vector2 margin(kMargin + rim, kMargin + rim);
            drawPlate(mBatch, AABB(box.min - margin, box.max + margin), kRadius * pixel() + rim, color);
        }
        preview.draw(mBatch);
    }
    mBatch.flush();
}

}
