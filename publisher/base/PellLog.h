#pragma once

#include "publisher/base/PellValue.h"

#include <functional>
#include <initializer_list>

// The library's log, on the standard error. Each %@ in a text stands for the next value. Never log what gives
// access to an account: no token, cookie or password, and no address with its query.
//
//     PellLog::debug("adding event to collection %@", collection);
namespace PellLog {

struct Format {
    Format(const char* text, const char* file = __builtin_FILE(), int line = __builtin_LINE())
        : text(text), file(file), line(line) {}
    const char* text;
    const char* file;
    int line;
};

void setDebug(bool isOn);   // warnings are always written
bool isDebug();
void setEcho(std::function<void(const std::string& line)> echo);   // also gets every line
void write(const char* level, const Format& format, std::initializer_list<PellValue> values);

template <class... Values> void debug(Format format, const Values&... values) {
    if (isDebug())
        write("DEBUG", format, {PellValue(values)...});
}
template <class... Values> void warning(Format format, const Values&... values) {
    write("WARN", format, {PellValue(values)...});
}

}
