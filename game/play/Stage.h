#pragma once

#include "engine/actions/ActionTimeline.h"
#include "engine/ui/WidgetManager.h"
#include "game/play/Attempt.h"
#include "game/play/LevelCamera.h"
#include "game/ui/ScreenArguments.h"
#include "game/world/World.h"
#include "game/world/fingers/LevelFingers.h"

#include <memory>

namespace Fluvo {

// What the parts of the gameplay screen share: the attempt, the level, the view of it, and the widgets in
// front of it.
struct Stage {
    // Tracks of the timeline. The actions of a track run one after another.
    enum Track { kShow, kMusic, kDucks, kHint, kRetry, kRush, kTracks };

    Attempt attempt;
    PlayOptions options;
    std::unique_ptr<World> world;   // null before the level is built, and while its results are shown
    LevelCamera camera;
    Tessaro::WidgetManager& widgets;
    Tessaro::ActionTimeline& timeline;

    float speed = 1;              // of the game; 1: normal, less: slow motion
    bool isInputLocked = false;   // while something is presented
    bool isIntroDue = false;      // the level has not been shown to the player yet
    int ducks = 0;                // won so far

    void showWorld() const { world->setCamera(camera.camera().getPosition(), camera.camera().getSize()); }

    bool hasPlayerDug() const { return world && world->fingers().getStrokeCount() > 0; }

    void setVisible(std::initializer_list<int> widgetIds, bool visible) const {
        for (int id : widgetIds)
            if (Tessaro::Widget* widget = widgets.getWidget(id))
                widget->setVisible(visible);
    }
};

}
