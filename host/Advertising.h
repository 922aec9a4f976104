#pragma once

#include <string>

// Banners belong to a screen; videos are watched for a reward. A desktop has neither.
namespace Host::Advertising {

void showBanner(int screen);
void hideBanner(int screen);
int bannerHeight();   // in pixels of the game's picture
bool isVideoAvailable(const std::string& placement);

}
