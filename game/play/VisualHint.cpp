#include "game/play/VisualHint.h"

#include "engine/ui/Inks.h"
#include "engine/ui/actions/Action_NodeBounceTo.h"
#include "engine/ui/actions/Action_NodeLerpTo.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/data/Inventory.h"
#include "game/play/PlayEvents.h"
#include "game/play/Stage.h"

#include <algorithm>

namespace Fluvo {

namespace {

enum Widgets { kCount = 214, kNumberPrototype = 1000, kNumber = 1001, kPrevious = 1100, kNext = 1101 };
constexpr float kPause = 0.8f;      // before a stroke is drawn again
constexpr float kPatience = 2.5f;   // between two hops of the button that brings the next stroke

}

void VisualHint::levelStarted() {
    stop();
    const std::string file = mStage.attempt.level().hints();
    mStrokes =
        Tessaro::FileManager::getInstancePtr()->fileExists(file) ? readStrokes(file) : std::vector<Stroke>();
    if (GameSettings::hints().isInUse())
        start();
}

void VisualHint::start() {
    if (!exists())
        return;
    mIsShown = true;
    turnTo(_findNext());
}

// It leads through open ground, and takes hold of nothing.
bool VisualHint::_isDone(const Stroke& stroke) const {
    constexpr float kBeside = 2.5f;   // units from it the player's own way may lie,
    constexpr float kStray = 0.1f;    // and further for that share of it
    World& world = *mStage.world;
    const MaterialSet diggable = world.ground().rules.diggable;
    const Vector2 start = stroke.touches.front().position;
    const auto& things = world.objects().all();
    const bool takesHold = std::any_of(things.begin(), things.end(), [start](const auto& thing) {
        return thing->isInteractive() && thing->shapes().bounds().contains(start);
    });
    const auto closed = std::count_if(stroke.touches.begin(), stroke.touches.end(), [&](const auto& touch) {
        const Vector2 around[] = {{0, 0}, {kBeside, 0}, {-kBeside, 0}, {0, kBeside}, {0, -kBeside}};
        return std::all_of(std::begin(around), std::end(around), [&](Vector2 step) {
            return has(diggable, world.materialAt(touch.position + step));
        });
    });
    return !takesHold && float(closed) <= kStray * float(stroke.touches.size());
}

// The first that still changes something.
int VisualHint::_findNext() const {
    const auto next = std::find_if(mStrokes.begin(), mStrokes.end(),
                                   [this](const Stroke& stroke) { return !_isDone(stroke); });
    return next == mStrokes.end() ? 0 : int(next - mStrokes.begin());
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

// Where the stroke begins.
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
        _hop();
    }
}

// Its neighbours stay where the level wants them all: at night they hang lower.
void VisualHint::_hop() const {
    Tessaro::Widget* button = mStage.widgets.getWidget(kCount);
    const Tessaro::Widget* neighbour = mStage.widgets.getWidget(kNext);
    if (!button || !neighbour)
        return;
    const Vector2 place = {button->getAuthoredPosition().x, neighbour->getLocalPosition2D().y};
    const Vector2 up(0, button->getScaledSize().y / 4);
    mStage.timeline.add<Tessaro::Action_NodeLerpTo>(Stage::kHint, *button, place - up, 0.1f);
    mStage.timeline.add<Tessaro::Action_NodeBounceTo>(Stage::kHint, *button, place, 0.5f);
}

void VisualHint::draw(Tessaro::SpriteBatch& batch) const {
    if (mIsShown)
        mStrokes[std::size_t(mStroke)].draw(batch, Tessaro::Inks::kCream, mTime);
}

}
