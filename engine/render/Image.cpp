#include "engine/render/Image.h"

namespace Tessaro {

Image readImage(const std::string&) { return {}; }

}
