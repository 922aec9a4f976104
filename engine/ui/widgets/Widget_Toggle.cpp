/*
 * Flips a state on each tap that it accepts, and can flip it back after a timer or when a sound
 * has stopped. acceptNewFingerDown() picks one of these two ways and refuses further taps while it
 * is pending. update() watches both and reports each flip, since taps and automatic changes both
 * go through _flip().
 */
#include "engine/ui/widgets/Widget_Toggle.h"

#include "engine/render/BitmapFont.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/WidgetPainter.h"

#include <utility>

namespace Tessaro {

std::unique_ptr<Widget> Widget_Toggle::clone(int id) const {
    auto copy = cloneOf(*this, id);
    auto& toggle = static_cast<Widget_Toggle&>(*copy);
    // A copy made during the wait would otherwise flip by the original's timer or sound.
    toggle.mRevertIn = 0;
    toggle.mRevertAfter = nullptr;
    return copy;
}

void Widget_Toggle::_flip() {
    mOn = !mOn;
    mChanged = true;
}

bool Widget_Toggle::acceptNewFingerDown(const FingerInfo&) {
    if (!isEnabled() || mRevertIn > 0 || mRevertAfter)
        return false;
    _flip();
    SoundManager& sounds = *SoundManager::getInstancePtr();
    // A positive delay decides alone, and the sound then has no effect on the state. With neither
    // a delay nor a sound, the switch stays as it is until the next tap.
    if (resetDelay > 0) {
        mRevertIn = resetDelay;
        if (sound >= 0)
            sounds.playSound(sound);
    } else if (sound >= 0 && sounds.isSystemMusicPlaying()) {
        mRevertIn = 1;   // seconds; the sound isn't played, so a timer switches it back instead
    } else if (sound >= 0) {
        mRevertAfter = sounds.requestSoundFromGroup(sound);
        mRevertAfter->play();
    }
    return true;
}

bool Widget_Toggle::update(WidgetUpdateRecord& record, float dt) {
    // The tap must be reported first, even if the delay is very short or the sound is missing.
    const bool tapped = mChanged;
    // The timer starts in the update after the tap. With a delay of 0.03 and frames of 0.016, the
    // first update reports the tap, the second leaves 0.014, and the third flips back and reports
    // that.
    if (!tapped && mRevertIn > 0 && (mRevertIn -= dt) <= 0)
        _flip();
    if (!tapped && mRevertAfter && mRevertAfter->getState() == SoundEffectInstance::Stopped) {
        // Clearing this also lets the switch take taps again.
        mRevertAfter = nullptr;
        _flip();
    }
    record.flag = mOn;
    return std::exchange(mChanged, false);
}

void Widget_Toggle::paint(const WidgetPainter& painter) const {
    if (hasTexture(kOn) && hasTexture(kOff))
        painter.picture(getTexture(mOn ? kOn : kOff), {.size = painter.size});
    const BitmapFont* font = getFont();
    if (!font)
        return;
    const Vector2 half = painter.size * 0.5f;
    const auto write = [&](const std::string& text, Vector2 place, Align align) {
        painter.text(font, text, place, {.color = textColor, .align = align, .scale = textScale});
    };
    const float height = font->getLineHeight() * textScale;
    // Texts start at their upper edge. Beside the switch, they are centred on its height; stacked,
    // both stand to its right, with onText at the top and offText ending at the bottom.
    if (labels == kBothSides) {
        write(onText, {half.x + 16, -height * 0.5f}, Align::Left);
        write(offText, {-half.x - 16, -height * 0.5f}, Align::Right);
    } else {
        write(onText, {0.51f * painter.size.x, -half.y}, Align::Left);
        write(offText, {0.51f * painter.size.x, half.y - height}, Align::Left);
    }
}

void Widget_Toggle::readLayout(const LayoutElement& element) {
    std::string word;
    if (element.read("font", word))
        setFontName(word);
    element.readWords("textOn", "", onText);
    element.readWords("textOff", "", offText);
    SharedPtr<Texture> texture;
    if (element.readTexture("texOnName", texture))
        setTexture(kOn, texture);
    if (element.readTexture("texOffName", texture))
        setTexture(kOff, texture);
    // Any other word means stacked.
    if (element.read("align", word))
        labels = word == "leftright" ? kBothSides : kStacked;
    // Starting from the present area or the whole widget lets a layout give just one corner: a top
    // left of (0.2, 0) alone leads to (0.2, 0) to (1, 1).
    AABB area = getCustomRect().valid ? getCustomRect() : AABB({0, 0}, {1, 1});
    const bool narrowed = element.read("interactionRectTopLeft", area.min);
    // The read comes before `narrowed`, because || would otherwise skip the second corner whenever
    // the first one was found.
    if (element.read("interactionRectBottomRight", area.max) || narrowed)
        setCustomRect(area);
    element.read("textColorRGB", textColor);
    if (element.read("textScale", textScale) && textScale == 0)
        textScale = 1;
    // Sets the state without _flip(), so the starting state isn't reported as a change.
    element.read("startOn", mOn);
    element.read("resetDelay", resetDelay);
    element.read("sound", sound);
}

}
