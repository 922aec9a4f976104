#pragma once

#include "publisher/base/PellValue.h"

#include <functional>
#include <initializer_list>

// The library's log, on the standard error. Each %@ of a text is the next value. Nothing that opens an
// account is logged: no token, no cookie, no password, and of an address nothing behind its question mark.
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
void setEcho(std::function<void(const std::string& line)> echo);   // hears every line that is written
void write(const char* level, const Format& format, std::initializer_list<PellValue> values);

template <class... Values> void debug(Format format, const Values&... values) {
    if (isDebug())
        write("DEBUG", format, {PellValue(values)...});
}
template <class... Values> void warning(Format format, const Values&... values) {
    write("WARN", format, {PellValue(values)...});
}

}
