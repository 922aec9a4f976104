#pragma once

#include <concepts>
#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

// A JSON value. Events, settings and answers are made of these.
//
//     PellValue reply = PellValue::parse(body).value_or(PellValue());
//     reply["config"]["days"].getInteger(7)      // also 7 if it is missing, or isn't a number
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
    bool isNumber() const;   // also true for bool, which counts as 1 and 0
    bool isText() const { return std::holds_alternative<std::string>(mValue); }
    bool isList() const { return std::holds_alternative<List>(mValue); }
    bool isMap() const { return std::holds_alternative<Map>(mValue); }

    // The value if it has this type, otherwise `missing`.
    bool getBool(bool missing = false) const;
    std::int64_t getInteger(std::int64_t missing = 0) const;
    double getNumber(double missing = 0) const;
    std::string getText(const std::string& missing = {}) const;
    const List& getList() const;   // empty if it isn't a list
    const Map& getMap() const;
    const PellValue& operator[](const std::string& key) const;   // null if there is none

    bool operator==(const PellValue& other) const = default;   // 1, 1.0 and true are different
    bool isSameAs(const PellValue& other) const;               // 1, 1.0 and true are the same

    std::string print() const;                                      // JSON in one line
    static std::optional<PellValue> parse(std::string_view json);   // nothing if it isn't JSON

private:
    std::variant<std::monostate, bool, std::int64_t, double, std::string, List, Map> mValue;
};

using PellFields = PellValue::Map;
