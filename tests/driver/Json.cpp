/*
 * Builds a tree of values and prints it. Simple values become text at once, while objects and
 * lists keep named parts, which print() and find() walk through recursively.
 */
#include "tests/driver/Json.h"

#include <charconv>

namespace {

template <class Number> std::string shortest(Number value) {
    char text[64];
    // to_chars doesn't end the text with a zero, so the returned pointer marks where it stops.
    return {text, std::to_chars(text, text + sizeof text, value).ptr};
}

}

Json::Json(float value) : mText(shortest(value)) {}
Json::Json(double value) : mText(shortest(value)) {}

Json Json::list() {
    Json result;
    result.mIsList = true;
    return result;
}

// A quote or backslash gets a backslash in front: a"b becomes "a\"b".
Json::Json(const std::string& text) : mText("\"") {
    for (const char letter : text)
        mText += letter == '"' || letter == '\\' ? std::string("\\") + letter : std::string(1, letter);
    mText += '"';
}

Json& Json::add(const std::string& name, Json value) {
    mParts.emplace_back(name, std::move(value));
    return *this;
}

// An element is named after its index, so find() treats lists like objects.
Json& Json::add(Json value) { return add(std::to_string(mParts.size()), std::move(value)); }

std::string Json::print() const {
    if (!mText.empty())
        return mText;
    std::string result(1, mIsList ? '[' : '{');
    for (const auto& [name, value] : mParts) {
        // More than the opening bracket means that another part came before.
        if (result.size() > 1)
            result += ',';
        if (!mIsList)
            result += '"' + name + "\":";
        result += value.print();
    }
    return result + (mIsList ? ']' : '}');
}

const Json* Json::find(const std::string& path) const {
    const std::size_t dot = path.find('.');
    for (const auto& [name, value] : mParts)
        if (name == path.substr(0, dot))
            return dot == std::string::npos ? &value : value.find(path.substr(dot + 1));
    return nullptr;
}
