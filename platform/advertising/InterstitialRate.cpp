/*
 * Sorts devices into weighted buckets and tells from the bucket whether an attempt brings an
 * advertisement. getBucket() chooses once and stores the number, and chooses again only if the
 * stored number is not valid. isDue() and getTrackingText() take that number and also cope with an
 * unknown one.
 */
#include "platform/advertising/InterstitialRate.h"

#include "host/Device.h"
#include "host/Preferences.h"

#include <cstdint>
#include <iterator>

namespace Fluvo::InterstitialRate {

namespace {

constexpr const char* kKey = "InterstitialRateBucket";

struct Bucket {
    unsigned weight;   // percent of all devices
    int attempts;      // an advertisement is due after this many
    const char* name;
};
// Devices store the position in this table, counted from 1, so moving a row would move devices to
// another rate.
constexpr Bucket kBuckets[] = {{10, 5, "Every5thAttempt"},
                               {5, 15, "Every15thAttempt"},
                               {5, 25, "Every25thAttempt"},
                               {80, 2, "Every2ndAttempt"}};
constexpr int kBucketCount = int(std::size(kBuckets));

const Bucket* find(int bucket) {
    return bucket >= 1 && bucket <= kBucketCount ? &kBuckets[bucket - 1] : nullptr;
}

}

int getBucket() {
    Host::Preferences& preferences = Host::preferences();
    int bucket = preferences.getInt(kKey);
    if (!find(bucket)) {
        bucket = chooseBucket(Host::Device::identifierForVendor());
        preferences.setInt(kKey, bucket);
        preferences.synchronize();
    }
    return bucket;
}

int chooseBucket(const std::string& vendorIdentifier) {
    std::uint64_t hash = 5381;
    for (const unsigned char c : vendorIdentifier + kKey)
        hash = hash * 33 + c;
    unsigned sum = 0;
    for (const Bucket& bucket : kBuckets)
        sum += bucket.weight;
    // With weights 10, 5, 5 and 80, place 12 passes the first bucket, leaving 2, which is below 5:
    // bucket 2. As place is below the sum, the loop ends within the table.
    auto place = unsigned(hash % sum);
    int chosen = 1;
    for (; place >= kBuckets[chosen - 1].weight; ++chosen)
        place -= kBuckets[chosen - 1].weight;
    return chosen;
}

bool isDue(int bucket, int attempt) {
    const Bucket* found = find(bucket);
    // Attempt 0 is never due. An unknown bucket counts as the last one, so attempts 2, 4 and 6 are
    // due.
    return attempt != 0 && attempt % (found ? found->attempts : kBuckets[kBucketCount - 1].attempts) == 0;
}

std::string getTrackingText(int bucket) {
    const Bucket* found = find(bucket);
    return std::string("InterstitialRate:") + (found ? found->name : "Unknown");
}

}
