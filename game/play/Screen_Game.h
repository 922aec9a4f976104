#pragma once

#include "engine/app/AppFlowManager.h"
#include "engine/app/FocusNotifiers.h"
#include "engine/core/Message.h"
#include "engine/render/RenderStatusNotifier.h"
#include "game/play/DigArea.h"
#include "game/play/DuckRush.h"
#include "game/play/HeadsUpDisplay.h"
#include "game/play/IdleTalk.h"
#include "game/play/LevelIntro.h"
#include "game/play/Opening.h"
#include "game/play/Outcome.h"
#include "game/play/QualityCheck.h"
#include "game/play/Sky.h"
#include "game/play/Stage.h"
#include "game/play/StrokeRecorder.h"
#include "game/play/TestReport.h"
#include "game/play/VisualHint.h"
#include "game/ui/WidgetScreen.h"

#include <optional>

namespace Fluvo {

// The screen in which a level is played, from the entrance of the first duck until it is won or lost. A retry
// keeps the screen and rebuilds the level.
class Screen_Game final : public WidgetScreen,
                          public PlayedLevel,
                          private WorldListener,
                          private Tessaro::MessageReceiver,
                          private Tessaro::AppFlowModule,
                          private Tessaro::AppFocusListener,
                          private Tessaro::RenderStatusListener {
public:
    Screen_Game();
    ~Screen_Game() override;

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void covered() override;
    void uncovered() override;
    void exit() override;
    void update(bool isTop, float dt) override;
    void draw(int pass) override;
    void back() override;   // opens the pause menu as soon as possible
    void startMusic() override;
    void reloadGraphics() override;
    // False if the player may dig only a few lines: a finger that went down on another screen or during a
    // transition would use up one of them.
    bool adoptsFingers() override;

    TestReport getReport() const override;

    // For screens above this one.
    static Screen_Game* find();   // null when no level is played
    // Returns the keys of all texts that explain the rules of the level that is played, separated by commas.
    static std::string findRules(const LevelDescription& level);
    const LevelChoice& getChoice() const { return mStage.attempt.level().choice; }
    bool isPauseAllowed() const;
    bool isUndecided() const { return mStage.world && !mStage.attempt.isDecided(); }
    // Call it when the player leaves the offer of power-ups before the level.
    void turnBack() { mStage.attempt.turnBack(); }
    void tryAgain();   // if there isn't enough energy, asks for it first
    void retryFromResults();
    void releaseLevel();   // frees memory while the results are shown
    bool hasPlayerDug() const { return mStage.hasPlayerDug(); }
    bool areAllDucksCollected() const;
    void drawWon(Tessaro::SpriteBatch& batch, float shape);   // the whole level, with all strokes
    const Stage& getStage() const { return mStage; }          // for code that plays levels by itself
    // For developers: saves the strokes of this attempt as hints.
    bool saveStrokes() const { return mStrokes.save(mStage.attempt.level().hints()); }

private:
    void _buildLevel(bool isRetry);
    void _buildWorld(bool isRetry);
    void _checkOutcome(float dt);
    void _stepWorld(float dt);
    void _showResults();
    void _tellOutcome();
    void _goOnAfterLoss();
    void _offerAnotherTry();
    void _startAgain();
    void _lookAway();
    void _measure(float dt);
    void _showHint();
    void _tapFriend();
    void _drawFront();

    void onWidgetUpdated(int id, Tessaro::WidgetUpdateRecord& record, Widget& widget) override;
    void buttonPressed(int id) override;
    bool messageRx(Tessaro::Message& message) override;
    void groundShook(bool strongly) override { mStage.camera.shake(strongly, mStage.speed); }
    void fingerWorked(const FingerReport& report) override {
        mStrokes.record(report);
        mHint.fingerWorked(report);
    }
    void collectiblePicked(const CollectibleReport& thing) override;
    void duckKindsChanged() override { mDisplay.ducks.kindsChanged(); }
    void duckWasLost(Mishap mishap) override { mDisplay.duckWasLost(mishap); }
    void onSuspend() override;
    void onResume() override;
    void onFocusLost() override;
    void referencesStale() override { _lookAway(); }

    Stage mStage{.widgets = mWidgets, .timeline = mTimeline};
    HeadsUpDisplay mDisplay{mStage};
    DigArea mDigArea{mStage};
    LevelIntro mIntro{mStage, [this] { _buildWorld(false); }};
    Opening mOpening{mStage, mDisplay, mIntro};
    DuckRush mRush{mStage, mDisplay.ducks};
    VisualHint mHint{mStage};
    StrokeRecorder mStrokes;
    IdleTalk mTalk{mStage};
    Outcome mOutcome{mStage};

    bool mIsCovered = false;
    bool mIsPauseWanted = false;
    bool mIsBannerDue = false;
    float mStepsDue = 0;     // seconds of game time that must still be simulated
    PropertyList mResults;   // of the last attempt that was won
    Sky mSky;
    std::optional<QualityCheck> mQualityCheck;   // set if this device wasn't measured before
};

}
