/*
 * Edits points with the fingers, in one of two modes that loadPropertyList picks. In path mode the
 * points belong to a thing in the editor below, and leaving hands them back to it through
 * PathOwner without saving a file. Otherwise they are the shapes of an object definition, which
 * this screen loads, writes and guards against loss itself. mPoints is the working copy in both
 * modes; with several shapes it holds the one at mShape, and _keepShape must copy it back before
 * mShapes is read or another shape is shown.
 */
#include "game/editors/Screen_EditorObjectEditor.h"

#include "engine/core/Message.h"
#include "engine/core/Trigonometry.h"
#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/ui/Inks.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/Messages.h"
#include "game/editors/EditorFiles.h"
#include "game/editors/LevelWriter.h"
#include "game/objects/Band.h"
#include "game/objects/InteractiveObject.h"
#include "game/objects/ObjectDefinition.h"
#include "game/objects/PropertyReading.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

// The numbers count up from kBack to kSave, which is 11, and the widgets are looked up by them. A
// new button in the middle would shift the ones after it.
enum Button {
    kBack = 1,
    kAddShape,
    kRemoveShape,
    kNextShape,
    kAddPoint,
    kRemovePoints,
    kAllOrNone,
    kSnap,
    kScaleLock,
    kCurve,
    kSave,
    kStatus = 1000
};

constexpr float kUsualWidth = 12;
constexpr float kReach = 50;   // largest distance from a tap to a point, in pixels
constexpr Color kRed = {255, 0, 0, 255}, kGrey = {168, 143, 126, 255}, kSand = {216, 180, 142, 255},
                kYellow = {255, 255, 0, 255};

}

Screen_EditorObjectEditor::Screen_EditorObjectEditor(int screenId) : CanvasScreen(screenId) {
    showWidth(kUsualWidth);
}

// InteractiveObject is a complete type here, as deleting the object of mObject needs.
Screen_EditorObjectEditor::~Screen_EditorObjectEditor() = default;

void Screen_EditorObjectEditor::loadPropertyList(const PropertyList& p) {
    if (p.keyExists("CamSize"))
        look(p.getVector2("CamPos"), p.getVector2("CamSize"));
    mIsOnPath = p.getInt("PathMode") == 1;
    if (mIsOnPath)
        _openPath(p);
    else if (p.keyExists("Object"))
        _openDefinition(p.getString("Object"));
}

void Screen_EditorObjectEditor::enter() {
    loadLayout("/Fluvo/Data/SN_EditorObjectEditor.xml");
    // A path isn't saved from here and has no further shapes, so these buttons would have nothing
    // to work on.
    for (const int button : {kAddShape, kRemoveShape, kNextShape, kSave})
        if (Widget* widget = mWidgets.getWidget(button); widget && mIsOnPath)
            widget->setVisible(false);
    setPicture(kCurve, mPoints.isCurve ? "/Fluvo/Textures/editor_curve_on.webp"
                                       : "/Fluvo/Textures/editor_curve_off.webp");
    _updateButtons();
}

void Screen_EditorObjectEditor::back() {
    // Pressing back again while the screen closes must not hand over the path or ask a second
    // time.
    if (!mClosing)
        dropWork([this] { close(); });
}

void Screen_EditorObjectEditor::dropWork(std::function<void()> then) {
    // A changed definition would be lost with this screen, so mWork gets the present text to
    // compare with the saved one.
    if (!mIsOnPath)
        return mWork.drop(_written().write(), "EDITOR_LEAVE", std::move(then));
    _handPathBack();   // the editor below asks
    then();
}

// Paths

void Screen_EditorObjectEditor::_openPath(const PropertyList& p) {
    if (getScreenId() == kScreenEditorObjectEditor)   // on a map, one unit is 100 pixels
        mPoints.grid = {1, 1};
    mPoints.isCurve = p.getInt("PathIsCurve") == 1;
    mKeepsMiddle = p.getInt("RecalculateCenter") == 1;
    mThing = p.getString("ObjectName");
    // If the editor or the thing isn't found, the frame keeps its defaults and the points are
    // shown untransformed.
    const PathOwner* owner = _findOwner();
    if (const auto frame = owner ? owner->findFrame(mThing) : std::nullopt) {
        mPoints.frame.setLocalPosition(frame->position);
        mPoints.frame.setLocalScale(frame->scale);
        // With PositionOnlyPath the points don't turn with the thing, so the angle is left out of
        // the frame.
        if (p.getInt("PositionOnlyPath") != 1)
            mPoints.frame.setLocalAngle(frame->angle * kDegree);
        if (p.getInt("DrawObjectGhostsAtPoints") == 1)
            mGhost = frame->ghost;
    }
    // The points must be numbered from 0 without gaps, since reading ends at the first missing
    // number.
    for (int i = 0; p.keyExists(numbered("PathPoint", i)); ++i)
        mPoints.points.push_back(p.getVector2(numbered("PathPoint", i)));
    if (!mPoints.points.empty())
        return;
    // A new path starts with something to drag: four points for a curve, which make one full
    // piece, or two points around the thing itself for a straight pipe, or a single point on the
    // thing.
    if (mPoints.isCurve)
        mPoints.points = {{0, 0}, {3, 0}, {5, 3}, {5, 5}};
    else if (mKeepsMiddle)
        mPoints.points = {{-1.5f, 0}, {1.5f, 0}};
    else
        mPoints.points = {{0, 0}};
}

