#pragma once

#include <string>

// How often an advertisement may come after a level. Chance puts each device into one of four buckets, for
// good.
namespace Fluvo::InterstitialRate {

int getBucket();   // of this device, 1 to 4
int chooseBucket(const std::string& vendorIdentifier);
bool isDue(int bucket, int attempt);
std::string getTrackingText(int bucket);   // "InterstitialRate:Every2ndAttempt"

}
