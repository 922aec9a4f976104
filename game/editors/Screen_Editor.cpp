/*
 * Edits the things of a level on a picture of its soil. mDocument holds the data, and mView holds
 * the world built from it; a tool changes the document and then calls _changed, which builds the
 * world again. Dragging is the exception: it moves the built objects along with the document, and
 * the rebuild waits until the fingers are lifted. mWork keeps the text of the last saved state,
 * which must be renewed after each load and save. Screens above this one reach the document
 * through addThing, findFrame and setPath.
 */
#include "game/editors/Screen_Editor.h"

#include "engine/core/Message.h"
#include "engine/core/StringHelper.h"
#include "engine/core/Trigonometry.h"
#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/ui/Inks.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelInfo.h"
#include "game/editors/EditorFiles.h"
#include "game/editors/LevelWriter.h"
#include "game/editors/Screen_EditorObjectEditor.h"
#include "game/editors/ThingPictures.h"
#include "game/flow/Navigation.h"
#include "game/ground/Ground.h"
#include "game/objects/ObjectDefinition.h"
#include "game/objects/PropertyReading.h"
#include "game/world/LevelObjects.h"
#include "game/world/loading/LevelStart.h"

#include <cmath>
#include <filesystem>

namespace Fluvo {

using namespace Tessaro;

namespace {

// kChallengeName and kStatus are labels that say() writes to. ToolPanel::kUp and kDown are handled
// in the same switch as these ids, so a new id must differ from them too.
enum Button {
    kExit = 1,
    kTestPlay = 2,
    kAdd = 10,
    kRemove = 11,
    kToFront = 12,
    kToBack = 13,
    kSave = 14,
    kReload = 15,
    kConnect = 20,
    kDuplicate = 21,
    kSnap = 22,
    kHide = 23,
    kGroup = 24,
    kView = 25,
    kAll = 30,
    kFillPath = 31,
    kPoints = 32,
    kChallenge = 100,
    kChallengeName = 101,
    kStatus = 1000
};

constexpr Vector2 kUsualView = {64, 96};
// Positions and angles snap to multiples of these steps.
constexpr float kPlaceStep = 0.5f;   // in cells of the soil
constexpr float kAngleStep = 5;      // degrees
constexpr Color kGreen = {0, 255, 0, 255}, kRed = {255, 0, 0, 255};
// Frames of chosen things that belong to a group take their colour from here, by the group's
// number modulo 4.
constexpr Color kGroups[] = {
    {0, 255, 255, 255}, {255, 0, 255, 255}, {188, 69, 238, 255}, {225, 155, 64, 255}};

// Draws the parts of an object that the soil hides in the game.
void drawFaintly(InteractiveObject& object, SpriteBatch& batch) {
    constexpr float kStrength = 0.5f;
    const auto forEachSprite = [&](auto&& change) {
        for (int i = 0; i < object.sprites().count(ObjectSprites::Background); ++i)
            change(*object.sprites().get(ObjectSprites::Background, i));
    };
    // The sprites belong to the objects of the world, which are drawn again in the next frame. So
    // their colours are put aside here and restored at the end; otherwise they would fade further
    // with each frame.
    std::vector<Color> colors;
    forEachSprite([&](Sprite& sprite) {
        colors.push_back(sprite.getColor());
        sprite.setColor(faded(colors.back(), kStrength));
    });
    object.drawWind(batch);
    for (int layer = 0; layer < ObjectSprites::kLayers; ++layer)
        object.draw(batch, layer);
    // Relies on the sprites coming in the same order as above, since the colours are matched by
    // position alone.
    forEachSprite([&, next = colors.begin()](Sprite& sprite) mutable { sprite.setColor(*next++); });
}

// With a step of 5, 7 becomes 5 and 8 becomes 10.
float rounded(float value, float step) { return std::round(value / step) * step; }

// Turns a vector by an angle in radians, from the x axis towards the y axis: (1, 0) turned by 90
// degrees gives (0, 1).
Vector2 turned(Vector2 way, float angle) {
    const float c = std::cos(angle), s = std::sin(angle);
    return {way.x * c - way.y * s, way.x * s + way.y * c};
}

}

Screen_Editor::Screen_Editor() : CanvasScreen(kScreenEditor) {}

Screen_Editor* Screen_Editor::find() {
    return dynamic_cast<Screen_Editor*>(ScreenManager::getScreenWithName(kScreenEditor));
}

// Opening and closing

void Screen_Editor::loadPropertyList(const PropertyList& p) {
    // The folder entries are copied one by one because _leave hands them to the level browser,
    // long after p is gone.
    mFolders.setValueForKey("FolderSize", p.getInt("FolderSize"));
    for (int i = 0; i < p.getInt("FolderSize"); ++i)
        mFolders.setValueForKey(numbered("Folder", i), p.getString(numbered("Folder", i)));
    const Vector2 screen = mWidgets.getScreenSize();
    // The height of the wanted view is kept and the width follows from the shape of the screen.
    // The usual height of 96 gives a width of 64 on a screen of 640 x 960.
    showWidth(p.getVector2("CameraSize", kUsualView).y * screen.x / screen.y);
    mSoil = p.getString("Level", LevelDraft::kEmptyGround);
    const std::string things = p.getString("MetaFile");
    // A path of one character counts as missing, like an empty one. Then the things are looked up
    // by the soil, so mSoil must be set first.
    _open(things.size() > 1 ? things : EditorFiles::thingsOf(mSoil));
}

void Screen_Editor::enter() {
    if (loadLayout("/Fluvo/Data/SN_Editor.xml"))
        mPanel.layoutLoaded();
    // Fits mChallenge, which is empty at the start.
    say(kChallengeName, "Normal");
    _choiceChanged();
}

void Screen_Editor::back() {
    dropWork([this] { _leave(); });
}

// Runs the given step through mWork, which gets the present text here and got the saved text in
// _open or _save. Both must come from _written, or unchanged work would look changed.
void Screen_Editor::dropWork(std::function<void()> then) {
    mWork.drop(_written(), "EDITOR_LEAVE", std::move(then));
}

// The groups are stored in a file of their own, but they are part of this text, so that a change
// of groups alone makes it differ too.
std::string Screen_Editor::_written() const {
    return LevelWriter::toElement(mDocument.toFile()).write() + mDocument.writeGroups().write();
}

void Screen_Editor::_leave() {
    // A second call while the screen is already closing must not start the way to the level
    // browser again.
    if (std::exchange(mClosing, true))
        return;
    mFolders.setValueForKey("EditMode", true);
    ScreenSettings::goLevelSelect(mFolders);
}

void Screen_Editor::accelerometer(float x, float, float) {
    // The tilt to the side steers the fluid, while the downward part stays at -1, however the
    // device is held.
    if (mView.isOpen())
        mView.world().fluid().setGravityDirection({x, -1});
}

// Files

void Screen_Editor::_open(const std::string& things) {
    LevelStart start;
    start.soil = mSoil;
    start.things = things;
    start.isInEditor = true;
    start.hasPresentation = false;
    // Soil without a row in the database can be edited too; location, type and character then keep
    // the defaults of LevelStart.
    if (const auto row = EditorFiles::findRow(mSoil)) {
        start.location = row->location;
        start.type = row->levelType;
        start.character = row->character;
    }
    // This replaces the whole document, including its groups and its view. The groups are
    // therefore read afterwards, and a missing or unreadable groups file leaves the document as
    // the level file gave it.
    mDocument = mView.open(start, LevelFile::read(things, start));
    FileManager& files = *FileManager::getInstancePtr();
    if (const std::string groups = EditorFiles::groupsOf(things); files.fileExists(groups))
        if (const auto data = XmlElement::read(files.readFile(groups).bytes, "LevelData"))
            mDocument.readGroups(*data);
    // From here on the picture as it is now and the document as loaded count as the known state:
    // _followGround compares with the first, mWork with the second.
    mGround = files.readFile(mSoil).bytes;
    mWork.save(_written());
}

void Screen_Editor::_reload() {
    const LevelDocument::View view = mDocument.view;   // kept, since a button shows the chosen view
    _open(EditorFiles::thingsOf(mSoil));
    // The document that _open has just made has its own view, so the old one is put back before
    // _changed builds the level with it.
    mDocument.view = view;
    _changed();
}

bool Screen_Editor::_write(const std::string& path) {
    const bool isWritten = EditorFiles::write(path, LevelWriter::toElement(mDocument.toFile()));
    if (!isWritten)
        say(kStatus, TextManager::getString("EDITOR_NOT_SAVED"));
    return isWritten;
}

void Screen_Editor::_save() {
    // Both paths derive from the soil, and the groups file is found through the path of the level
    // file, as in _open.
    const std::string path = EditorFiles::changedLevel(mSoil), groups = EditorFiles::groupsOf(path);
    if (!_write(path))
        return;
    std::error_code error;
    // A groups file from an earlier save must go when no groups are left, or the next _open would
    // bring them back. With the error code, a file that doesn't exist causes no exception.
    if (!mDocument.hasGroups())
        std::filesystem::remove(groups, error);
    else if (!EditorFiles::write(groups, mDocument.writeGroups()))
        return say(kStatus, TextManager::getString("EDITOR_NOT_SAVED"));
    // Reached after both files are written. If one fails, the old text stays in mWork and the
    // changes still count as unsaved.
    mWork.save(_written());
    say(kStatus, TextManager::getString("EDITOR_SAVED"));
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kLevelSaved, {{"metafile", path}});
}

