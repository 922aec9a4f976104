#pragma once

#include "publisher/base/PellSettings.h"

#include <string>

// Texts that the publisher's games share: the player's data, their session and the list of installed games.
// They are encrypted with the setting "store_key", which all these games know. Without it, nothing is stored.
// For the storage thread.
class PellSharedDataStore {
public:
    explicit PellSharedDataStore(const PellSettings& settings);

    bool isAvailable() const { return !mKey.empty(); }
    // Empty if there is none, or if it can't be read.
    std::string getItem(const std::string& name) const;
    void setItem(const std::string& name, const std::string& text);

    static std::string encode(const std::string& key, const std::string& text);
    static std::string decode(const std::string& key, const std::string& text);

private:
    std::string mKey;
};
