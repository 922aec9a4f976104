#include "host/CloudStore.h"

#include "host/Folders.h"
#include "host/Preferences.h"

namespace Host::CloudStore {
namespace {

Preferences& store() {
    static Preferences sStore(folders().library + "/cloud");
    return sStore;
}

}

bool isAvailable() { return false; }   // nothing carries the file to another device by itself
std::string get(const std::string& key) { return store().getString(key); }
void set(const std::string& key, const std::string& value) { store().setString(key, value); }
bool synchronize() { return store().synchronize(); }

}
