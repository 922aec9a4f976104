/*
 * Runs the clock of a transition, draws its cover and text, and creates transitions by type
 * number. After start(), update() moves the state on once per frame, and rest() can take its place
 * while the view is covered to make the pause longer. drawCover() of each kind and the text both
 * take their strength from getCoverage().
 */
#include "engine/ui/ScreenTransition.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/render/FontManager.h"
#include "engine/render/Projection.h"
#include "engine/ui/WidgetType.h"
#include "engine/ui/transitions/TransitionKinds.h"

#include <algorithm>

namespace Tessaro {

namespace {

constexpr float kReadable = 0.6f;   // seconds; a shorter transition only shows its text if it has to wait

}

void ScreenTransition::start(const PropertyList& parameters, float duration) {
    mDuration = duration;
    mPauseLength = parameters.getFloat("pauseLength");
    mColor = parameters.getColor("color", mColor);

    mFontName = parameters.getString("fontName");
    mText = parameters.getString("fontText");
    mTextPosition = parameters.getVector2("fontPosition", {0.5f, 0.5f}) * screenMetrics().size;
    std::string side = parameters.getString("fontJustification");
    mTextStyle.align = side == "right" ? Align::Right : side == "left" ? Align::Left : Align::Centre;
    mTextStyle.scale = parameters.getFloat("fontScale", 1);
    mTextStyle.color = parameters.getColor("fontColor");
}

void ScreenTransition::readWays(const PropertyList& parameters, const char* in, const char* out) {
    mIn = parameters.getBool(in, true);
    mOut = parameters.getBool(out, true);
}

// The test uses the time before this step, so the frame that reaches the middle still returns
// kCovering. With a duration of 1 and steps of 0.25, the second update reaches 0.5, the third
// returns kCovered and later ones uncover.
ScreenTransition::State ScreenTransition::update(float dt) {
    // The covered view must be drawn once before the screens change.
    const bool wasCovered = mState == kCovering && mElapsed >= mDuration / 2;
    mElapsed += dt;
    if (mState >= kCovered)
        mState = mElapsed >= mDuration + mPauseLength ? kFinished : kUncovering;
    else
        mState = wasCovered ? kCovered : kCovering;
    return mState;
}

// Elapsed time and pause grow by the same amount, so the time left until the end doesn't change.
void ScreenTransition::rest(float dt) {
    if (mState != kCovered)
        return;
    mElapsed += dt;
    mPauseLength += dt;
    mRested += dt;
}

float ScreenTransition::getCoverage() const {
    if (mState == kCovered)
        return 1;
    if (isUncovering() ? !mOut : !mIn)
        return isUncovering() && mElapsed > mDuration / 2 + mPauseLength ? 0 : 1;
    if (mDuration <= 0)
        return 1;
    // When uncovering, this is the time left. With a duration of 1, a pause of 0.5 and 1.25
    // elapsed, 0.25 is left and the coverage is 0.5. During the pause the quotient is above 1 and
    // gets clamped.
    float passed = isUncovering() ? mDuration + mPauseLength - mElapsed : mElapsed;
    return std::clamp(passed / (mDuration / 2), 0.0f, 1.0f);
}

void ScreenTransition::draw() {
    useScreenProjection();
    mBatch.start(BatchMode::InOrder);
    drawCover(mBatch);
    SpriteBatch::TextStyle style = mTextStyle;
    // A coverage of 0.75 gives 0, and 1 gives 1. In a short transition, the text starts to show
    // after 0.3 seconds of rest and is complete after 0.6.
    float shown = getCoverage() * 4 - 3;   // the text only appears when most of the view is covered
    if (mDuration < kReadable)
        shown = std::min(shown, 2 * mRested / kReadable - 1);
    style.color = faded(style.color, shown);
    mBatch.drawString(FontManager::getInstancePtr()->getFont(mFontName), mText, mTextPosition, style);
    mBatch.flush();
}

namespace {

std::vector<TransitionLoader>& loaders() {
    // Created at the first call, so a loader can be added even while other globals are being
    // initialized.
    static std::vector<TransitionLoader> sLoaders;
    return sLoaders;
}

}

std::unique_ptr<ScreenTransition> createTransition(int type) {
    // The order must match ScreenTransition::Type, because the type is the index.
    static constexpr std::unique_ptr<ScreenTransition> (*kKinds[])() = {makeWipe,  makeFade, makeBlocks,
                                                                        makeSlide, makeIris, makeWidgetSlide};
    if (type >= 0 && type < int(std::size(kKinds)))
        return kKinds[type]();
    for (TransitionLoader loader : loaders())
        if (auto transition = loader(type))
            return transition;
    return nullptr;
}

void addTransitionLoader(TransitionLoader loader) {
    if (std::find(loaders().begin(), loaders().end(), loader) == loaders().end())
        loaders().push_back(loader);
}

}
