#pragma once

#include "publisher/base/PellValue.h"

#include <optional>
#include <string>
#include <string_view>

// The forms in which the publisher's servers and its other games want bytes.
namespace PellUtils {

std::string base64Encode(std::string_view bytes);   // a line break after every 64 letters, if more follow
std::string base64Decode(std::string_view text);    // skips what is no letter of it

// Without any header around it.
std::string zlibDeflate(std::string_view bytes);
std::optional<std::string> zlibInflate(std::string_view bytes);   // nothing when it is broken or cut

std::string md5(std::string_view bytes);   // in lower-case hexadecimal digits
std::string sha1(std::string_view bytes);
std::string rc4(std::string_view key, std::string_view bytes);   // there and back

std::string generateUUID();   // "3f2504e0-4f89-41d3-9a0c-0305e82c3301"

std::string encodeURIComponent(std::string_view text);
std::string decodeURIComponent(std::string_view text);
std::string httpBodyFromParams(const PellFields& params);   // a=1&b=2

}
