#pragma once

#include "engine/files/LoadStatus.h"

#include <string>

namespace Tessaro {

class Widget;
class WidgetManager;

// Turns layout files into widgets. engine/ui/README.md describes the files.
namespace WidgetHelper {

// A file may name a base file. The base is loaded first, and the file can change its widgets by their ids.
// Returns the first error in the chain of files, or kLoaded.
LoadStatus loadWidgetsFromFile(const std::string& file, WidgetManager& target);

// Hide or show a widget with its children, and exclude or include them for scripts.
void hideAndDisableWidgetTree(Widget& widget);
void showAndEnableWidgetTree(Widget& widget);

}

}