// Test play

LevelChoice Screen_Editor::_choice(const std::string& things) const {
    const auto row = EditorFiles::findRow(mSoil);
    LevelDraft draft{.soil = mSoil,
                     .things = things,
                     .type = mDocument.isDuckRush ? kDuckRush : kNormalLevel,
                     .character = mView.world().getStart().character};
    LevelChoice choice{.id = row ? row->id : "", .from = LevelOrigin::Editor};
    // A duck rush comes first, then the expert view, then the challenge: in a duck rush neither
    // the view nor mChallenge has an effect, and in the expert view mChallenge has none.
    const bool isRush = draft.type == kDuckRush, isExpert = mDocument.view == LevelDocument::Expert;
    if (!isRush && isExpert)
        choice.version = LevelVersion::Expert;
    if (!isRush && !isExpert && !mChallenge.empty()) {
        // A challenge replaces the id of the level, which was taken from the database row above.
        draft.type = kChallengeLevel;
        choice.id = mChallenge;
    }
    // The draft is copied, so this must come after the last change to its type.
    choice.draft = draft;
    return choice;
}

void Screen_Editor::_testPlay() {
    // The try goes into a file of its own and mWork isn't told, so the saved level stays untouched
    // and the changes still count as unsaved.
    const std::string things = EditorFiles::triedLevel();
    if (!_write(things))
        return;
    const LevelChoice level = _choice(things);
    mDocument.clearChoice();
    _choiceChanged();
    ScreenSettings::goGameScreenWithFade(level, {.hasPresentation = true});
}

