/*
 * Stands in for an ad network, with pictures and films that are part of the game. Calls such as
 * load(), show() and findOffer() only leave a note, and update() acts on the notes once start()
 * has given a listener. Each format has at most one sheet, which slides in, slides out after
 * leave(), and is deleted and reported as closed only when it is gone. Fingers are tied to the
 * sheet or offer they first touched, so that a gesture is not shared with the game.
 */
#include "platform/advertising/HouseAds.h"

#include "engine/actions/NamedActionPlayer.h"
#include "engine/render/Projection.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/MoviePlayer.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/widgets/Widget_Animation.h"
#include "engine/ui/widgets/Widget_ProgressBar.h"
#include "game/data/Messages.h"
#include "game/flow/LevelLaunch.h"
#include "host/Window.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr struct {
    const char* name;
    const char* heading;
    const char* words;
    float size;   // scale of the character
} kAds[] = {{"gubbo", "HOUSE_SOAP", "HOUSE_SOAP_DESC", 0.8f},
            {"grumbo", "HOUSE_NAPS", "HOUSE_NAPS_DESC", 1.25f},
            {"ferra", "HOUSE_ORGAN", "HOUSE_ORGAN_DESC", 1.25f}};

constexpr const char* kFilms[] = {"location1_ferra", "location1_grumbo", "location1_gubbo"};

// The picture of the reward, which is in the middle of the ring while a film runs.
constexpr struct {
    const char* placement;
    const char* picture;
} kRewards[] = {{"gate", "lock_key.png"},
                {"visual", "PFD2_UI_sign_hint.webp"},
                {"magnet", "PFD2_UI_powerup_magnet.webp"},
                {"onedrop", "PFD2_UI_powerup_drop.webp"},
                {"adapter", "PFD2_UI_powerup_adapter.webp"}};

// Ids in the layout files. HouseSheet::contains() relies on 1 being the card, and no button may
// have the id 0, because takePressed() uses that for "none".
enum Widgets { kArea = 1, kStage = 3, kHeading = 4, kWords = 5, kIcon = 6, kClose = 9, kFriend = 10 };
enum FilmWidgets { kBar = 20, kReward = 21, kTake = 22 };
constexpr int kFrontLayer = 5;   // in front of the film
constexpr int kBannerHeight = 80;

// Indexed by Format, so the rows must keep the order of that enum.
constexpr struct {
    const char* layout;
    Vector2 hidden;
} kSheets[] = {
    {"HouseStrip", {0, 90}}, {"HouseSmall", {0, -270}}, {"HouseCard", {0, 1280}}, {"HouseFilm", {0, 1280}}};

const Host::Advertising::Report kReport = {
    .network = "house", .instance = "1", .revenue = 0, .precision = "exact"};

}

HouseAds::HouseAds() : MessageReceiver(kGameMessages) {}

// The film runs in the shared MoviePlayer and not in the sheet, so deleting the sheet alone would
// leave it playing.
HouseAds::~HouseAds() {
    if (mSheets[Video])
        MoviePlayer::getInstancePtr()->stop();
}

void HouseAds::updateConsent(bool, const Answer& answer) { answer(""); }

// Only the address is kept, so the listener must live at least until the last update().
void HouseAds::start(const Start&, Listener& listener) { mListener = &listener; }

// While a sheet of this format is still open, the wish waits and is opened after that sheet has
// gone. A second wish replaces the first.
void HouseAds::show(Format format, const std::string& placement) { mWanted[format] = placement; }

// The wish is dropped too, or the next update() would open the advertisement after all. An open
// sheet still has to slide out, so adClosed() follows later.
void HouseAds::hide(Format format) {
    mWanted[format].reset();
    if (mSheets[format])
        mSheets[format]->leave();
}

// Becomes 0 as soon as the strip starts to leave, not when it has gone.
int HouseAds::getBannerHeight() const {
    return mSheets[Banner] && !mSheets[Banner]->isLeaving() ? kBannerHeight : 0;
}

// Sheets