PathOwner* Screen_EditorObjectEditor::_findOwner() const {
    // This class serves two screens, and the id tells which editor lies below. The result is null
    // if that editor isn't open.
    const int below = getScreenId() == kScreenEditorObjectEditor ? kScreenEditor : kScreenLocationMapEditor;
    return dynamic_cast<PathOwner*>(ScreenManager::getScreenWithName(below));
}

// Returns the path to the editor below. The position of a pipe is always the middle of its points.
void Screen_EditorObjectEditor::_handPathBack() {
    PathOwner* owner = _findOwner();
    // The thing may be gone from the editor below; then there is nobody to take the path.
    if (!owner || !owner->findFrame(mThing))
        return;
    Vector2 middle;
    // The mean of the points. For (0, 0) and (4, 0) it is (2, 0); the points become (-2, 0) and
    // (2, 0) while the position moves by the same way, so the pipe stays where it was drawn.
    for (const Vector2 point : mPoints.points)
        middle += point / float(mPoints.points.size());
    // Other things keep their position: a middle of zero leads back to the origin of the frame.
    if (!mKeepsMiddle)
        middle = {};
    const Vector2 position = mPoints.frame.localToWorld(middle);
    std::vector<Vector2> points = mPoints.points;   // the player may go on editing
    for (Vector2& point : points)
        point -= middle;
    owner->setPath(mThing, std::move(points), position);
}

// Definitions

void Screen_EditorObjectEditor::_openDefinition(const std::string& path) {
    Logger::printf("ODWIN", Logger::Info, "ObjectEditor got object: %s\n", path.c_str());
    mPath = path;
    mObject = std::make_unique<InteractiveObject>(Vector2(), Vector2(1, 1));
    mObject->loadFromFile(path, {});
    mShapes = readObjectDefinition(path).shapes;
    // The full definition is kept so that write can carry over what isn't a shape. If the file
    // can't be read, an empty element takes its place, and write gives it its name and its shapes.
    if (const FileReadResult file = FileManager::getInstancePtr()->readFile(path))
        mDefinition = XmlElement::read(file.bytes, "InteractiveObject").value_or(XmlElement());
    const AABB& box = mObject->shapes().bounds();
    // Shows twice the larger side, but at least the usual width: a box of 10 x 4 gives 20, one of
    // 3 x 2 gives 12.
    if (box.valid)
        showWidth(std::max(kUsualWidth, 2 * std::max(box.size().x, box.size().y)));
    if (!mShapes.empty())
        _showShape(0);
    // Must come after the shapes are loaded and the first one is shown, so that an untouched
    // object gives this same text later.
    mWork.save(_written().write());
}

void Screen_EditorObjectEditor::_keepShape() {
    // A negative mShape means that no shape is shown, so there is no place to copy the points to.
    if (mShape >= 0)
        mShapes[std::size_t(mShape)] = mPoints.points;
}

void Screen_EditorObjectEditor::_showShape(int index) {
    mShape = index;
    mPoints.points = index < 0 ? Polygon() : mShapes[std::size_t(index)];
    // The chosen indices belong to the former points and could lie beyond the end of the new ones.
    mPoints.chosen.clear();
}

// Replaces only the shapes; everything else stays as it was in the file.
XmlElement Screen_EditorObjectEditor::write(XmlElement definition, const std::vector<Polygon>& shapes) {
    // Needed when the definition is empty because its file couldn't be read.
    definition.name = "InteractiveObject";
    XmlElement list{"Shapes"};
    for (const Polygon& shape : shapes) {
        XmlElement& element = list.add("Shape");
        // Both coordinates go into one attribute, with a space between them and six decimals each.
        for (const Vector2 point : shape)
            element.add("Point", {{"pos", LevelWriter::toFixedString(6, point.x) + " " +
                                              LevelWriter::toFixedString(6, point.y)}});
    }
    // The list takes the place of the old one, so the order of the other elements stays; without
    // an old one it becomes the first child.
    if (XmlElement* old = definition.findChild("Shapes"))
        *old = std::move(list);
    else
        definition.children.insert(definition.children.begin(), std::move(list));
    return definition;
}

