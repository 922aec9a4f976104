#include "engine/render/TextureSettings.h"

#include "engine/files/Xml.h"

namespace Tessaro {

void TextureSettings::read(const XMLNodeIterator&) {}

}
