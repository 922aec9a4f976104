/*
 * Draws a progress bar with a caption near the bottom of the screen for a short time after each
 * report of progress. setProgress() restarts the countdown that update() runs down, so a slow
 * download must repeat its value to keep the bar visible. The bar is drawn as plain quads, the
 * caption as a widget.
 */
#include "game/flow/overlay/DownloadBar.h"

#include "engine/ui/widgets/Widget_Label.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr float kStays = 1;   // seconds from the last setProgress() until the bar disappears
constexpr Vector2 kSize = {0.3f, 0.01f}, kCentre = {0.5f, 0.95f};   // fractions of the screen

}

DownloadBar::DownloadBar() {
    const Vector2 screen = mWidgets.getScreenSize();
    auto caption =
        std::make_unique<Widget_Label>(0, Vector2(0.5f, 0.92f) * screen, Vector2(0.9f, 0.04f) * screen);
    caption->setFontName("outlined");
    caption->textColor = Inks::kCream;
    // The widget now belongs to mWidgets; mCaption is kept to change its text.
    mCaption = mWidgets.addWidget(std::move(caption));
}

void DownloadBar::setCaption(const std::string& text) { mCaption->setText(text); }

void DownloadBar::setProgress(float share) {
    mProgress = std::clamp(share, 0.f, 1.f);
    mSecondsLeft = kStays;
}

void DownloadBar::update(float dt) {
    if (!isSeen())
        return;
    mSecondsLeft -= dt;
    mWidgets.update(dt);
}

void DownloadBar::draw(SpriteBatch& batch) {
    if (!isSeen())
        return;
    const Vector2 screen = mWidgets.getScreenSize(), size = kSize * screen, centre = kCentre * screen;
    const float full = size.x * mProgress;
    // The three quads lie on top of each other, so their order matters. The first is 8 larger and
    // leaves a border of 4 on each side.
    batch.start(BatchMode::InOrder);
    batch.drawQuad({.centre = centre, .size = size + Vector2(8, 8), .color = Inks::kBark});
    batch.drawQuad({.centre = centre, .size = size, .color = Inks::kHollow});
    // The shift keeps the left end fixed. With a width of 300 and progress 0.25, the filled part
    // is 75 wide and its centre moves 112.5 to the left.
    batch.drawQuad(
        {.centre = centre - Vector2((size.x - full) / 2, 0), .size = {full, size.y}, .color = Inks::kWater});
    batch.flush();
    batch.start();
    mWidgets.draw(batch);
    batch.flush();
}

}