// Goes round through the challenges and back to the level itself: with the ids a and b the order
// is none, a, b, none. A challenge that the document no longer has leads back to none, and so does
// an empty list.
void Screen_Editor::_nextChallenge() {
    const std::vector<std::string> ids = mDocument.challenges();
    const auto now = std::ranges::find(ids, mChallenge);
    const auto next = mChallenge.empty() ? ids.begin() : now == ids.end() ? now : now + 1;
    mChallenge = next == ids.end() ? "" : *next;
    say(kChallengeName, mChallenge.empty() ? "Normal" : "c:" + mChallenge);
}

// Frames

void Screen_Editor::update(bool isTop, float dt) {
    if (isTop) {
        WidgetScreen::update(isTop, dt);
        mPanel.update(dt);
        _followGround(dt);
    } else if (const auto* above = dynamic_cast<Screen_EditorObjectEditor*>(
                   ScreenManager::getScreenWithName(kScreenEditorObjectEditor));
               above && above->isOnPath()) {
        look(above->getCameraCentre(), above->getCameraSize());
    }
    // Runs even when another screen covers this one, except during a game.
    if (_isSeen())
        mView.world().postUpdate(dt);
}

// Rebuilds the level if another program has changed the picture of its soil.
void Screen_Editor::_followGround(float dt) {
    constexpr float kSecondsBetweenLooks = 1;
    mSecondsToGround -= dt;
    // No look while things are held, since a rebuild would replace the objects under the fingers.
    // The countdown stays below zero meanwhile, so the look follows in the first frame after the
    // fingers are lifted.
    if (mSecondsToGround > 0 || !mGrips.empty())
        return;
    mSecondsToGround = kSecondsBetweenLooks;
    std::string now = FileManager::getInstancePtr()->readFile(mSoil).bytes;
    // The whole content is compared, so saving the same picture again causes no rebuild.
    if (now == mGround)
        return;
    mGround = std::move(now);
    _changed();
}