void HouseAds::_open(Format format) {
    // There must be a wish, which update() has checked. Taking it out keeps it from opening
    // another sheet when this one closes.
    const std::string placement = *std::exchange(mWanted[format], {});
    // Goes around the table: the fourth advertisement has 3 % 3 = 0 and shows the first row again.
    // Films advance this count as well.
    const auto& ad = kAds[mNext++ % int(std::size(kAds))];
    const std::string name = ad.name;
    mSheets[format] = std::make_unique<HouseSheet>(kSheets[format].layout, kSheets[format].hidden);
    HouseSheet& sheet = *mSheets[format];
    if (format == Video) {
        const auto reward = std::find_if(std::begin(kRewards), std::end(kRewards),
                                         [&](const auto& row) { return row.placement == placement; });
        if (reward != std::end(kRewards))
            sheet.paint(kReward, reward->picture);
        // Both flags may still be set from the film before. A stale mIsRewarded would withhold the
        // reward and let back() close the new film early.
        mHasFilmEnded = mIsRewarded = false;
        const char* film = kFilms[mNextFilm++ % int(std::size(kFilms))];
        MoviePlayer::getInstancePtr()->play(ScreenSettings::movieFile(film),
                                            SoundManager::getInstancePtr()->getMusicVolume() == 0);
    } else {
        sheet.write(kHeading, ad.heading);
        sheet.write(kWords, ad.words);
        sheet.paint(kStage, "house_" + name + ".webp");
        sheet.paint(kIcon, "PFD2_UI_ingame_icon_" + name + ".png");
        // A layout without this widget simply shows no character.
        if (auto* actor = dynamic_cast<Widget_Animation*>(sheet.find(kFriend))) {
            actor->setLocalScale({ad.size, ad.size, 1});
            actor->idleGroup = "IdleMain";
            actor->tappedGroup = "Tap";
            actor->loadActor("/Fluvo/Skeletons/MainMenu_" + name + ".skeleton",
                             "/Fluvo/Animations/MainMenu_MainMenu.xml", "MainMenu");
        }
    }
    mListener->adOpened(format, kReport);
}

void HouseAds::_close(Format format) {
    // These pointers would dangle once the sheet is deleted. touch() then returns false for the
    // rest of such a finger's gesture.
    std::erase_if(mFingers, [&](const auto& finger) { return finger.second == mSheets[format].get(); });
    mSheets[format].reset();
    if (format == Video) {
        MoviePlayer::getInstancePtr()->stop();
        // Otherwise the next film, even one without an offer, would mark this offer as opened.
        mOffer = -1;
    }
    // Comes last, so that a listener who calls back finds the sheet gone and can ask for the next
    // one.
    mListener->adClosed(format, kReport);
}

void HouseAds::update(float dt) {
    if (!mListener)
        return;
    for (int i = 0; i < kFormats; ++i) {
        const Format format = Format(i);
        // The flag is cleared before the call, so a load() from within adLoaded() is kept for the
        // next frame.
        if (std::exchange(mIsLoadDue[i], false))
            mListener->adLoaded(format, kReport);
        if (mWanted[i] && !mSheets[i])
            _open(format);
        if (!mSheets[i])
            continue;
        mSheets[i]->update(dt);
        // Both buttons only start the slide. The reward was already given when the film ended, so
        // kTake has nothing more to do.
        if (const int button = mSheets[i]->takePressed(); button == kClose || button == kTake)
            mSheets[i]->leave();
        if (mSheets[i]->isGone())
            _close(format);
    }
    if (mSheets[Video])
        _updateFilm();
    if (const int offer = std::exchange(mTapped, -1); offer >= 0) {
        // Remembered before the listener is told, because the film it may ask for opens in a later
        // update() and needs to know its offer.
        mOffer = offer;
        mListener->offerTapped(offer);
    }
    _answerSearches();
}

void HouseAds::_answerSearches() {
    // The set is emptied first, so that a findOffer() from within offerFound() doesn't change the
    // set during the loop. An offer whose film was watched to the end gets no answer for as long
    // as this object lives.
    for (const int offer : std::exchange(mSearched, {}))
        if (!mOpened.contains(offer))
            mListener->offerFound(offer);
}

// Films

bool HouseAds::messageRx(Message& message) {
    // Only noted here and handled by the next update(). The end of a film that plays elsewhere in
    // the game is ignored, because there is no Video sheet then.
    mHasFilmEnded = mHasFilmEnded || (message.id == Messages::kMovieEnded && mSheets[Video]);
    return false;
}

void HouseAds::_updateFilm() {
    if (auto* bar = dynamic_cast<Widget_ProgressBar*>(mSheets[Video]->find(kBar)))
        bar->setValue(MoviePlayer::getInstancePtr()->getProgress());
    // mHasFilmEnded stays true until the next film, so mIsRewarded makes sure that the reward is
    // given once.
    if (mHasFilmEnded && !std::exchange(mIsRewarded, true))
        _endFilm();
}

