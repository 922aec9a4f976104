/*
 * Fills and times the card at the start of a level. show() chooses the texts, the logo and the
 * duration, update() fades the card in and out and finally calls hide(). `mTimeLeft` alone decides
 * whether the card counts as shown. say() borrows the title label without setting that time, so
 * with no card shown its text stays until hide().
 */
#include "game/play/TitleCard.h"

#include "engine/core/StringHelper.h"
#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/levels/LevelInfo.h"
#include "game/data/progress/Collection.h"
#include "game/data/progress/LevelProgress.h"
#include "game/play/Demands.h"
#include "game/play/HeadsUpDisplay.h"
#include "game/play/Stage.h"

#include <algorithm>

namespace Fluvo {

using Tessaro::Widget_Label;
using Tessaro::TextManager::getString;

namespace {

constexpr float kSeconds = 1.8f;
// Until a level with rules is won. Digging hides the card.
constexpr float kSecondsForRule = 3.5f, kSecondsForTwoRules = 5.5f;
constexpr float kFadeSeconds = 0.15f;

enum Widgets {
    kTitle = 110,
    kNumber = 120,
    kCard = 130,
    kCardWithWords = 131,
    kDuckTray = 137,
    kWords = 500,
    kWordsAboveRule = 501,
    kRule = 502
};

struct Logo {
    int widget;
    const char* name;
};
// Indexed by the level's character, so the order must match those values.
constexpr Logo kFriendLogos[kCharacterCount] = {{4, "gubbo"}, {7, "grumbo"}, {8, "ferra"}};

// The type of the level goes first: a challenge that is also a mystery level gets the challenge
// logo.
Logo chooseLogo(const LevelDescription& level) {
    return level.type == kChallengeLevel ? Logo{6, "challenge"}
           : level.type == kDuckRush     ? Logo{5, "duckrush"}
           : level.isMystery()           ? Logo{9, "mysteryduck"}
                                         : kFriendLogos[level.character];
}

// The picture in the player's language, or the English one.
std::string fileOf(const Logo& logo) {
    const std::string name = std::string("/Fluvo/Textures/PFD2_logo_") + logo.name + "_";
    const std::string translated = name + Tessaro::TextManager::getCurrentLanguageCode() + ".webp";
    return Tessaro::FileManager::getInstancePtr()->fileExists(translated) ? translated : name + "en.webp";
}

}

// The description of a bonus challenge is used as it is, while the other titles are keys to look
// up. An empty title is possible, and show() copes with it.
std::string TitleCard::_getTitle() const {
    const LevelDescription& level = mStage.attempt.level();
    if (mStage.attempt.isForBonusChallenge())
        return GameSettings::getBonusChallenge(level.choice.bonusChallenge).description;
    if (level.name.empty())   // a draft in test play
        return level.type == kChallengeLevel ? getString("RESULT_DARE") : "";
    return getString(level.isMystery() ? "MYSTERYDUCK_PRE_DESC" : level.name);
}

std::string TitleCard::joinTexts(const std::string& keys, const char* between) {
    std::string words;
    // Empty keys and "NONE" leave no separator behind: "A,NONE,B" gives the texts of A and B with
    // one `between`.
    for (const std::string& key : Tessaro::StringHelper::split(keys, ','))
        if (!key.empty() && key != "NONE")
            words += (words.empty() ? "" : between) + getString(key);
    return words;
}

void TitleCard::show() {
    hide();
    const LevelDescription& level = mStage.attempt.level();
    const std::string title = _getTitle(), words = joinTexts(level.words),
                      rule = joinTexts(Demands(*mStage.world).describe(level.words), "\n");
    const bool hasBoth = !words.empty() && !rule.empty();
    if (title.empty() && words.empty() && rule.empty())
        return;
    const auto show = [this](int id, const std::string& text) {
        if (auto* label = mStage.widgets.getWidget<Widget_Label>(id)) {
            // say() may have moved the text.
            label->setDrawOffset({});
            label->setText(text);
            label->setVisible(!text.empty());
        }
    };
    show(kTitle, title);
    show(kNumber, GameSettings::getLevelHeading(level.number, level.isExpert()));
    // Without both, at most one of the two texts isn't empty, so adding them picks that one.
    show(kWords, hasBoth ? "" : words + rule);
    show(kWordsAboveRule, hasBoth ? words : "");
    show(kRule, hasBoth ? rule : "");

    const Logo logo = chooseLogo(level);
    mLogo = logo.widget;
    if (Tessaro::Widget* picture = mStage.widgets.getWidget(mLogo))
        picture->setTexture(0, Tessaro::TextureManager::getManager()->getTexture(fileOf(logo)));
    // Comes after hide(), which has hidden both cards and the logos, so that only one of each is
    // visible.
    mStage.setVisible({mLogo, words.empty() && rule.empty() ? kCard : kCardWithWords}, true);
    mTimeShown = 0;
    const bool hasRule = level.type != kNormalLevel || !words.empty() || !rule.empty();
    const bool isNewRule = hasRule && !GameSettings::isLevelCompleted(level.id);
    // A challenge not yet completed stays for 3.5 s, or 5.5 s if it has both words and a rule.
    // Once completed it takes 1.8 s, like a normal level without texts.
    mTimeLeft = !isNewRule ? kSeconds : hasBoth ? kSecondsForTwoRules : kSecondsForRule;
    _fade(0);
}

void TitleCard::hide() {
    mTimeLeft = 0;
    // The numbers 4 to 9 are the logos that chooseLogo() can return. A new logo has to be added
    // here too, or it would stay on the screen.
    mStage.setVisible(
        {4, 5, 6, 7, 8, 9, kTitle, kNumber, kCard, kCardWithWords, kWords, kWordsAboveRule, kRule}, false);
}

void TitleCard::say(const std::string& words) {
    auto* title = mStage.widgets.getWidget<Widget_Label>(kTitle);
    if (!title)
        return;
    title->setText(words);
    float bottom = 0;   // lower end of the widgets above the title: the ducks, and the reason of a loss
    for (int id : {int(kDuckTray), int(HeadsUpDisplay::kReason)})
        if (const Tessaro::Widget* above = mStage.widgets.getWidget(id); above && above->isVisible())
            bottom = std::max(bottom, above->getLocalPosition2D().y + above->getSize().y / 2);
    const Vector2 size = title->getSize();
    // The place is the middle of the widget, moved so that a text at its left edge is centered: on
    // a screen of 1000 with a title of 600 and a text of 200, it is 700. The widget then begins at
    // 400, and the text fills 400 to 600.
    const Vector2 place = {(mStage.widgets.getScreenSize().x + size.x - title->getTextSize().x) / 2,
                           bottom + size.y / 2};
    title->setDrawOffset(place - title->getLocalPosition2D());
    title->textColor = {};
    // A faded card may have left the label transparent.
    title->setOpacity(1);
    title->setVisible(true);
}

void TitleCard::update(float dt) {
    if (!isShown())
        return;
    mTimeShown += dt;
    mTimeLeft -= dt;
    // Matters for the longer cards: even if the player digs at once, they stay for 1.8 s, then
    // have 0.15 s left to fade out.
    if (mTimeShown > kSeconds && mStage.hasPlayerDug())
        mTimeLeft = std::min(mTimeLeft, kFadeSeconds);
    // Rises from 0 at the start and falls to 0 at the end. In between it is far above 1, which
    // _fade() clamps.
    if (isShown())
        _fade(std::min(mTimeShown, mTimeLeft) / kFadeSeconds);
    else
        hide();
}

void TitleCard::_fade(float strength) const {
    for (int id : {mLogo, int(kTitle), int(kNumber), int(kCard), int(kCardWithWords), int(kWords),
                   int(kWordsAboveRule), int(kRule)})
        if (Tessaro::Widget* widget = mStage.widgets.getWidget(id))
            widget->setOpacity(std::clamp(strength, 0.0f, 1.0f));
}

}