// To be called after a change to the things. It clears mIsStale because the world matches the
// document again, and updates the buttons last, since a tool may have changed the choice as well.
void Screen_Editor::_changed() {
    mIsStale = false;
    mView.build(mDocument);
    _choiceChanged();
}

void Screen_Editor::_choiceChanged() {
    const std::vector<int> chosen = mDocument.chosen();
    const auto count = chosen.size();
    const bool hidesAny = std::ranges::any_of(mDocument.things(), &LevelDocument::Thing::isHidden);
    // kHide works without a choice if a thing is hidden, because the tool can then show the hidden
    // things again. kPoints needs exactly one thing, and one that isn't of the game.
    const std::pair<int, bool> kEnabled[] = {{kRemove, count > 0},
                                             {kToFront, count == 1},
                                             {kToBack, count == 1},
                                             {kHide, count > 0 || hidesAny},
                                             {kConnect, mDocument.canConnect()},
                                             {kDuplicate, count > 0},
                                             {kGroup, count > 1},
                                             {kFillPath, mDocument.canFillPath()},
                                             {kPoints, count == 1 && !mDocument.thing(chosen[0]).isOfGame}};
    for (const auto& [button, isOn] : kEnabled)
        enable(button, isOn);
    // The number in brackets has two meanings: without a choice it counts the things of the level,
    // otherwise the chosen ones, after the name of the first.
    say(kStatus, count == 0 ? TextManager::getString("EDITOR_NO_SELECTION") + " [" +
                                  std::to_string(mDocument.things().size()) + "]"
                            : mDocument.thing(chosen[0]).name + " [" + std::to_string(count) + "]");
}

// Fingers

void Screen_Editor::_grip() {
    // Records where the chosen things are at the start of a gesture; _place works from these
    // records. Things of the game are left out, so they can be chosen but not moved. mGripCentre
    // is the mean of the positions: (0, 0) and (4, 2) give (2, 1).
    mGrips.clear();
    mGripCentre = {};
    mTurn = 0;
    for (const int index : mDocument.chosen())
        if (const auto& thing = mDocument.thing(index); !thing.isOfGame) {
            mGrips[index] = {thing.position, thing.angle};
            mGripCentre += thing.position;
        }
    if (!mGrips.empty())
        mGripCentre = mGripCentre / float(mGrips.size());
}

// Puts the held things around a new centre, turned by an angle in radians. It starts from the
// grips and not from the last frame, so rounding and snapping errors don't pile up during a long
// gesture.
void Screen_Editor::_place(Vector2 centre, float turn) {
    const float degrees = turn / kDegree;
    for (const auto& [index, grip] : mGrips) {
        LevelDocument::Thing& thing = mDocument.thing(index);
        thing.position = centre + turned(grip.position - mGripCentre, turn);
        thing.angle = grip.angle + degrees;
        // Moves the built object along, which spares a rebuild in each frame; mIsStale makes
        // fingersLifted catch up on it.
        mView.follow(mDocument, index);
    }
    mIsStale = true;
}

void Screen_Editor::fingerDown(Vector2 place) {
    _grip();
    // Keeps the distance between finger and centre, so that the things don't jump to the finger
    // when it starts to move.
    mGripOffset = mGripCentre - place;
}

