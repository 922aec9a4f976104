#include "publisher/base/PellLog.h"

#include <atomic>
#include <cstdio>
#include <mutex>

namespace PellLog {
namespace {

std::atomic<bool> sIsDebug = true;
std::mutex sMutex;
std::function<void(const std::string&)> sEcho;

std::string fill(std::string_view text, std::initializer_list<PellValue> values) {
    std::string line;
    for (const PellValue& value : values) {
        const std::size_t mark = text.find("%@");
        if (mark == std::string_view::npos)
            break;
        line += text.substr(0, mark);
        line += value.isText() ? value.getText() : value.print();
        text.remove_prefix(mark + 2);
    }
    return line.append(text);
}

}

void setDebug(bool isOn) { sIsDebug = isOn; }
bool isDebug() { return sIsDebug; }

void setEcho(std::function<void(const std::string&)> echo) {
    const std::lock_guard lock(sMutex);
    sEcho = std::move(echo);
}

void write(const char* level, const Format& format, std::initializer_list<PellValue> values) {
    const std::string_view path = format.file;
    const std::string file(path.substr(path.rfind('/') + 1));
    const std::string line = std::string(level) + " <" + file + ":(" + std::to_string(format.line) + ")> " +
                             fill(format.text, values);
    const std::lock_guard lock(sMutex);
    std::fprintf(stderr, "PELL %s\n", line.c_str());
    if (sEcho)
        sEcho(line);
}

}
