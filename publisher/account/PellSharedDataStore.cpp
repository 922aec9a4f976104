/*
 * Keeps texts in the keychain, encrypted, then compressed, then turned into Base64. Reading undoes
 * these steps in reverse, and data that can't be decompressed gives an empty text rather than an
 * error.
 */
#include "publisher/account/PellSharedDataStore.h"

#include "host/Keychain.h"
#include "publisher/base/PellEncoding.h"
#include "publisher/base/PellLog.h"

namespace {

constexpr std::size_t kLengthBytes = 2;   // the text's length, which is stored in front of it

}

PellSharedDataStore::PellSharedDataStore(const PellSettings& settings)
    : mKey(settings["store_key"].getText()) {
    if (!isAvailable())
        PellLog::warning("No keychain available to store data. Sessions will not be saved.");
}

std::string PellSharedDataStore::getItem(const std::string& name) const {
    return isAvailable() ? decode(mKey, Host::Keychain::find(name)) : "";
}

void PellSharedDataStore::setItem(const std::string& name, const std::string& text) {
    // An unchanged text isn't written again. Setting an empty text for a missing item writes
    // nothing either, because getItem() returns the same empty text.
    if (isAvailable() && getItem(name) != text && !Host::Keychain::store(name, encode(mKey, text)))
        PellLog::warning("Couldn't update the Keychain Item.");
}

std::string PellSharedDataStore::encode(const std::string& key, const std::string& text) {
    // The low byte comes first: a text of 300 bytes starts with 44 and 1, as 300 = 1 * 256 + 44.
    const std::string record = {char(text.size()), char(text.size() >> 8)};
    return PellUtils::base64Encode(PellUtils::zlibDeflate(PellUtils::rc4(key, record + text)));
}

std::string PellSharedDataStore::decode(const std::string& key, const std::string& text) {
    if (text.empty())
        return "";
    const std::optional<std::string> bytes = PellUtils::zlibInflate(PellUtils::base64Decode(text));
    if (!bytes) {
        PellLog::debug("Couldn't decompress KeyStore data");
        return "";
    }
    // RC4 is its own inverse, so the same call decrypts. The stored length is skipped, not
    // compared.
    const std::string record = PellUtils::rc4(key, *bytes);
    return record.size() < kLengthBytes ? "" : record.substr(kLengthBytes);
}