// Copies the shown points back first, so it changes mShapes; without that the latest edits would
// be missing from the text.
XmlElement Screen_EditorObjectEditor::_written() {
    _keepShape();
    return write(mDefinition, mShapes);
}

void Screen_EditorObjectEditor::_save() {
    const XmlElement written = _written();
    const std::string path = EditorFiles::changedDefinition(mPath);
    if (!EditorFiles::write(path, written))
        return say(kStatus, TextManager::getString("EDITOR_NOT_SAVED"));
    // Only a successful write renews the saved text, so after a failure the work still counts as
    // unsaved.
    mWork.save(written.write());
    say(kStatus, TextManager::getString("EDITOR_SAVED"));
    BroadcastManager::getInstancePtr()->messageTx(
        kGameMessages, Messages::kShapeSaved,
        {{"src", path}, {"path", "Content" + mPath}, {"fileName", mPath.substr(mPath.rfind('/') + 1)}});
}

// Fingers

bool Screen_EditorObjectEditor::fingerMoved(Vector2 now, Vector2 before) {
    if (mPoints.chosen.empty())
        return false;
    // The first move of a drag records the points. Coming from a turn this records them afresh, so
    // the drag goes on from where the turn left them.
    if (mGesture != Gesture::Drag) {
        mGesture = Gesture::Drag;
        mPoints.grip();
        mWay = {};
    }
    // The way adds up from the grip, and move gets the whole of it and not the last step.
    mWay += now - before;
    mPoints.move(mWay);
    return true;
}

bool Screen_EditorObjectEditor::fingersMoved(const Pair& fingers) {
    constexpr float kScaleOfStretch = 0.1f;
    if (mPoints.chosen.empty())
        return false;
    if (mGesture != Gesture::Turn) {
        mGesture = Gesture::Turn;
        mPoints.grip();
        mTurn = 0;
        mScale = 1;
    }
    mTurn += fingers.turn;
    // Both values are kept up to date, though just one is used. Scaling starts from 1, and
    // stretches that add up to 10 make it 2.
    mScale += fingers.stretch * kScaleOfStretch;
    if (mScales)
        mPoints.scale(mScale);
    else
        mPoints.turn(mTurn);
    return true;
}

void Screen_EditorObjectEditor::tapped(Vector2 place) {
    // The reach is converted from pixels, so a point is equally easy to hit at any zoom.
    const int nearest = mPoints.findNearest(place, kReach * pixel());
    if (nearest < 0)
        return;
    mPoints.toggle(nearest);
    _updateButtons();
}

void Screen_EditorObjectEditor::_updateButtons() {
    enable(kAddPoint, mPoints.canAdd());
    enable(kRemovePoints, mPoints.canRemove());
    // The last shape can't be removed, and with a single shape there is no next one.
    enable(kRemoveShape, mShapes.size() > 1);
    enable(kNextShape, mShapes.size() > 1);
    // Shows the part after the last slash. Without a slash rfind gives npos, and adding 1 makes it
    // 0, so the whole path is shown.
    const std::string name = mIsOnPath ? mThing : mPath.substr(mPath.rfind('/') + 1);
    say(kStatus, name + ": " + std::to_string(mPoints.points.size()));
}

void Screen_EditorObjectEditor::buttonPressed(int id) {
    switch (id) {
    case kBack:
        return back();
    case kAddShape:
        // Saves the edits of the present shape before the new triangle takes over mPoints.
        _keepShape();
        mShapes.push_back({{0, 2}, {2, -2}, {-2, -2}});
        _showShape(int(mShapes.size()) - 1);
        break;
    case kRemoveShape:
        // No _keepShape here: after the removal mShape stands for a different shape, which would
        // be overwritten with the removed points.
        if (mShape >= 0)
            mShapes.erase(mShapes.begin() + mShape);
        _showShape(mShapes.empty() ? -1 : 0);
        break;
    case kNextShape:
        _keepShape();
        // Goes round: after index 2 of three shapes comes 0.
        if (!mShapes.empty())
            _showShape((mShape + 1) % int(mShapes.size()));
        break;
    case kAddPoint:
        mPoints.add();
        break;
    case kRemovePoints:
        mPoints.remove();
        break;
    case kAllOrNone:
        mPoints.chooseAllOrNone();
        break;
    case kSnap:
        mPoints.snaps = !mPoints.snaps;
        // Returns without _updateButtons, since neither the points nor the choice have changed.
        return setPicture(kSnap, mPoints.snaps ? "/Fluvo/Textures/editor_snap_on.webp"
                                               : "/Fluvo/Textures/editor_snap_off.webp");
    case kScaleLock:
        mScales = !mScales;
        return setPicture(kScaleLock, mScales ? "/Fluvo/Textures/editor_rotationlock_on.webp"
                                              : "/Fluvo/Textures/editor_rotationlock_off.webp");
    case kCurve:
        mPoints.isCurve = !mPoints.isCurve;
        setPicture(kCurve, mPoints.isCurve ? "/Fluvo/Textures/editor_curve_on.webp"
                                           : "/Fluvo/Textures/editor_curve_off.webp");
        break;
    case kSave:
        return _save();
    default:
        return;
    }
    _updateButtons();
}

