#pragma once

#include "publisher/base/PellSettings.h"

#include <string>

// Texts that the publisher's games of one player share: who he is, his session, what is installed. They are
// enciphered with the key that all those games know, the setting "store_key"; without it nothing is kept. For
// the storage thread.
class PellSharedDataStore {
public:
    explicit PellSharedDataStore(const PellSettings& settings);

    bool isAvailable() const { return !mKey.empty(); }
    std::string
    getItem(const std::string& name) const;   // empty when there is none, or none that can be read
    void setItem(const std::string& name, const std::string& text);

    static std::string encode(const std::string& key, const std::string& text);
    static std::string decode(const std::string& key, const std::string& text);

private:
    std::string mKey;
};