bool Screen_Editor::fingerMoved(Vector2 now, Vector2 before) {
    // Things may have been chosen since the last grip, or the grips cleared, so grip again from
    // where the finger was before this move. If that finds nothing movable, the gesture isn't used
    // here.
    if (mGrips.empty())
        fingerDown(before);
    if (mGrips.empty())
        return false;
    Vector2 centre = now + mGripOffset;
    if (mSnaps) {
        const float step = mView.cellSize() * kPlaceStep;
        // Just the centre snaps, so several things keep their distances to each other. With cells
        // of size 2 the step is 1, and a centre at x = 3.4 goes to 3.
        centre = {rounded(centre.x, step), rounded(centre.y, step)};
    }
    _place(centre, 0);
    return true;
}

bool Screen_Editor::fingersMoved(const Pair& fingers) {
    if (mGrips.empty())
        return false;
    // The sum stays unrounded; otherwise turns of less than half a step per frame would be lost
    // when snapping.
    mTurn += fingers.turn;
    float turn = mTurn;
    if (mSnaps) {   // one thing snaps to a multiple of kAngleStep; several things turn by a multiple
        const float start = mGrips.size() == 1 ? mGrips.begin()->second.angle : 0;
        // One thing at 12 degrees turned by 4 ends at 15, so turn becomes 3 degrees. For several
        // things start is 0, and the same 4 degrees become 5 for the whole set.
        turn = (rounded(start + mTurn / kDegree, kAngleStep) - start) * kDegree;
    }
    _place(mGripCentre, turn);
    return true;
}

void Screen_Editor::fingersLifted() {
    mGrips.clear();
    // A gesture that moved nothing, such as a tap, causes no rebuild.
    if (mIsStale)
        _changed();
}

void Screen_Editor::tapped(Vector2 place) {
    const int index = mView.pick(mDocument, place);
    // A tap beside the things clears the choice.
    if (index < 0)
        mDocument.clearChoice();
    else
        mDocument.choose(index, true);
    _choiceChanged();
}

void Screen_Editor::buttonPressed(int id) {
    // For tools that change things, which need a rebuild. Buttons that touch just the choice or
    // the groups call _choiceChanged instead.
    const auto change = [&](auto&& tool) {
        tool();
        _changed();
    };
    switch (id) {
    case kExit:
        return back();
    case kTestPlay:
        return _testPlay();
    case ToolPanel::kUp:
        return mPanel.slide(1);
    case ToolPanel::kDown:
        return mPanel.slide(-1);
    case kAdd:
        return ScreenSettings::goPopup(kScreenEditorObjectSelect);
    case kRemove:
        return change([&] { mDocument.remove(); });
    case kToFront:
    case kToBack:
        return change([&] { mDocument.bringTo(id == kToFront); });
    case kSave:
        return _save();
    case kReload:
        return mWork.drop(_written(), "EDITOR_RELOAD", [this] { _reload(); });
    case kConnect:
        return change([&] { mDocument.connect(); });
    case kDuplicate:
        return change([&] { mDocument.duplicate(); });
    case kSnap:
        mSnaps = !mSnaps;
        return setPicture(kSnap, mSnaps ? "/Fluvo/Textures/editor_snap_on.webp"
                                        : "/Fluvo/Textures/editor_snap_off.webp");
    case kHide:
        return change([&] { mDocument.hideOrShowAll(); });
    case kGroup:
        mDocument.group();
        return _choiceChanged();
    case kView: {
        // The pictures are indexed by the view, so their order must match LevelDocument::View, and
        // the 3 below must match their number.
        static const char* const kPictures[] = {"/Fluvo/Textures/editor_ducksboth.png",
                                                "/Fluvo/Textures/editor_ducksnormal.png",
                                                "/Fluvo/Textures/editor_ducksplatinum.png"};
        mDocument.view = LevelDocument::View((mDocument.view + 1) % 3);
        setPicture(kView, kPictures[mDocument.view]);
        mDocument.clearChoice();
        return _changed();
    }
    case kAll:
        mDocument.chooseAll();
        return _choiceChanged();
    case kFillPath:
        return _fillPath();
    case kPoints:
        return _openPointEditor();
    case kChallenge:
        return _nextChallenge();
    default:
        return;
    }
}

