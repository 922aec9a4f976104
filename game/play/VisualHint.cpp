#include "game/play/VisualHint.h"

#include "engine/files/FileManager.h"
#include "engine/ui/Inks.h"
#include "engine/ui/actions/Action_NodeBounceTo.h"
#include "engine/ui/actions/Action_NodeLerpTo.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/data/rewards/Inventory.h"
#include "game/ground/Ground.h"
#include "game/play/PlayEvents.h"
#include "game/play/Stage.h"
#include "game/world/fingers/LevelFingers.h"
#include "game/world/winning/LevelRules.h"

#include <algorithm>

namespace Fluvo {

namespace {

enum Widgets { kCount = 214, kNumberPrototype = 1000, kNumber = 1001, kPrevious = 1100, kNext = 1101 };
constexpr float kPause = 0.8f;      // seconds before a stroke is drawn again
constexpr float kPatience = 2.5f;   // seconds between two hops of the button for the next stroke
constexpr float kBeside = 2.5f;     // units that the player's own line may be away from a stroke
constexpr float kStray = 0.1f;      // fraction of a stroke that may be further away, or stay closed
constexpr float kAstray = 5;        // units; a finger that is further away doesn't follow the stroke

}

void VisualHint::levelStarted() {
    stop();
    const std::string file = mStage.attempt.level().hints();
    mStrokes =
        Tessaro::FileManager::getInstancePtr()->fileExists(file) ? readStrokes(file) : std::vector<Stroke>();
    mThin.clear();
    for (const Stroke& stroke : mStrokes)
        mThin.push_back(_getClosedShare(stroke, kBeside) <= kStray ? _getClosedShare(stroke, 0) : 0);
    mIsBegun.assign(mStrokes.size(), false);
    mHasStrayed = false;
    if (GameSettings::hints().isInUse())
        start();
}

// Finds out whether the finger follows a stroke of the hint. Strokes count in their order: each one is due
// once those before it are done or, if their effects can't be checked, begun.
void VisualHint::fingerWorked(const FingerReport& report) {
    if (!report.hit || mHasStrayed)
        return;
    mHasStrayed = exists();
    bool isDue = true;
    for (int stroke = 0; isDue && stroke < int(mStrokes.size()); ++stroke) {
        if (_isNear(stroke, report.position)) {
            mIsBegun[std::size_t(stroke)] = true;
            mHasStrayed = false;
        }
        isDue = _digs(stroke) ? _isDone(stroke) : mIsBegun[std::size_t(stroke)];
    }
}

bool VisualHint::_isNear(int stroke, Vector2 point) const {
    return std::ranges::any_of(mStrokes[std::size_t(stroke)].touches, [point](const Stroke::Touch& touch) {
        return distance(touch.position, point) < kAstray;
    });
}

void VisualHint::start() {
    if (!exists())
        return;
    mIsShown = true;
    turnTo(_findNext().value_or(0));
}

// Returns the fraction of the stroke's points that still have diggable ground, there and `beside` units away
// on all four sides.
float VisualHint::_getClosedShare(const Stroke& stroke, float beside) const {
    World& world = *mStage.world;
    const bool drills = world.getRules().tool == FingerTool::Drill;
    const MaterialSet diggable = world.ground().rules.diggable | (drills ? kRocks | only(kCoal) : 0);
    const auto closed = std::count_if(stroke.touches.begin(), stroke.touches.end(), [&](const auto& touch) {
        const Vector2 around[] = {{0, 0}, {beside, 0}, {-beside, 0}, {0, beside}, {0, -beside}};
        return std::all_of(std::begin(around), std::end(around), [&](Vector2 step) {
            return has(diggable, world.materialAt(touch.position + step));
        });
    });
    return float(closed) / float(stroke.touches.size());
}

// False if the stroke begins on an object, or if the tool doesn't dig. The effects of such a stroke can't be
// checked.
bool VisualHint::_digs(int stroke) const {
    const FingerTool tool = mStage.world->getRules().tool;
    return (tool == FingerTool::None || tool == FingerTool::Tap || tool == FingerTool::Drill) &&
           !mStage.world->fingers().findAt(mStrokes[std::size_t(stroke)].touches.front().position);
}

// True if the stroke digs, and only leads through open ground by now.
bool VisualHint::_isDone(int index) const {
    const Stroke& stroke = mStrokes[std::size_t(index)];
    if (!_digs(index))
        return false;
    const float thin = mThin[std::size_t(index)];
    return thin > 0 ? _getClosedShare(stroke, 0) <= kStray * thin
                    : _getClosedShare(stroke, kBeside) <= kStray;
}

// True if nothing of the stroke is left to dig. A stroke beside an open channel counts as done earlier,
// though the soil that is left there may hold the fluid back.
bool VisualHint::_isUsedUp(int stroke) const {
    return _isDone(stroke) && mIsBegun[std::size_t(stroke)] &&
           _getClosedShare(mStrokes[std::size_t(stroke)], 0) <= kStray;
}

// Returns the first stroke that would still change something. None: none would.
std::optional<int> VisualHint::_findNext() const {
    for (const auto isOver : {&VisualHint::_isDone, &VisualHint::_isUsedUp})
        for (int stroke = 0; stroke < int(mStrokes.size()); ++stroke)
            if (!(this->*isOver)(stroke))
                return stroke;
    return {};
}

void VisualHint::stop() {
    mIsShown = false;
    mStage.setVisible({kCount, kNumber, kPrevious, kNext}, false);
}

void VisualHint::turnTo(int stroke) {
    if (!mIsShown)
        return;
    mStroke = stroke >= int(mStrokes.size()) ? 0 : std::max(stroke, 0);
    mTime = 0;
    _showButtons();
    PlayEvents::showedHint(mStage.attempt.level(), mStroke);
}

void VisualHint::_showButtons() const {
    if (auto* number = mStage.widgets.getWidget<Tessaro::Widget_PushButton>(kCount))
        number->setText(std::to_string(mStroke + 1) + "/" + std::to_string(mStrokes.size()));
    mStage.setVisible({kCount}, true);
    mStage.setVisible({kPrevious}, mStroke > 0);
    mStage.setVisible({kNext}, mStroke + 1 < int(mStrokes.size()));
}

// Shows the number of the stroke where it begins.
void VisualHint::_placeNumber() const {
    const auto& touches = mStrokes[std::size_t(mStroke)].touches;
    const Tessaro::Widget* prototype = mPrototypes.find(kNumberPrototype);
    if (!mStage.widgets.getWidget(kNumber) && prototype)
        mStage.widgets.addWidget(prototype->clone(kNumber));
    if (auto* number = mStage.widgets.getWidget<Tessaro::Widget_Label>(kNumber)) {
        number->setText(std::to_string(mStroke + 1));
        number->setLocalPosition(mStage.camera.camera().worldToScreen(touches.front().position));
        number->setVisible(true);
    }
}

bool VisualHint::buttonPressed(int id) {
    if (id != kCount && id != kPrevious && id != kNext)
        return false;
    turnTo(mStroke + (id == kPrevious ? -1 : 1));
    return true;
}

void VisualHint::update(float dt) {
    if (!mIsShown)
        return;
    mTime += dt;
    if (mTime > mStrokes[std::size_t(mStroke)].getSeconds() + kPause)
        mTime = 0;
    _placeNumber();
    if ((mHopTime += dt) > kPatience) {
        mHopTime = 0;
        _hop(kCount);
        if (_isDone(mStroke))
            _hop(kNext);
    }
}

void VisualHint::_hop(int id) const {
    Tessaro::Widget* button = mStage.widgets.getWidget(id);
    if (!button)
        return;
    const Vector2 place = button->getAuthoredPosition();
    const Vector2 up(0, button->getScaledSize().y / 4);
    mStage.timeline.add<Tessaro::Action_NodeLerpTo>(Stage::kHint, *button, place - up, 0.1f);
    mStage.timeline.add<Tessaro::Action_NodeBounceTo>(Stage::kHint, *button, place, 0.5f);
}

void VisualHint::draw(Tessaro::SpriteBatch& batch) const {
    if (mIsShown)
        mStrokes[std::size_t(mStroke)].draw(batch, Tessaro::Inks::kCream, mTime);
}

}
