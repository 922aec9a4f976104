/*
 * Creates the kinds of screen transition. The caller owns the result and sees only the base class,
 * as the concrete classes are local to their source files.
 */
#pragma once

#include "engine/ui/WidgetType.h"

#include <memory>

namespace Tessaro {

class ScreenTransition;

// In the order of ScreenTransition::Type.
std::unique_ptr<ScreenTransition> makeWipe();
std::unique_ptr<ScreenTransition> makeFade();
std::unique_ptr<ScreenTransition> makeBlocks();
std::unique_ptr<ScreenTransition> makeSlide();
std::unique_ptr<ScreenTransition> makeIris();
std::unique_ptr<ScreenTransition> makeWidgetSlide();

}
