/*
 * Queues the whole lesson on the timeline at once, and the steps run later. Each note is a copy of
 * a duck on the tray, found again by its number whenever a step needs it, so a missing widget is
 * skipped. The row takes 1 s, each note 0.5 s and the end 0.5 s, which makes 3 s for three ducks.
 */
#include "game/play/TuneLesson.h"

#include "engine/actions/Action_Callback.h"
#include "engine/actions/Action_Tween.h"
#include "engine/render/TextureManager.h"
#include "game/play/Stage.h"
#include "game/world/LevelObjects.h"
#include "game/world/effects/IntroEffects.h"
#include "game/world/effects/LevelSounds.h"

namespace Fluvo {

namespace {

enum Widgets { kFirstDuck = 140, kFirstNote = 150 };   // the ducks on the tray, and the notes in the lesson
constexpr int kLayer = 16;
constexpr float kRowSeconds = 1, kFlightSeconds = 0.2f, kNoteSeconds = 0.5f;

}

void TuneLesson::play() const {
    const int count = int(mStage.world->objects().ducks().size());
    // Clears the flag for all ducks. _sing() sets it again one by one, as the notes arrive.
    mStage.world->objects().setDuckFlag(false);
    _bringNotes(count);
    for (int note = 0; note < count; ++note)
        _sing(note);
    mStage.timeline.add<Tessaro::Action_Delay>(Stage::kShow, 0.5f);
}

// The notes move from the left to the middle of the screen.
void TuneLesson::_bringNotes(int count) const {
    for (int i = 0; i < count; ++i)
        if (const Tessaro::Widget* duck = mStage.widgets.getWidget(kFirstDuck + i)) {
            Tessaro::Widget* note = mStage.widgets.addWidget(duck->clone(kFirstNote + i));
            note->setTexture(
                0, Tessaro::TextureManager::getManager()->getTexture("/Fluvo/Textures/note_sung_hud.png"));
            note->setLocalScale(Vector2(1.5f, 1.5f));
            note->setOpacity(1);
            note->setVisible(true);
            note->setLayer(kLayer);
        }
    // Captures copies, as the function has long returned when this runs.
    mStage.timeline.add<Tessaro::Action_Tween>(Stage::kShow, kRowSeconds, [=, this](float way) {
        const Vector2 screen = mStage.widgets.getScreenSize();
        // Fast at first, then slower: halfway through the time, 0.75 of the way is done.
        const float eased = 1 - (1 - way) * (1 - way);
        for (int i = 0; i < count; ++i)
            if (Tessaro::Widget* note = mStage.widgets.getWidget(kFirstNote + i)) {
                // Centers the row around 0: three notes are at -1.2, 0 and 1.2 widths.
                const float place = (float(i) - float(count - 1) / 2) * note->getScaledSize().x * 1.2f;
                note->setLocalPosition({screen.x * (eased - 0.5f) + place, screen.y / 2});
            }
    });
}

void TuneLesson::_sing(int index) const {
    const Tessaro::LivePtr<StarSeed> duck = mStage.world->objects().ducks()[std::size_t(index)];
    mStage.timeline.add<Tessaro::Action_Tween>(
        Stage::kShow, kFlightSeconds, [=, this, from = Vector2()](float way) mutable {
            Tessaro::Widget* note = mStage.widgets.getWidget(kFirstNote + index);
            if (!note || !duck)
                return;
            // The start can't be read earlier, because the row hasn't moved yet when the step is
            // queued. A zero vector means that it is still to be read.
            if (from == Vector2())
                from = note->getLocalPosition2D();
            note->setLocalPosition(
                lerp(from, mStage.camera.camera().worldToScreen(duck->getWorldPosition2D()), way));
        });
    mStage.timeline.add<Tessaro::Action_Callback>(Stage::kShow, [=, this] {
        if (Tessaro::Widget* note = mStage.widgets.getWidget(kFirstNote + index))
            mStage.widgets.removeWidget(note);
        // Happens even without a note or duck, so that no flag stays cleared.
        mStage.world->objects().setDuckFlag(true, index);
        if (duck)
            mStage.world->introEffects().spawnRingBurst(duck->getWorldPosition2D(), 0.5f);
        playNote(index);
    });
    mStage.timeline.add<Tessaro::Action_Delay>(Stage::kShow, kNoteSeconds - kFlightSeconds);
}

}
