#include "publisher/base/PellValue.h"

#include <algorithm>
#include <charconv>
#include <cmath>

namespace {

constexpr int kDeepest = 100;   // levels of nested values

// The number of bytes of the text's first character; 0 if it isn't UTF-8.
std::size_t characterLength(std::string_view text) {
    const auto first = static_cast<unsigned char>(text.front());
    const std::size_t length = first < 0x80   ? 1
                               : first < 0xc2 ? 0
                               : first < 0xe0 ? 2
                               : first < 0xf0 ? 3
                               : first < 0xf5 ? 4
                                              : 0;
    if (length > text.size())
        return 0;
    for (std::size_t i = 1; i < length; ++i)
        if ((text[i] & 0xc0) != 0x80)
            return 0;
    return length;
}

// Replaces bytes that aren't UTF-8, because a server would refuse a whole request for one broken name.
void printText(std::string& json, std::string_view text) {
    json += '"';
    while (!text.empty()) {
        const char letter = text.front();
        const std::size_t length = characterLength(text);
        if (length == 0) {
            json += "\\ufffd";
        } else if (letter == '"' || letter == '\\') {
            json += '\\';
            json += letter;
        } else if (length == 1 && letter < ' ') {
            constexpr char kDigits[] = "0123456789abcdef";
            json += "\\u00";
            json += kDigits[letter >> 4];
            json += kDigits[letter & 15];
        } else {
            json += text.substr(0, length);
        }
        text.remove_prefix(std::max<std::size_t>(length, 1));
    }
    json += '"';
}

struct Printer {
    std::string& json;

    void operator()(std::monostate) { json += "null"; }
    void operator()(bool value) { json += value ? "true" : "false"; }
    void operator()(std::int64_t value) { json += std::to_string(value); }
    void operator()(double value) {
        if (!std::isfinite(value)) {
            json += "null";   // JSON has no infinity and NaN
            return;
        }
        char text[32];
        json.append(text, std::to_chars(text, text + sizeof text, value).ptr);
    }
    void operator()(const std::string& text) { printText(json, text); }
    void operator()(const PellValue::List& list) {
        char before = '[';
        for (const PellValue& value : list) {
            json += before + value.print();
            before = ',';
        }
        json += list.empty() ? "[]" : "]";
    }
    void operator()(const PellValue::Map& map) {
        char before = '{';
        for (const auto& [key, value] : map) {
            json += before;
            printText(json, key);
            json += ':' + value.print();
            before = ',';
        }
        json += map.empty() ? "{}" : "}";
    }
};

// Each function reads one element of the JSON text, and returns false if something else comes next.
class Reader {
public:
    explicit Reader(std::string_view json) : mRest(json) {}

    bool readAll(PellValue& value) {
        if (!_readValue(value, 0))
            return false;
        _skipBlanks();
        return mRest.empty();
    }

private:
    void _skipBlanks() { mRest.remove_prefix(std::min(mRest.find_first_not_of(" \t\r\n"), mRest.size())); }

    bool _take(std::string_view word) {
        if (!mRest.starts_with(word))
            return false;
        mRest.remove_prefix(word.size());
        return true;
    }
    bool _takeNext(char letter) {
        _skipBlanks();
        return _take({&letter, 1});
    }

    bool _readValue(PellValue& value, int depth) {
        if (depth > kDeepest)
            return false;
        _skipBlanks();
        if (mRest.empty())
            return false;
        switch (mRest.front()) {
        case '{':
            return _readMap(value, depth);
        case '[':
            return _readList(value, depth);
        case '"': {
            std::string text;
            if (!_readText(text))
                return false;
            value = std::move(text);
            return true;
        }
        case 't':
            value = true;
            return _take("true");
        case 'f':
            value = false;
            return _take("false");
        case 'n':
            value = nullptr;
            return _take("null");
        default:
            return _readNumber(value);
        }
    }

    bool _readNumber(PellValue& value) {
        const std::string_view text = mRest.substr(0, mRest.find_first_not_of("+-.0123456789eE"));
        if (text.empty() || text.front() == '+' || text.front() == '.')
            return false;
        mRest.remove_prefix(text.size());
        const char* end = text.data() + text.size();
        std::int64_t whole = 0;
        if (const auto [at, error] = std::from_chars(text.data(), end, whole);
            error == std::errc() && at == end) {
            value = whole;
            return true;
        }
        double number = 0;
        const auto [at, error] = std::from_chars(text.data(), end, number);
        value = number;
        return error == std::errc() && at == end;
    }

    bool _readList(PellValue& value, int depth) {
        _take("[");
        PellValue::List list;
        if (!_takeNext(']')) {
            do {
                if (!_readValue(list.emplace_back(), depth + 1))
                    return false;
            } while (_takeNext(','));
            if (!_takeNext(']'))
                return false;
        }
        value = std::move(list);
        return true;
    }

