#include "host/Advertising.h"

namespace Host {

std::unique_ptr<Advertising> openAdvertising() { return std::make_unique<Advertising>(); }

}
