#include "host/Advertising.h"

#include "host/Record.h"

namespace Host::Advertising {

void showBanner(int screen) { Record::add("advertising showBanner " + std::to_string(screen)); }
void hideBanner(int screen) { Record::add("advertising hideBanner " + std::to_string(screen)); }
int bannerHeight() { return 0; }

bool isVideoAvailable(const std::string& placement) {
    Record::add("advertising isVideoAvailable " + placement);
    return false;
}

}
