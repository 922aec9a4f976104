#pragma once

#include <string>

// How often an advertisement may appear after a level. Each device is in one of four buckets, which its
// identifier decides and which never changes.
namespace Fluvo::InterstitialRate {

int getBucket();   // of this device, 1 to 4
int chooseBucket(const std::string& vendorIdentifier);
bool isDue(int bucket, int attempt);
std::string getTrackingText(int bucket);   // "InterstitialRate:Every2ndAttempt"

}
