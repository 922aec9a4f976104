#pragma once

// Films that are watched for a reward, and the offers of the menu: what the game and whoever has them tell
// each other. See game/flow/VideoAdsHandler.h, which asks for the films.
namespace Fluvo::VideoOffers {

// The "internalID" that all messages about films carry.
enum Reward { kGift = 0, kDrop = 1, kMagnet = 2, kGate = 2, kPowerups = 3, kAdapter = 4, kMap = 4 };

enum Message {
    kShow = 1293,      // "placement"
    kWatched = 1294,   // to its end
    kFailed = 1295,
    kCanceled = 1296,
    kRewarded = 1297,    // what it was watched for is there
    kAsk = 1298,         // whether there is one
    kAnswer = 1299,      // "available"
    kAvailable = 1300,   // "available"; with the category of gates, for whoever asked

    // Offers, "tile" 0 to 3, lie as small signs on the menu: "pos" and "size", in pixels.
    kFindOffers = 1267,
    kOfferFound = 1272,   // "hasAd"
    kFindOffer = 1273,    // this one
    kOfferTapped = 1274,
    kShowOffer = 1275,
    kHideOffer = 1276,
    kPlaceOffer = 1277,
    kOffersChanged = 1288
};

// The "ID" of the notice that a film went wrong.
constexpr int kFailureNotice = 37;

}
