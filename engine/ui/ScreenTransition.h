#pragma once

#include "engine/core/Color.h"
#include "engine/core/PropertyList.h"
#include "engine/core/SharedPtr.h"
#include "engine/render/SpriteBatch.h"

#include <memory>
#include <string>
#include <vector>

namespace Tessaro {

// Covers the view while the stack of screens changes underneath, then uncovers it. This base keeps the time
// and shows the caption; a kind, one file in engine/ui/transitions/, draws what covers.
//
// Parameters of every kind: pauseLength (seconds), color, fontName, fontText, fontPosition (0 to 1 of the
// view), fontScale, fontJustification ("left", "right"), fontColor.
class ScreenTransition {
public:
    enum Type { kWipe, kFade, kBlock, kSlide, kIris, kWidgetSlide, kOrb };
    enum State { kStarted, kCovering, kCovered, kUncovering, kFinished };   // covered for exactly one frame

    virtual ~ScreenTransition() = default;

    virtual void start(const PropertyList& parameters, float duration);
    virtual State update(float dt);
    void rest(float dt);                             // in place of update: stays covered for so long
    virtual bool hidesAll() const { return true; }   // while it is covered
    void draw();

protected:
    virtual void drawCover(SpriteBatch&) {}

    // How much is covered, 0 to 1: it rises in the first half, rests for the pause and falls in the second.
    // Without its way in, or out, a kind covers at once, or is gone at once.
    float getCoverage() const;
    bool isUncovering() const { return mState > kCovered; }
    void readWays(const PropertyList& parameters, const char* in, const char* out);

    Color mColor = {0, 0, 0, 255};
    float mElapsed = 0;
    float mDuration = 0;

private:
    float mPauseLength = 0;
    float mRested = 0;   // covered, while something loads
    bool mIn = true;
    bool mOut = true;
    State mState = kStarted;

    SpriteBatch mBatch;
    const BitmapFont* mFont = nullptr;
    std::string mText;
    Vector2 mTextPosition;
    SpriteBatch::TextStyle mTextStyle;
};

// Null for a type that nobody makes. The engine makes types 0 to 5; a loader is asked for the others.
using TransitionLoader = std::unique_ptr<ScreenTransition> (*)(int type);
std::unique_ptr<ScreenTransition> createTransition(int type);
void addTransitionLoader(TransitionLoader loader);

}