// Drawing

void Screen_EditorObjectEditor::drawWorld() {
    constexpr Color kVeil = {13, 7, 6, 77};
    mBatch.start(BatchMode::InOrder);
    // On a path this is a thin veil with an alpha of 77 out of 255, so that the level below shows
    // through.
    mBatch.drawQuad(
        {.centre = getCameraCentre(), .size = getCameraSize(), .color = mIsOnPath ? kVeil : Inks::kHollow});
    // On a path mObject is null, and both loops end at once.
    for (int layer = 0; layer < ObjectSprites::kLayers && mObject; ++layer)
        mObject->draw(mBatch, layer);
    for (int layer = 0; layer < ObjectSprites::kLayers && mObject; ++layer)
        mObject->drawLayer(mBatch, layer);
    // Draws a closed ring. The offset is added before the frame is applied, so it is in the units
    // of the points.
    const auto outline = [&](const Polygon& shape, Vector2 offset, Color color) {
        for (std::size_t i = 0; i < shape.size(); ++i)
            mBatch.drawLine(mPoints.frame.localToWorld(shape[i] + offset),
                            mPoints.frame.localToWorld(shape[(i + 1) % shape.size()] + offset), 3 * pixel(),
                            color);
    };
    // On a path with ghosts, shows the shape of the thing at each point; otherwise mGhost is empty
    // and nothing is drawn.
    for (const Vector2 point : mPoints.points)
        outline(mGhost, point, kYellow);
    for (int i = 0; i < int(mShapes.size()); ++i)
        if (i != mShape)
            outline(mShapes[std::size_t(i)], {}, kGrey);
    const int count = int(mPoints.points.size());
    if (mIsOnPath && mPoints.isCurve) {
        _drawCurve();
    } else {
        // A path is open and a shape is closed: three points give two lines on a path and three on
        // a shape.
        for (int i = 0; i < (mIsOnPath ? count - 1 : count); ++i)
            drawCasedLine(mPoints.inWorld(i), mPoints.inWorld((i + 1) % count), kRed);
    }
    for (int i = 0; i < count; ++i) {
        const Vector2 place = mPoints.inWorld(i);
        const bool isChosen = mPoints.chosen.contains(i);
        // During a gesture, lines across the whole view help to line up the held points with
        // others.
        if (isChosen && mGesture != Gesture::None) {
            const Vector2 across(getCameraSize().x, 0), up(0, getCameraSize().y);
            mBatch.drawLine(place - across, place + across, 2 * pixel(), kGrey);
            mBatch.drawLine(place - up, place + up, 2 * pixel(), kGrey);
        }
        const float radius = isChosen ? 15 : 10;
        // The dark disc is 4 pixels larger in radius than the one drawn over it, which leaves a
        // ring: 17 and 13 for a chosen point, 12 and 8 for the others.
        mBatch.drawCircle(place, (radius + 2) * pixel(), Inks::kBark);
        mBatch.drawCircle(place, (radius - 2) * pixel(), isChosen ? kRed : kSand);
    }
    mBatch.flush();
}

void Screen_EditorObjectEditor::_drawCurve() {
    constexpr int kSteps = 9;
    // Neighbouring pieces share an end point, so i goes on by 3: seven points give the pieces 0 to
    // 3 and 3 to 6. Points left over at the end, such as the last two of six, get no curve.
    for (int i = 0; i + 3 < int(mPoints.points.size()); i += 3) {
        Vector2 piece[4];
        for (int j = 0; j < 4; ++j)
            piece[j] = mPoints.inWorld(i + j);
        // The grey lines join the ends of the piece to its two inner points, which pull the curve
        // but don't lie on it in general.
        drawCasedLine(piece[0], piece[1], kGrey, 2);
        drawCasedLine(piece[2], piece[3], kGrey, 2);
        // Nine straight lines stand in for the curve. The last goes from 8/9 to 1, so it ends at
        // the last point of the piece and meets the next one.
        for (int step = 0; step < kSteps; ++step)
            drawCasedLine(pointOnBezier(piece, float(step) / kSteps),
                          pointOnBezier(piece, float(step + 1) / kSteps), kRed);
    }
}

}
