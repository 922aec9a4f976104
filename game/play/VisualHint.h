#pragma once

#include "game/play/Stroke.h"
#include "game/ui/WidgetPrototypes.h"

#include <optional>

namespace Fluvo {

struct FingerReport;
struct Stage;

// Shows how to win: draws one stroke after another over the soil. Its buttons show the next or the previous
// stroke.
class VisualHint {
public:
    explicit VisualHint(Stage& stage) : mStage(stage) {}

    void levelStarted();                                // if a hint was in use, shows it again
    bool exists() const { return !mStrokes.empty(); }   // for this level

    // True while fingers have done only what the hint shows, in its order. Otherwise, its way may lead
    // nowhere, because it was made for the untouched level.
    bool isFollowed() const { return !mHasStrayed; }
    bool isUsedUp() const { return !_findNext(); }   // it would change nothing to follow it again
    void fingerWorked(const FingerReport& report);

    void start();
    void stop();
    bool isShown() const { return mIsShown; }
    void turnTo(int stroke);      // the first one follows after the last
    bool buttonPressed(int id);   // false: the button doesn't belong to the hint

    void update(float dt);
    void draw(Tessaro::SpriteBatch& batch) const;   // in world coordinates

private:
    void _showButtons() const;
    void _placeNumber() const;
    void _hop(int id) const;
    float _getClosedShare(const Stroke& stroke, float beside) const;
    bool _digs(int stroke) const;
    bool _isDone(int stroke) const;
    bool _isUsedUp(int stroke) const;
    bool _isNear(int stroke, Tessaro::Vector2 point) const;
    std::optional<int> _findNext() const;

    Stage& mStage;
    WidgetPrototypes mPrototypes{"/Fluvo/Data/WidgetPrototypes-InGame.xml"};
    std::vector<Stroke> mStrokes;
    // For each stroke: 0, or if the soil is too thin to check beside the stroke, how much of the stroke
    // itself was closed at the start.
    std::vector<float> mThin;
    std::vector<bool> mIsBegun;   // for each stroke: by the player, with or without the hint
    bool mHasStrayed = false;     // the player has done something else
    bool mIsShown = false;
    int mStroke = 0;
    float mTime = 0;   // seconds since the current drawing of the stroke began
    float mHopTime = 0;
};

}
