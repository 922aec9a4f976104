#pragma once

#include <string>
#include <utility>
#include <vector>

// A value that can be printed as one line of JSON. find() returns a part of it by its path, such as
// "goals.0.taken".
class Json {
public:
    Json() = default;   // an object without fields
    Json(bool value) : mText(value ? "true" : "false") {}
    Json(int value) : mText(std::to_string(value)) {}
    Json(float value);   // prints enough digits to be exact
    Json(double value);
    explicit Json(const std::string& text);

    Json& add(const std::string& name, Json value);   // a field
    Json& add(Json value);                            // or an element of a list
    static Json list();

    std::string print() const;
    const Json* find(const std::string& path) const;   // null if there is no such part

private:
    std::string mText;   // the text of a simple value
    bool mIsList = false;
    std::vector<std::pair<std::string, Json>> mParts;
};
