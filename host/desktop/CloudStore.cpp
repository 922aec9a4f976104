#include "host/CloudStore.h"

#include "host/Preferences.h"
#include "host/SharedFolder.h"

#include <algorithm>
#include <cstdio>
#include <map>
#include <optional>
#include <random>
#include <sstream>

namespace Host::CloudStore {
namespace {

constexpr std::size_t kLargest = 1 << 20;
constexpr std::size_t kMostDevices = 64;
constexpr const char* kDevice = "cloud.device";
constexpr const char* kBeginning = "cloud.beginning";

std::optional<SharedFolder> sFolder;
std::map<std::string, std::string> sOwn;

// The content of a device's file: "beginning 2", then the name and length of each text, and the text.
struct Device {
    long beginning = 0;
    std::map<std::string, std::string> texts;
};

Device parse(const std::string& file) {
    Device device;
    std::istringstream stream(file);
    std::string word;
    if (!(stream >> word >> device.beginning) || word != "beginning")
        return {-1, {}};
    for (std::size_t length; stream >> word >> length && length <= kLargest;) {
        std::string text(length, 0);
        if (stream.get() != '\n' || !stream.read(text.data(), std::streamsize(length)))
            break;
        device.texts[word] = std::move(text);
    }
    return device;
}

// By name, including this one.
std::map<std::string, Device> devices() {
    std::map<std::string, Device> all;
    if (sFolder)
        for (const auto& [name, file] : sFolder->getTexts())
            all[name] = parse(file);
    return all;
}

// False if the device wrote its texts before the last beginAnew(): they are invalid.
bool counts(const Device& device) { return device.beginning >= preferences().getInt(kBeginning); }

long latestBeginning() {
    long latest = 0;
    for (const auto& [name, device] : devices())
        latest = std::max(latest, device.beginning);
    return latest;
}

// A new device starts with the others' highest number, as soon as it can read their files.
void join() {
    if (preferences().contains(kBeginning))
        return;
    preferences().setInt(kBeginning, int(latestBeginning()));
    preferences().synchronize();
}

}

void open(const std::string& folder) {
    sFolder.reset();
    sOwn.clear();
    if (folder.empty())
        return;
    sFolder.emplace(folder, getDevice(), ".progress", kLargest, kMostDevices);
    if (sFolder->isKnown())
        join();
}

std::string getDevice() {
    std::string name = preferences().getString(kDevice);
    if (name.empty()) {
        std::random_device chance;
        char text[17];
        std::snprintf(text, sizeof text, "%08x%08x", chance(), chance());
        name = text;
        preferences().setString(kDevice, name);
        preferences().synchronize();
    }
    return "puddlefind-" + name;
}

std::string getPlayer() {
    const bool isAlone = !sFolder || sFolder->getTexts().empty();
    return isAlone ? getDevice() : std::min(sFolder->getTexts().begin()->first, getDevice());
}

bool isAvailable() { return sFolder.has_value(); }
bool isKnown() { return sFolder && sFolder->isKnown(); }

bool hasChanged() {
    if (!sFolder || !sFolder->hasChanged())
        return false;
    join();
    return true;
}

bool hasShared() {
    const Device device = devices()[getDevice()];
    return counts(device) && !device.texts.empty();
}

std::string get(const std::string& key) {
    std::string all;
    for (auto& [name, device] : devices())
        if (counts(device))
            all += device.texts[key];
    return all;
}

void set(const std::string& key, const std::string& value) { sOwn[key] = value; }

bool synchronize() {
    if (!sFolder)
        return false;
    std::string file = "beginning " + std::to_string(preferences().getInt(kBeginning)) + "\n";
    for (const auto& [key, value] : sOwn)
        file += key + " " + std::to_string(value.size()) + "\n" + value + "\n";
    if (file.size() > kLargest)
        return false;
    sFolder->write(file);
    return true;
}

// The number after "beginning" in a device's file tells how often sharing has begun anew. If another device
// has a higher number, this device takes it over. Otherwise, it adds 1 to its own, even while no folder is
// set, because the player may set the old folder again.
void beginAnew() {
    if (!preferences().contains(kBeginning))
        return;
    const long mine = preferences().getInt(kBeginning);
    const long latest = latestBeginning();
    preferences().setInt(kBeginning, int(latest > mine ? latest : mine + 1));
    preferences().synchronize();
    sOwn.clear();
    synchronize();
}

}
