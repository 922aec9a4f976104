#pragma once

#include "publisher/base/PellValue.h"

#include <optional>
#include <string>
#include <string_view>

// The encodings that the publisher's servers and other games use.
namespace PellUtils {

std::string base64Encode(std::string_view bytes);   // a line break after every 64 letters, if more follow
std::string base64Decode(std::string_view text);    // skips all other characters

// Raw deflate data, without a zlib header.
std::string zlibDeflate(std::string_view bytes);
std::optional<std::string> zlibInflate(std::string_view bytes);   // nothing if it is damaged or incomplete

std::string md5(std::string_view bytes);   // in lower-case hexadecimal digits
std::string sha1(std::string_view bytes);
std::string rc4(std::string_view key, std::string_view bytes);   // encrypts and decrypts; needs a key

std::string generateUUID();   // "3f2504e0-4f89-41d3-9a0c-0305e82c3301"

std::string encodeURIComponent(std::string_view text);
std::string decodeURIComponent(std::string_view text);
std::string httpBodyFromParams(const PellFields& params);   // a=1&b=2

}
