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
constexpr const char* kLatest = "cloud.latest";   // the highest number that any device has had
constexpr const char* kOld = "cloud.old.";        // followed by a device's name
constexpr const char* kIsDue = "cloud.due";       // 1: kOld is still to be kept for the other devices

std::optional<SharedFolder> sFolder;
std::map<std::string, std::string> sOwn;

// The content of a device's file: "beginning 2", then the name and length of each text, and the text.
struct Device {
    int beginning = 0;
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

std::string print(const Device& device) {
    std::string file = "beginning " + std::to_string(device.beginning) + "\n";
    for (const auto& [key, text] : device.texts)
        file += key + " " + std::to_string(text.size()) + "\n" + text + "\n";
    return file;
}

// By name, including this one.
std::map<std::string, Device> devices() {
    std::map<std::string, Device> all;
    if (sFolder)
        for (const auto& [name, file] : sFolder->getTexts())
            all[name] = parse(file);
    return all;
}

int ownBeginning() { return preferences().getInt(kBeginning); }

// False if the device may still have what was shared before this one's last beginAnew(). Two devices that
// begin anew at the same time have the same number.
bool counts(const std::string& name, const Device& device) {
    const int own = ownBeginning();
    return device.beginning > own || (device.beginning == own && (own == 0 || name == getDevice()));
}

// What a device had at this one's last beginAnew(). Beginning -1: it wasn't in the folder then.
Device getOld(const std::string& name) {
    const Device old = parse(preferences().getString(kOld + name));
    return old.beginning == ownBeginning() ? old : Device{-1, {}};
}

void keepOld(const std::string& name, const Device& device) {
    if (device.beginning >= 0 && getOld(name).beginning < 0)
        preferences().setString(kOld + name, print({ownBeginning(), device.texts}));
}

// Call this whenever there are new texts.
void takeNote() {
    const std::map<std::string, Device> all = devices();
    int latest = preferences().getInt(kLatest);
    for (const auto& [name, device] : all)
        latest = std::max(latest, device.beginning);
    preferences().setInt(kLatest, latest);
    // A device that has never begun anew gets everything that the others have. Earlier versions of the game
    // gave it a higher number.
    if (!preferences().contains(kIsDue) && !preferences().contains(kOld + getDevice()))
        preferences().setInt(kBeginning, 0);
    if (preferences().getInt(kIsDue)) {
        for (const auto& [name, device] : all)
            if (device.beginning < ownBeginning())
                keepOld(name, device);
        preferences().setInt(kIsDue, 0);
    }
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
        takeNote();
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
    takeNote();
    return true;
}

bool hasShared() {
    const Device device = devices()[getDevice()];
    return counts(getDevice(), device) && !device.texts.empty();
}

std::string get(const std::string& key) {
    std::string all;
    for (auto& [name, device] : devices())
        if (counts(name, device))
            all += device.texts[key];
    return all;
}

Change getChange(const std::string& key) {
    Change change;
    for (auto& [name, device] : devices()) {
        change.before += getOld(name).texts[key];
        if (!counts(name, device) && name != getDevice())
            change.after += device.texts[key];
    }
    return change;
}

void set(const std::string& key, const std::string& value) { sOwn[key] = value; }

bool synchronize() {
    if (!sFolder)
        return false;
    const std::string file = print({ownBeginning(), sOwn});
    if (file.size() > kLargest)
        return false;
    sFolder->write(file);
    return true;
}

// From now on, the number after "beginning" in this device's file is higher than all numbers it has seen. It
// rises even while no folder is set, because the player may set the old folder again.
void beginAnew() {
    if (!preferences().contains(kBeginning))
        return;
    // Another device may have read these texts already. They include those of earlier calls.
    const Device shared = devices()[getDevice()];
    Device old{0, getOld(getDevice()).texts};
    for (const auto& [key, text] : sOwn.empty() ? shared.texts : sOwn)
        old.texts[key] += text;
    preferences().setInt(kBeginning, std::max(preferences().getInt(kLatest), ownBeginning()) + 1);
    preferences().setInt(kIsDue, 1);
    keepOld(getDevice(), old);
    preferences().synchronize();
    if (isKnown())   // otherwise when the folder can be read again
        takeNote();
    sOwn.clear();
    synchronize();
}

}
