/*
 * Shows one spoken text at a time on a pill that fades in and out. show() picks the colour and the
 * time, update() derives opacity and position while the time runs down, and draw() makes the pill
 * as wide as the text. Fading out has no state of its own: it follows from the little time that is
 * left.
 */
#include "game/flow/overlay/Subtitle.h"

#include "engine/ui/widgets/Widget_Label.h"
#include "game/flow/overlay/Pill.h"

#include <algorithm>
#include <string_view>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr float kFade = 0.25f, kQuickFade = 0.1f;   // seconds
constexpr float kReading = 2.5f;                    // the shortest time that a subtitle is shown, in seconds
constexpr Vector2 kSize = {0.96f, 0.036f};          // fractions of the screen
constexpr float kGap = 6;                           // pixels below the subtitle
constexpr float kBeside = 30;                       // pixels between the text and each end of the pill

constexpr struct {
    std::string_view speaker;
    Color color;
} kInks[] = {{"Gubbo", {255, 190, 176}},
             {"Grumbo", {206, 222, 140}},
             {"Ferra", {205, 186, 240}},
             {"Duck", {250, 214, 92}},
             {"Vexo", {238, 176, 180}}};

}

Subtitle::Subtitle() {
    const Vector2 screen = mWidgets.getScreenSize();
    auto words = std::make_unique<Widget_Label>(0, screen / 2, kSize * screen);
    words->setFontName("normal");
    words->setTextScale(0.72f);
    mWords = mWidgets.addWidget(std::move(words));
}

void Subtitle::show(const std::string& text, const std::string& speaker, float seconds) {
    const auto ink =
        std::find_if(std::begin(kInks), std::end(kInks), [&](const auto& i) { return i.speaker == speaker; });
    // A speaker who is not in kInks gets the cream ink.
    mWords->textColor = ink == std::end(kInks) ? Inks::kCream : ink->color;
    mWords->setText(text);
    mSecondsLeft = std::max(seconds, kReading);
}

// The minimum keeps this from prolonging a subtitle that is about to end, or reviving one that has
// ended.
void Subtitle::fadeOut() { mSecondsLeft = std::min(mSecondsLeft, kQuickFade); }

void Subtitle::update(float dt) {
    if (mSecondsLeft <= 0)
        return;
    mSecondsLeft -= dt;
    // The lower of two ramps wins: one rises from the last opacity, the other falls with the time
    // left. After fadeOut() at most 0.1 s is left, so the opacity drops to 0.4 or less at once.
    mOpacity = std::clamp(std::min(mOpacity + dt / kFade, mSecondsLeft / kFade), 0.f, 1.f);
    const Vector2 screen = mWidgets.getScreenSize();
    // On a screen 1000 pixels high without a foot, the middle is at 976 and the pill's lower edge
    // at 994.
    const Vector2 bottom(screen.x / 2, screen.y * (1 - kSize.y / 2) - kGap - mFoot);
    mWords->setLocalPosition(mPlace.value_or(bottom));
    mWords->setOpacity(mOpacity);
    mWidgets.update(dt);
}

void Subtitle::draw(SpriteBatch& batch) {
    if (!isSeen())
        return;
    const Vector2 screen = mWidgets.getScreenSize();
    batch.start(BatchMode::InOrder);
    drawPill(batch,
             Rect::around(mWords->getLocalPosition2D(),
                          {mWords->getTextSize().x + 2 * kBeside, kSize.y * screen.y}),
             faded(Inks::kHollow, mOpacity), 0);
    batch.flush();
    batch.start();
    mWidgets.draw(batch);
    batch.flush();
}

}
