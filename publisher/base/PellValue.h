#pragma once

#include <concepts>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// What events, settings and answers are made of: all that JSON can say.
//
//     PellValue reply = PellValue::parse(body).value_or(PellValue());
//     reply["config"]["days"].getInteger(7)      // 7 as well when there is no such part, or it is no number
class PellValue {
public:
    using List = std::vector<PellValue>;
    using Map = std::map<std::string, PellValue>;

    PellValue() = default;   // null
    PellValue(std::nullptr_t) {}
    PellValue(bool value) : mValue(value) {}
    template <std::integral Number> PellValue(Number value) : mValue(std::int64_t(value)) {}
    template <std::floating_point Number> PellValue(Number value) : mValue(double(value)) {}
    PellValue(const char* text) : mValue(std::string(text)) {}
    PellValue(std::string text) : mValue(std::move(text)) {}
    PellValue(List list) : mValue(std::move(list)) {}
    PellValue(Map map) : mValue(std::move(map)) {}

    bool isNull() const { return mValue.index() == 0; }
    bool isNumber() const;   // yes and no are 1 and 0
    bool isText() const { return std::holds_alternative<std::string>(mValue); }
    bool isList() const { return std::holds_alternative<List>(mValue); }
    bool isMap() const { return std::holds_alternative<Map>(mValue); }

    // What was asked for when the value is of that kind, else what the caller gives.
    bool getBool(bool missing = false) const;
    std::int64_t getInteger(std::int64_t missing = 0) const;
    double getNumber(double missing = 0) const;
    std::string getText(const std::string& missing = {}) const;
    const List& getList() const;   // or an empty one
    const Map& getMap() const;
    const PellValue& operator[](const std::string& key) const;   // null where there is none

    bool operator==(const PellValue& other) const = default;   // 1, 1.0 and yes are three values
    bool isSameAs(const PellValue& other) const;               // numbers as numbers

    std::string print() const;                                      // JSON in one line
    static std::optional<PellValue> parse(std::string_view json);   // nothing when it isn't JSON

private:
    std::variant<std::monostate, bool, std::int64_t, double, std::string, List, Map> mValue;
};

using PellFields = PellValue::Map;