std::optional<Vector2> Screen_Editor::reveal(const std::string& name) {
    // Relies on boxOf giving an invalid box for the negative index of an unknown name; the caller
    // then gets nothing.
    const AABB box = mView.boxOf(mDocument.find(name));
    return box.valid ? std::optional(toPixel(box.centre())) : std::nullopt;
}

// For screens above this one

void Screen_Editor::addThing(const std::string& definition) {
    // The thing appears in the middle of the view. _openPointEditor below works on the single
    // chosen thing, so it relies on add having chosen the new one.
    const int added = mDocument.add(definition, getCameraCentre());
    _changed();
    if (mDocument.kindOf(mDocument.thing(added)) == "pipe")
        _openPointEditor();   // a pipe is invisible before it has a path
}

std::optional<PathOwner::Frame> Screen_Editor::findFrame(const std::string& name) const {
    const int index = mDocument.find(name);
    if (index < 0)
        return {};
    const LevelDocument::Thing& thing = mDocument.thing(index);
    const ObjectDefinition definition = readObjectDefinition(thing.definition);
    const float cell = mView.cellSize();
    // Paths are stored in cells relative to the thing, and the scale turns them into units of the
    // world. A definition without shapes gives an empty ghost.
    return Frame{.position = thing.position,
                 .scale = {cell, cell},
                 .angle = thing.angle,
                 .ghost = definition.shapes.empty() ? Polygon() : definition.shapes[0]};
}

void Screen_Editor::setPath(const std::string& name, std::vector<Vector2> path, Vector2 position) {
    const int index = mDocument.find(name);
    // The thing may have been removed or renamed by now; then the path is dropped.
    if (index < 0)
        return;
    mDocument.setPath(index, std::move(path));
    // Path and position belong together, since the points are relative to the position. So both
    // are set before the one rebuild.
    mDocument.thing(index).position = position;
    _changed();
}

void Screen_Editor::_openPointEditor() {
    const std::vector<int> one = mDocument.chosen();
    if (one.size() != 1)
        return;
    const LevelDocument::Thing& thing = mDocument.thing(one[0]);
    const bool isPipe = mDocument.kindOf(thing) == "pipe";
    const std::vector<Vector2> path = mDocument.pathOf(thing);
    // A thing without any path opens as a definition, in which its shapes are edited. Pipes,
    // things marked with opensAsPath and things that already have points go on to path mode below.
    if (!isPipe && !thing.opensAsPath && path.empty())
        return ScreenSettings::goPopup(kScreenEditorObjectEditor, {{"Object", thing.definition}});
    // ObjectName is how the point editor finds the thing again when it hands the path back, and
    // the camera makes it open on the same part of the level.
    PropertyList properties = {{"ObjectName", thing.name},
                               {"CamPos", getCameraCentre()},
                               {"CamSize", getCameraSize()},
                               {"PathMode", 1},
                               {"DrawObject", 0}};
    if (isPipe && StringHelper::toLowerCase(mDocument.get(thing, "PipeType")) == "smooth")
        properties.setValueForKey("PathIsCurve", 1);
    for (int i = 0; const Vector2 point : path)
        properties.setValueForKey(numbered("PathPoint", i++), point);
    // The position of a pipe moves to the middle of its points. Other things keep theirs, show
    // their shape at each point, and have paths that don't turn with them.
    if (isPipe)
        properties.setValueForKey("RecalculateCenter", 1);
    for (const char* flag : {"DrawObjectGhostsAtPoints", "PositionOnlyPath"})
        if (!isPipe)
            properties.setValueForKey(flag, 1);
    ScreenSettings::goPopup(kScreenEditorObjectEditor, properties);
}

void Screen_Editor::_fillPath() {
    constexpr float kOverlap = 0.1f;
    // Loaded just to measure how wide a piece is in the level. If it can't be loaded, the path
    // stays as it is.
    InteractiveObject piece({}, Vector2(1, 1) * mView.cellSize());
    if (piece.loadFromFile(mDocument.pathPiece(), {}) != kLoaded)
        return;
    // Pieces are set a little closer than their width, so that no gaps show: a piece 2 wide gets a
    // spacing of 1.9.
    mDocument.fillPath(piece.shapes().bounds().size().x - kOverlap);
    _changed();
}

// Drawing

