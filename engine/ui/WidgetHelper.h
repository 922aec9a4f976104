#pragma once

#include "engine/files/FileManager.h"

#include <string>

namespace Tessaro {

class Widget;
class WidgetManager;

// Turns layout files into widgets. engine/ui/README.md describes the files.
namespace WidgetHelper {

// The widgets are there when it returns. A file may name a base, whose widgets come first and which it
// overrides by id. Answers for the whole chain: what went wrong first, or kLoaded.
LoadStatus loadWidgetsFromFile(const std::string& file, WidgetManager& target);

// Out of sight, and out of the reach of scripts, with all below it; and back.
void hideAndDisableWidgetTree(Widget& widget);
void showAndEnableWidgetTree(Widget& widget);

}

}
