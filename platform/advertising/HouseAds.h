#pragma once

#include "engine/core/Message.h"
#include "host/Advertising.h"
#include "platform/advertising/HouseSheet.h"

#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

namespace Fluvo {

// Advertisements and films with the game's own characters, for developers who want to see every place where
// an advertisement may appear. They appear with "advertising=house" in the player's config.txt.
class HouseAds final : public Host::Advertising, Tessaro::MessageReceiver {
public:
    HouseAds();
    ~HouseAds() override;

    bool exists() const override { return true; }
    bool isReachable() const override { return true; }   // its pictures are part of the game

    // These advertisements need no consent, because they collect nothing about the player.
    void updateConsent(bool isUnderAge, const Answer& answer) override;
    void showPrivacyOptions(const Answer& answer) override { answer("the house keeps nothing"); }
    bool mayRequestAds() const override { return true; }
    void start(const Start& start, Listener& listener) override;

    void load(Format format) override { mIsLoadDue[format] = true; }
    bool isReady(Format) const override { return mListener != nullptr; }
    void show(Format format, const std::string& placement) override;
    void hide(Format format) override;
    int getBannerHeight() const override;

    void findOffer(int offer) override { mSearched.insert(offer); }
    void showOffer(int offer, const Place& place) override { mSigns[offer] = place; }
    void hideOffer(int offer) override { mSigns.erase(offer); }

    void update(float dt) override;
    void draw() override;
    bool touch(const Host::Event& event) override;
    bool back() override;
    bool coversGame() const override { return mSheets[Interstitial] || mSheets[Video]; }

private:
    static constexpr int kFormats = Video + 1;

    bool messageRx(Tessaro::Message& message) override;
    void _open(Format format);
    void _close(Format format);
    void _updateFilm();
    void _endFilm();
    void _answerSearches();
    bool _takeFinger(int finger, Tessaro::Vector2 place);
    HouseSheet* _getTop() const;

    Listener* mListener = nullptr;   // null before start()
    bool mIsLoadDue[kFormats] = {};
    std::optional<std::string> mWanted[kFormats];   // placements of advertisements to open
    std::unique_ptr<HouseSheet> mSheets[kFormats];
    int mNext = 0;   // how many advertisements were shown
    int mNextFilm = 0;
    bool mHasFilmEnded = false;
    bool mIsRewarded = false;

    std::set<int> mSearched, mOpened;   // offers
    std::map<int, Place> mSigns;
    int mTapped = -1;
    int mOffer = -1;   // the offer that the film belongs to

    std::map<int, HouseSheet*> mFingers;   // the sheet that each finger touched first; null: an offer
    Tessaro::SpriteBatch mBatch;
};

}
