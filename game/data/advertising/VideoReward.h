#pragma once

// What the player gets for watching a video: the "internalID" of all messages about it. Several rewards share
// a number, because each screen offers only one of them.
namespace Fluvo::VideoReward {

enum Id { kGift = 0, kDrop = 1, kMagnet = 2, kGate = 2, kPowerups = 3, kAdapter = 4, kMap = 4 };

}