bool Screen_Editor::_isSeen() const {
    // While a game is open, the world here is neither drawn nor moved on.
    return mView.isOpen() && !ScreenManager::getScreenWithName(kScreenGame);
}

void Screen_Editor::draw(int pass) {
    if (_isSeen())
        CanvasScreen::draw(pass);
}

void Screen_Editor::drawWorld() {
    mBatch.start(BatchMode::InOrder);
    mBatch.drawQuad({.centre = getCameraCentre(), .size = getCameraSize(), .color = Inks::kDark});
    // The background must be out before the world draws with the same batch, or it could end up
    // above the world.
    mBatch.flush();
    mView.world().setCamera(getCameraCentre(), getCameraSize());
    mView.world().draw(mBatch);
    mBatch.start(BatchMode::InOrder);
    for (const auto& object : mView.world().objects().all())
        drawFaintly(*object, mBatch);
    // Objects without shapes could be invisible, so their picture is drawn in their box. The
    // negative height turns the picture upright, as y points up in the world.
    for (int i = 0; i < int(mDocument.things().size()); ++i)
        if (const InteractiveObject* object = mView.objectOf(i); object && !object->shapes().bounds().valid)
            if (const AABB box = mView.boxOf(i); box.valid)
                mBatch.drawQuad(ThingPicture::of(object->getDefinitionFile()).texture,
                                {.centre = box.centre(), .size = box.size() * Vector2(1, -1)});
    for (const int index : mDocument.chosen())
        _drawChoice(index);
    mBatch.flush();
}

void Screen_Editor::_drawChoice(int index) {
    const InteractiveObject* object = mView.objectOf(index);
    if (!object)
        return;
    _drawConnections(index);
    const LevelDocument::Thing& thing = mDocument.thing(index);
    const AABB box = mView.boxOf(index);
    // The first group decides if a thing is in several: group 5 gives the colour at index 1.
    const Color color = thing.groups.empty() ? kGreen : kGroups[*thing.groups.begin() % 4];
    const Vector2 corners[] = {box.min, {box.max.x, box.min.y}, box.max, {box.min.x, box.max.y}};
    for (std::size_t i = 0; i < 4; ++i)
        drawCasedLine(corners[i], corners[(i + 1) % 4], color);
    if (mDocument.chosen().size() != 1)
        return;
    const bool isPipe = object->getType() == ObjectType::Pipe;
    const auto place = [&](Vector2 point) {
        // The points of a pipe turn with it, while those of other things are just scaled and
        // shifted. This must fit the PositionOnlyPath flag in _openPointEditor, or the path would
        // look different there.
        return isPipe ? object->localToWorld(point) : thing.position + point * object->getWorldScale2D();
    };
    const std::vector<Vector2> path = mDocument.pathOf(thing);
    for (std::size_t i = 1; i < path.size(); ++i)
        drawCasedLine(place(path[i - 1]), place(path[i]), kGreen);
}

void Screen_Editor::_drawConnections(int index) {
    // False if the name leads to no valid box; such a connection is left out.
    const auto centreOf = [&](const std::string& name, Vector2& centre) {
        const AABB box = mView.boxOf(mDocument.find(name));
        centre = box.centre();
        return box.valid;
    };
    const LevelDocument::Thing& thing = mDocument.thing(index);
    const AABB own = mView.boxOf(index);
    const Vector2 from = own.centre();
    if (!own.valid)
        return;
    Vector2 to;
    for (const std::string& name : thing.switched)
        if (centreOf(name, to))
            drawCasedLine(from, to, kGreen);
    for (const LevelDocument::Connection& outlet : thing.outlets) {
        if (!centreOf(outlet.name, to))
            continue;
        constexpr float kHead = 4, kSpread = 25 * kDegree;
        // Points from the target back to this thing and is turned to both sides for the arrow
        // head. From (0, 0) to (10, 0) it is (-4, 0), and the strokes end near (6.4, 1.7) and
        // (6.4, -1.7).
        const Vector2 back = (from - to).normalized() * kHead;
        drawCasedLine(from, to, kRed);
        for (const float side : {-kSpread, kSpread})
            drawCasedLine(to, to + turned(back, side), kRed);
    }
}

}