    bool _readMap(PellValue& value, int depth) {
        _take("{");
        PellValue::Map map;
        if (!_takeNext('}')) {
            do {
                _skipBlanks();
                std::string key;
                if (!_readText(key) || !_takeNext(':') || !_readValue(map[key], depth + 1))
                    return false;
            } while (_takeNext(','));
            if (!_takeNext('}'))
                return false;
        }
        value = std::move(map);
        return true;
    }

    bool _readText(std::string& text) {
        if (!_take("\""))
            return false;
        while (!_take("\"")) {
            const std::size_t plain = mRest.find_first_of("\"\\");
            if (plain == std::string_view::npos)
                return false;
            text += mRest.substr(0, plain);
            mRest.remove_prefix(plain);
            if (_take("\\") && !_readEscape(text))
                return false;
        }
        return true;
    }

    bool _readEscape(std::string& text) {
        if (mRest.empty())
            return false;
        const char letter = mRest.front();
        mRest.remove_prefix(1);
        constexpr std::string_view kNames = "\"\\/bfnrt", kMeanings = "\"\\/\b\f\n\r\t";
        if (const std::size_t at = kNames.find(letter); at != std::string_view::npos) {
            text += kMeanings[at];
            return true;
        }
        std::uint32_t code = 0, low = 0;
        if (letter != 'u' || !_readCode(code))
            return false;
        const bool isFirstHalf = code >= 0xd800 && code < 0xdc00;
        if (isFirstHalf) {
            if (!_take("\\u") || !_readCode(low) || low < 0xdc00 || low > 0xdfff)
                return false;
            code = 0x10000 + ((code - 0xd800) << 10) + (low - 0xdc00);
        }
        _appendCharacter(text, code);
        return true;
    }

    bool _readCode(std::uint32_t& code) {
        const char* end = mRest.data() + std::min<std::size_t>(mRest.size(), 4);
        const auto [at, error] = std::from_chars(mRest.data(), end, code, 16);
        if (error != std::errc() || at != mRest.data() + 4)
            return false;
        mRest.remove_prefix(4);
        return true;
    }

    static void _appendCharacter(std::string& text, std::uint32_t code) {   // in UTF-8
        const int following = code < 0x80 ? 0 : code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
        constexpr std::uint8_t kMarks[] = {0, 0xc0, 0xe0, 0xf0};
        text += char(kMarks[following] | (code >> (6 * following)));
        for (int i = following - 1; i >= 0; --i)
            text += char(0x80 | ((code >> (6 * i)) & 0x3f));
    }

    std::string_view mRest;
};

}

bool PellValue::isNumber() const {
    return std::holds_alternative<bool>(mValue) || std::holds_alternative<std::int64_t>(mValue) ||
           std::holds_alternative<double>(mValue);
}

bool PellValue::getBool(bool missing) const { return isNumber() ? getNumber() != 0 : missing; }

std::int64_t PellValue::getInteger(std::int64_t missing) const {
    if (const auto* whole = std::get_if<std::int64_t>(&mValue))
        return *whole;
    constexpr double kLargest = 9.2e18;
    const double number = getNumber(double(missing));
    return isNumber() && std::abs(number) < kLargest ? std::int64_t(number) : missing;
}

double PellValue::getNumber(double missing) const {
    if (const auto* truth = std::get_if<bool>(&mValue))
        return *truth;
    if (const auto* whole = std::get_if<std::int64_t>(&mValue))
        return double(*whole);
    const auto* number = std::get_if<double>(&mValue);
    return number ? *number : missing;
}

std::string PellValue::getText(const std::string& missing) const {
    const auto* text = std::get_if<std::string>(&mValue);
    return text ? *text : missing;
}

const PellValue::List& PellValue::getList() const {
    static const List kNone;
    const auto* list = std::get_if<List>(&mValue);
    return list ? *list : kNone;
}

const PellValue::Map& PellValue::getMap() const {
    static const Map kNone;
    const auto* map = std::get_if<Map>(&mValue);
    return map ? *map : kNone;
}

const PellValue& PellValue::operator[](const std::string& key) const {
    static const PellValue kNothing;
    const Map& map = getMap();
    const auto found = map.find(key);
    return found == map.end() ? kNothing : found->second;
}

bool PellValue::isSameAs(const PellValue& other) const {
    return isNumber() && other.isNumber() ? getNumber() == other.getNumber() : *this == other;
}

std::string PellValue::print() const {
    std::string json;
    std::visit(Printer{json}, mValue);
    return json;
}

std::optional<PellValue> PellValue::parse(std::string_view json) {
    PellValue value;
    if (!Reader(json).readAll(value))
        return std::nullopt;
    return value;
}
