#pragma once

// Films that are watched for a reward: what the game asks whoever plays them, and hears from him. All of it
// is about the reward named by "internalID".
namespace Fluvo::VideoOffers {

enum Reward { kGate = 2 };
enum Message {
    kShow = 1293,
    kWatched = 1294,
    kRewarded = 1297,   // the same, from whoever counts films
    kAsk = 1298,        // whether there is one
    kAnswer = 1299      // "available"
};

}
