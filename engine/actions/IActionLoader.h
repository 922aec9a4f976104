#pragma once

namespace Tessaro {

class ActionContainer;
class PropertyList;
struct ScriptElement;

// Turns scripts into actions. This is an interface so that NamedActionPlayer doesn't depend on widgets.
class IActionLoader {
public:
    virtual ~IActionLoader() = default;

    // Adds to `parent` the actions that the children of `element` describe. "@name" in an attribute is
    // replaced by the variable of that name. True if there were any actions.
    virtual bool loadChildren(ActionContainer& parent, PropertyList& variables,
                              const ScriptElement& element) = 0;
};

}
