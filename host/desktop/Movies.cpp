#include "host/Movies.h"

#include "host/Record.h"

#include <utility>

namespace Host::Movies {
namespace {

bool sEnded = false;

}

void play(const std::string& path) {
    Record::add("movies play " + path);
    sEnded = true;
}

void stop() {
    Record::add("movies stop");
    sEnded = false;
}

void resume() {}
void shrink(float) {}
bool takeEnded() { return std::exchange(sEnded, false); }

}