void HouseAds::_endFilm() {
    HouseSheet& sheet = *mSheets[Video];
    // The HouseFilm layout must contain these three widgets, which are used without a check.
    sheet.find(kBar)->setVisible(false);
    sheet.find(kClose)->setVisible(false);
    sheet.find(kTake)->setVisible(true);
    sheet.write(kHeading, "HOUSE_FILM_OVER");
    sheet.widgets().getActions().play("Over");
    mOpened.insert(mOffer);
    mListener->adRewarded();
}

// Picture

void HouseAds::draw() {
    // The signs belong to the game's screen, so they vanish while an interstitial or a film covers
    // it.
    if (!mSigns.empty() && !coversGame()) {
        const SharedPtr<Texture> parcel =
            TextureManager::getManager()->getTexture("/Fluvo/Textures/house_parcel.webp");
        useScreenProjection();
        mBatch.start(BatchMode::InOrder);
        for (const auto& [offer, place] : mSigns)
            mBatch.drawQuad(parcel, {.centre = {place.x, place.y}, .size = {place.width, place.height}});
        mBatch.flush();
    }
    for (const auto& sheet : mSheets) {
        if (!sheet)
            continue;
        if (sheet != mSheets[Video]) {
            sheet->draw(mBatch);
            continue;
        }
        // The film goes between the layers of its sheet: first layers 0 to 4, then the picture in
        // the rectangle of kStage, then the layers from 5 on. Each part is flushed before the
        // next, which keeps this order.
        sheet->draw(mBatch, 0, kFrontLayer - 1);
        const AABB screen = sheet->find(kStage)->getDrawRect();
        mBatch.start(BatchMode::InOrder);
        MoviePlayer::getInstancePtr()->draw(mBatch, {screen.min, screen.size()});
        mBatch.flush();
        sheet->draw(mBatch, kFrontLayer);
    }
}

// Fingers

HouseSheet* HouseAds::_getTop() const {
    return mSheets[Video] ? mSheets[Video].get() : mSheets[Interstitial].get();
}

bool HouseAds::_takeFinger(int finger, Vector2 place) {
    // A sheet that covers the game takes the finger wherever it comes down. The small ones take it
    // only on their card.
    HouseSheet* sheet = _getTop();
    for (int i = Banner; !sheet && i <= Rectangle; ++i)
        if (mSheets[i] && mSheets[i]->contains(place))
            sheet = mSheets[i].get();
    const auto sign = std::find_if(mSigns.begin(), mSigns.end(), [&](const auto& entry) {
        const Place& at = entry.second;
        // x and y are the centre of the sign: at x = 100 with a width of 60, it reaches from 70 to
        // 130.
        return std::fabs(place.x - at.x) < at.width / 2 && std::fabs(place.y - at.y) < at.height / 2;
    });
    if (!sheet && sign == mSigns.end())
        return false;
    mFingers[finger] = sheet;
    if (sheet)
        sheet->widgets().touchDown(finger, place);
    else
        mTapped = sign->first;
    return true;
}

// A finger that came down beside the advertisements belongs to the game until it is lifted.
bool HouseAds::touch(const Host::Event& event) {
    // Events carry shares of the screen: 0.5 on a width of 1000 pixels is 500.
    const Vector2 place = Vector2(event.x, event.y) * screenMetrics().size;
    if (event.kind == Host::Event::TouchDown)
        return _takeFinger(event.finger, place);
    const auto found = mFingers.find(event.finger);
    if (found == mFingers.end())
        return false;
    HouseSheet* sheet = found->second;
    if (event.kind == Host::Event::TouchMoved) {
        if (sheet)
            sheet->widgets().touchMoved(event.finger, place, place);
    } else {
        mFingers.erase(found);
        if (sheet)
            sheet->widgets().touchUp(event.finger, place);
    }
    // Also true for a finger on an offer, which has no sheet, so that the game doesn't see half a
    // gesture.
    return true;
}

bool HouseAds::back() {
    HouseSheet* top = _getTop();
    // A film can be left while its close button is visible, or after the reward, when that button
    // is hidden.
    if (top && (top->find(kClose)->isVisible() || (top == mSheets[Video].get() && mIsRewarded)))
        top->leave();
    // True even if the sheet stays, so that the game underneath doesn't react to the key.
    return top != nullptr;
}

}
