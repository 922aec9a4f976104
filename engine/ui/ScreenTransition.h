#pragma once

#include "engine/core/Color.h"
#include "engine/core/PropertyList.h"
#include "engine/core/SharedPtr.h"
#include "engine/render/SpriteBatch.h"

#include <memory>
#include <string>
#include <vector>

namespace Tessaro {

// Covers the view while the screens change, then uncovers it. This base class keeps the time and shows the
// text. Each kind, a file in engine/ui/transitions/, draws what covers the view.
//
// Parameters of every kind: pauseLength (seconds), color, fontName, fontText, fontPosition (0 to 1 of the
// view), fontScale, fontJustification ("left", "right"), fontColor. Most kinds also have two flags, such as
// fadeIn and fadeOut: if one is false, the view is covered or uncovered at once.
class ScreenTransition {
public:
    enum Type { kWipe, kFade, kBlock, kSlide, kIris, kWidgetSlide, kOrb };
    enum State { kStarted, kCovering, kCovered, kUncovering, kFinished };   // kCovered lasts for one update()

    virtual ~ScreenTransition() = default;

    virtual void start(const PropertyList& parameters, float duration);
    virtual State update(float dt);
    void rest(float dt);                             // call it instead of update() to stay covered for `dt`
    virtual bool hidesAll() const { return true; }   // false: the view stays visible
    void draw();

protected:
    virtual void drawCover(SpriteBatch&) {}

    // The part that is covered, 0 to 1: it rises in the first half, stays during the pause and falls in the
    // second half. If mIn is false, the view is covered at once; if mOut is false, it is uncovered at once.
    float getCoverage() const;
    bool isUncovering() const { return mState > kCovered; }
    void readWays(const PropertyList& parameters, const char* in, const char* out);

    Color mColor = {0, 0, 0, 255};
    float mElapsed = 0;
    float mDuration = 0;

private:
    float mPauseLength = 0;
    float mRested = 0;   // the total of all rest() calls, in seconds
    bool mIn = true;
    bool mOut = true;
    State mState = kStarted;

    SpriteBatch mBatch;
    std::string mFontName;
    std::string mText;
    Vector2 mTextPosition;
    SpriteBatch::TextStyle mTextStyle;
};

// Null for an unknown type. The engine has the types 0 to 5; loaders are asked for the others.
using TransitionLoader = std::unique_ptr<ScreenTransition> (*)(int type);
std::unique_ptr<ScreenTransition> createTransition(int type);
void addTransitionLoader(TransitionLoader loader);

}
