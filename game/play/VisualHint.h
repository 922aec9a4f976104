#pragma once

#include "game/play/Stroke.h"
#include "game/ui/WidgetPrototypes.h"

namespace Fluvo {

struct Stage;

// Shows a way to win: one stroke after another is drawn over the soil, and a tap on its button brings the
// next.
class VisualHint {
public:
    explicit VisualHint(Stage& stage) : mStage(stage) {}

    void levelStarted();                                // one that was shown is shown again
    bool exists() const { return !mStrokes.empty(); }   // for this level

    void start();
    void stop();
    bool isShown() const { return mIsShown; }
    void turnTo(int stroke);      // the one after the last is the first
    bool buttonPressed(int id);   // whether it is one of its own

    void update(float dt);
    void draw(Tessaro::SpriteBatch& batch) const;   // in the level

private:
    void _showButtons() const;
    void _placeNumber() const;
    void _hop() const;
    float _getClosedShare(const Stroke& stroke, float beside) const;
    bool _isDone(int stroke) const;
    int _findNext() const;

    Stage& mStage;
    WidgetPrototypes mPrototypes{"/Fluvo/Data/WidgetPrototypes-InGame.xml"};
    std::vector<Stroke> mStrokes;
    std::vector<bool> mIsThin;   // what each digs through, so that one could dig past it
    bool mIsShown = false;
    int mStroke = 0;
    float mTime = 0;   // since it was begun
    float mHopTime = 0;
};

}
