#pragma once

namespace Tessaro {

// The status that all loaders report.
enum LoadStatus { kLoaded = 1, kMissing = 3, kWrongKind = 4 };

}
