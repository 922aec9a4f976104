#pragma once

#include "engine/core/SharedPtr.h"

#include <string>

namespace Tessaro {

class ActionParameters;
class IAction;

// Null if there is no scripted action of that name, or if it can't be built.
SharedPtr<IAction> makeScriptedAction(const std::string& type, ActionParameters& parameters);

}
