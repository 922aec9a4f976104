/*
 * Draws the level's ducks as a centred row of pictures on a tray that grows with it, followed by
 * signs for the level's demands. _look() takes a snapshot of the ducks into mSlots, and the other
 * methods draw from that. levelStarted() and kindsChanged() rebuild the whole row, while update()
 * redraws only the places whose state has changed. update() also writes the number of won ducks to
 * mStage.ducks, which DuckRush and AttemptRecords read.
 */
#include "game/play/DuckRow.h"

#include "engine/render/TextureManager.h"
#include "engine/scene/CurveManager.h"
#include "engine/ui/actions/Action_NodeScaleByCurve.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/play/Stage.h"
#include "game/world/LevelObjects.h"
#include "game/world/winning/LevelChallenges.h"
#include "game/world/winning/LevelRules.h"

#include <algorithm>

namespace Fluvo {

using Tessaro::Widget_Label;

namespace {

enum Widgets {
    kTrayLeft = 136,
    kTrayMiddle = 137,
    kTrayRight = 138,
    kFirstDuck = 140,
    kThen = 163,   // an arrow from the ducks to the friend
    kFriend = 164,
    kNoBang = 165
};
// Each place has its own widget, with IDs from kFirstDuck on, here 140 to 149.
constexpr int kMostDucks = 10;

// By the categories of ducks that LevelChallenges::countDucks() takes.
struct Pictures {
    const char* empty;
    const char* won;
    // Stays in use unless an entry names a third picture, as those of the mystery ducks do.
    const char* lost = "hud_skull.png";
};
constexpr Pictures kPictures[] = {
    {"PFD2_ferra_duck_hud_empty.png", "PFD2_ferra_duck_hud_filled.png"},
    {"PFD2_duck_hud_empty.png", "PFD2_duck_hud_filled.png"},
    {"PFD2_grumbo_duck_empty.png", "PFD2_grumbo_duck_hud_filled.png"},
    {"PFD2_DUCK_InGame_ferra_mega_duck_hud_empty.png", "PFD2_DUCK_InGame_ferra_mega_duck_filled.png"},
    {"PFD2_DUCK_InGame_mega_duck_hud_empty.png", "PFD2_DUCK_InGame_mega_duck_filled.png"},
    {"PFD2_DUCK_InGame_grumbo_mega_duck_hud_empty.png", "PFD2_DUCK_InGame_grumbo_mega_duck_filled.png"},
    {"PFD2_DUCK_InGame_ferra_duckling_hud_empty.png", "PFD2_DUCK_InGame_ferra_duckling_filled.png"},
    {"PFD2_DUCK_InGame_duckling_hud_empty.png", "PFD2_DUCK_InGame_duckling_filled.png"},
    {"PFD2_DUCK_InGame_grumbo_duckling_hud_empty.png", "PFD2_DUCK_InGame_grumbo_duckling_filled.png"},
    {"PFD2_DUCK_InGame_ferra_mystery_duck_hud_empty.png", "PFD2_DUCK_InGame_ferra_mystery_duck_filled.png",
     "ducky_hud_skull.png"},
    {"PFD2_DUCK_InGame_mystery_duck_hud_empty.png", "PFD2_DUCK_InGame_mystery_duck_filled.png",
     "ducky_hud_skull.png"},
    {"PFD2_DUCK_InGame_grumbo_mystery_duck_hud_empty.png", "PFD2_DUCK_InGame_grumbo_mystery_duck_filled.png",
     "ducky_hud_skull.png"},
    {"note_empty_hud.png", "note_sung_hud.png"},
};
constexpr int kKinds = int(std::size(kPictures));
// Positions in kPictures: 0 to 2 are plain ducks, 3 to 5 mega ducks, and 12 is the note. They have
// to be adjusted when entries are inserted before them.
constexpr int kLastPlain = 2, kLastMega = 5, kNote = 12;

// Each note has a colour of its own, light enough for the tray.
constexpr Tessaro::Color kNoteColors[] = {{255, 128, 118, 255}, {255, 190, 104, 255}, {226, 240, 96, 255},
                                          {150, 214, 255, 255}, {255, 150, 222, 255}, {196, 156, 255, 255}};

// In pixels of a screen that is 720 pixels wide.
constexpr float kStep = 70;
constexpr float kTrayEnd = 52;       // from the middle of the last duck to the tray's end
constexpr float kLongestRow = 396;   // from the middle of the first picture to that of the last

struct Sign {
    int widget;
    float step;   // distance from the middle of the previous picture
};

// Lists the signs from left to right, the first measured from the last duck. With allDucks and
// noExplosion, they take 46 + 44 + 66 = 156 pixels of the row.
std::vector<Sign> signsOf(const Demands& demands) {
    std::vector<Sign> signs;
    if (demands.allDucks || demands.allNotes)
        signs = {{kThen, 46}, {kFriend, 44}};
    if (demands.noExplosion)
        signs.push_back({kNoBang, 66});
    return signs;
}

}

// Within a kind, won ducks come first and lost ones last, so a place doesn't stand for a
// particular duck. Five ducks with two won and one lost give Won, Won, Empty, Empty, Lost. Ducks
// beyond the tenth get no place.
std::vector<DuckRow::Slot> DuckRow::_look() const {
    std::vector<Slot> slots;
    const LevelChallenges& referee = mStage.world->challenges();
    for (int kind = 0; kind < kKinds; ++kind) {
        const int count = referee.countDucks(kind);
        const int won = referee.countCollectedDucks(kind), lost = referee.countLostDucks(kind);
        for (int i = 0; i < count && int(slots.size()) < kMostDucks; ++i)
            slots.push_back({kind, i < won             ? Won
                                   : mDemands.noDuck   ? Asleep   // or spoiled, which also counts as won
                                   : i >= count - lost ? Lost
                                                       : Empty});
    }
    // Here place i does stand for note i, so the states from the counts are replaced. A missing
    // note keeps the state it got above.
    if (mStage.world->getRules().isMelody)   // a melody's notes are shown in their order
        for (std::size_t i = 0; i < std::min(slots.size(), mStage.world->objects().ducks().size()); ++i)
            if (const auto& note = mStage.world->objects().ducks()[i])
                slots[i].state = note->getState() == StarSeed::IsFull      ? Won
                                 : note->getState() == StarSeed::IsSpoiled ? Lost
                                                                           : Empty;
    return slots;
}

void DuckRow::levelStarted() {
    mWon = mLost = 0;
    // Has to come before kindsChanged(), because _look() and _layOut() depend on the demands.
    mDemands = Demands(*mStage.world);
    kindsChanged();
}

void DuckRow::kindsChanged() {
    mStage.timeline.clearTrack(Stage::kDucks);   // also restores the size of bouncing pictures
    mSlots = _look();
    _layOut();
    for (int i = 0; i < int(mSlots.size()); ++i)
        _show(i);
    _showSigns();
}

void DuckRow::update() {
    const LevelChallenges& referee = mStage.world->challenges();
    const int won = referee.countCollectedDucks(), lost = referee.countLostDucks();
    // Comparing the two totals is enough to skip all picture work in frames in which no duck was
    // won or lost.
    if (won == mWon && lost == mLost)
        return;
    mStage.ducks = mWon = won;
    mLost = lost;
    const std::vector<Slot> before = std::exchange(mSlots, _look());
    // If the won ducks of a kind go from two to three, only its third place changes and bounces.
    // Places that didn't exist before count as changed.
    for (int i = 0; i < int(mSlots.size()); ++i)
        if (i >= int(before.size()) || mSlots[i].state != before[i].state) {
            _show(i);
            bounce(i);
        }
    _showSigns();
    if (_isFriendsTurn())
        _bounce(kFriend);
}

// Also true for an empty row if the level demands all ducks or notes, since all_of() accepts an
// empty list.
bool DuckRow::_isFriendsTurn() const {
    return (mDemands.allDucks || mDemands.allNotes) &&
           std::ranges::all_of(mSlots, [](const Slot& slot) { return slot.state == Won; });
}

// The friend is pale until all ducks that must come first are full.
void DuckRow::_showSigns() const {
    constexpr float kPale = 0.4f;
    constexpr const char* kHeads[kCharacterCount] = {"gubbo", "grumbo", "ferra"};
    if (auto* head = mStage.widgets.getWidget<Widget_Label>(kFriend))
        head->setTexture(0, Tessaro::TextureManager::getManager()->getTexture(
                                std::string("/Fluvo/Textures/PFD2_logo_") +
                                kHeads[mStage.world->character()] + "_en.webp"));
    // Paleness multiplies the opacity of the row. At 0.5, a waiting friend gets 0.5 * 0.4 = 0.2,
    // while the sign against explosions gets 0.5, because it waits for nothing.
    for (const int id : {kThen, kFriend, kNoBang})
        if (Tessaro::Widget* sign = mStage.widgets.getWidget(id))
            sign->setOpacity(mOpacity * (id == kNoBang || _isFriendsTurn() ? 1 : kPale));
}

Tessaro::Vector2 DuckRow::getPlace(int duck) const {
    const Tessaro::Widget* icon = mStage.widgets.getWidget(kFirstDuck + duck);
    return icon ? icon->getWorldPosition2D() : Tessaro::Vector2();
}

// Centres ducks and signs together on the middle of the tray. Three ducks with allDucks have a
// step of 70 and 90 pixels of signs, so half is (140 + 90) / 2 = 115. The ducks stand at -115, -45
// and 25, the arrow at 71 and the friend at 115, each multiplied by unit.
void DuckRow::_layOut() const {
    const float unit = mStage.widgets.getScreenSize().x / 720;
    const std::vector<Sign> signs = signsOf(mDemands);
    float ofSigns = 0;
    for (const Sign& sign : signs)
        ofSigns += sign.step;
    const int count = int(mSlots.size());
    // Signs take their room from the ducks. Ten ducks without signs get 396 / 9 = 44 instead of
    // 70.
    const float step = count > 1 ? std::min(kStep, (kLongestRow - ofSigns) / float(count - 1)) : 0;
    // Pictures shrink later than their distance does: they keep full size down to a step of 56,
    // and a step of 44 gives about 0.79.
    const float scale = step > 0 ? std::min(1.0f, step / kStep * 1.25f) : 1;
    const float half = (step * float(std::max(count - 1, 0)) + ofSigns) / 2;
    Tessaro::Widget* left = mStage.widgets.getWidget(kTrayLeft);
    Tessaro::Widget* between = mStage.widgets.getWidget(kTrayMiddle);
    Tessaro::Widget* right = mStage.widgets.getWidget(kTrayRight);
    if (!left || !between || !right)
        return;
    const float middle = between->getLocalPosition2D().x;
    for (int i = 0; i < kMostDucks; ++i)
        if (Tessaro::Widget* icon = mStage.widgets.getWidget(kFirstDuck + i)) {
            // The height comes from the authored position, so repeated layouts don't add up.
            icon->setLocalPosition({middle + (step * float(i) - half) * unit, icon->getAuthoredPosition().y});
            icon->setLocalScale({scale, scale});
        }
    // This is the middle of the last duck, from which the signs count their steps.
    float place = half - ofSigns;
    for (const Sign& sign : signs) {
        place += sign.step;
        if (Tessaro::Widget* icon = mStage.widgets.getWidget(sign.widget))
            icon->setLocalPosition({middle + place * unit, icon->getAuthoredPosition().y});
    }

    // The tray's outer edge lies kTrayEnd beyond the last picture, and `end` is the middle of the
    // end piece. With half = 115, unit = 1 and a left piece 40 wide, end is 167 - 20 = 147 and
    // inner is 254. Taking inner from the rounded value lets the pieces meet; it relies on both
    // end pieces being equally wide.
    const float end = std::round((half + kTrayEnd) * unit - left->getSize().x / 2);
    const float inner = 2 * end - left->getSize().x;
    left->setLocalPosition({middle - end, left->getLocalPosition2D().y});
    right->setLocalPosition({middle + end, right->getLocalPosition2D().y});
    between->setSize({inner, between->getSize().y});
}

void DuckRow::_show(int index) const {
    auto* icon = mStage.widgets.getWidget<Widget_Label>(kFirstDuck + index);
    if (!icon)
        return;
    const auto& [kind, state] = mSlots[std::size_t(index)];
    const Pictures& pictures = kPictures[kind];
    const bool isNight = mStage.attempt.level().isExpert();   // then ducks wear caps
    // The state is checked before the kind, so caps appear only on plain and mega ducks that were
    // won. Other kinds keep their usual picture at night.
    const char* file = state == Lost                   ? pictures.lost
                       : state == Asleep               ? "hud_duck_asleep.png"
                       : state != Won                  ? pictures.empty
                       : isNight && kind <= kLastPlain ? "PFD2_UI_global_button_duckcount_expert.png"
                       : isNight && kind <= kLastMega  ? "hud_mega_duck_at_night.png"
                                                       : pictures.won;
    icon->setTexture(
        0, Tessaro::TextureManager::getManager()->getTexture(std::string("/Fluvo/Textures/") + file));
    // Colours repeat after six notes, so the seventh looks like the first. Other ducks get the
    // default colour, because the same widget may have shown a note before.
    icon->textureColor = kind == kNote ? kNoteColors[index % int(std::size(kNoteColors))] : Tessaro::Color();
}

void DuckRow::bounce(int duck) const { _bounce(kFirstDuck + duck); }

void DuckRow::_bounce(int widget) const {
    if (Tessaro::Widget* icon = mStage.widgets.getWidget(widget))
        mStage.timeline.add<Tessaro::Action_NodeScaleByCurve>(
            Stage::kDucks, *icon,
            Tessaro::CurveManager::getManager()->getCurve("/Fluvo/Curves/one_to_one_bounce_fade.xml"), 1.0f,
            0.5f);
}

void DuckRow::setOpacity(float opacity) {
    mOpacity = opacity;
    for (int id = kTrayLeft; id < kFirstDuck + kMostDucks; ++id)
        if (Tessaro::Widget* widget = mStage.widgets.getWidget(id))
            widget->setOpacity(opacity);
    // The signs aren't in the range of IDs above, and they need their own paleness on top of
    // mOpacity.
    _showSigns();
}

// kindsChanged() doesn't touch visibility, so this has to be called again when the number of
// places or the demands change. Signs are first all hidden, then those the level demands are
// shown.
void DuckRow::setVisible(bool visible) const {
    const bool hasDucks = visible && !mSlots.empty();
    mStage.setVisible({kTrayLeft, kTrayMiddle, kTrayRight}, hasDucks);
    for (int i = 0; i < kMostDucks; ++i)
        mStage.setVisible({kFirstDuck + i}, visible && i < int(mSlots.size()));
    mStage.setVisible({kThen, kFriend, kNoBang}, false);
    for (const Sign& sign : signsOf(mDemands))
        mStage.setVisible({sign.widget}, hasDucks);
}

}
