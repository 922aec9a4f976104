#include "engine/core/StringHelper.h"

#include <algorithm>
#include <iterator>

namespace Tessaro::StringHelper {

std::vector<std::string> split(std::string_view text, char delimiter) {
    std::vector<std::string> pieces;
    while (!text.empty()) {
        std::size_t end = text.find(delimiter);
        pieces.emplace_back(text.substr(0, end));
        text.remove_prefix(end == text.npos ? text.size() : end + 1);
    }
    return pieces;
}

std::string toLowerCase(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z')
            c += 'a' - 'A';
    return lower;
}

bool startsWith(std::string_view text, std::string_view prefix) { return text.starts_with(prefix); }

std::string removePrefix(const std::string& text, std::string_view prefix) {
    return startsWith(text, prefix) ? text.substr(prefix.size()) : text;
}

bool contains(std::string_view text, std::string_view part) { return text.find(part) != text.npos; }

bool isYes(std::string_view word) {
    constexpr std::string_view kYes[] = {"true", "True", "TRUE", "yes", "Yes", "YES"};
    return std::ranges::find(kYes, word) != std::end(kYes);
}

std::string getExtension(std::string_view name) {
    std::size_t dot = name.rfind('.');
    return std::string(dot == name.npos ? "" : name.substr(dot));
}

std::string removeExtension(std::string_view name) { return std::string(name.substr(0, name.rfind('.'))); }

std::string changeExtension(std::string_view name, std::string_view extension) {
    return removeExtension(name).append(extension);
}

std::string getDirectory(std::string_view path) { return std::string(path.substr(0, path.rfind('/') + 1)); }

std::string getParentDirectory(std::string_view path) {
    if (path.find('/') == path.npos)
        return std::string(path);
    if (path.back() == '/')
        return getParentDirectory(path.substr(0, path.size() - 1));
    return getDirectory(path);
}

std::string dirname(std::string_view path) { return std::string(path.substr(0, path.rfind('/'))); }

std::string basename(std::string_view path) { return std::string(path.substr(path.rfind('/') + 1)); }

std::string appendPath(std::string_view directory, std::string_view relative) {
    if (directory.ends_with('/'))
        directory.remove_suffix(1);
    if (relative.starts_with('/'))
        relative.remove_prefix(1);
    return std::string(directory).append("/").append(relative);
}

std::string replaceTokens(std::string_view text, const PropertyList& values) {
    std::string result;
    bool afterPercent = text.starts_with('%');
    for (const std::string& piece : split(text, '%')) {
        std::string_view rest = piece;
        if (afterPercent && rest.starts_with(' ')) {
            result += '%';
        } else if (afterPercent && !rest.empty()) {
            for (const auto& [key, value] : values)
                if (!key.empty() && key[0] == rest[0]) {
                    result += value.asString();
                    rest.remove_prefix(1);
                    break;
                }
        }
        result += rest;
        afterPercent = true;
    }
    return result;
}

std::uint32_t takeCharacter(std::string_view& text) {
    if (text.empty())
        return 0;
    auto byte = [&](std::size_t i) { return static_cast<unsigned char>(text[i]); };
    unsigned char first = byte(0);
    std::size_t length = first < 0x80             ? 1
                         : (first & 0xE0) == 0xC0 ? 2
                         : (first & 0xF0) == 0xE0 ? 3
                         : (first & 0xF8) == 0xF0 ? 4
                                                  : 0;
    bool whole = length > 0 && length <= text.size();
    std::uint32_t character = length == 1 ? first : first & (0xFF >> (length + 1));
    for (std::size_t i = 1; whole && i < length; ++i) {
        whole = (byte(i) & 0xC0) == 0x80;
        character = character << 6 | (byte(i) & 0x3F);
    }
    text.remove_prefix(whole ? length : 1);
    return whole ? character : 0xFFFD;
}

}
