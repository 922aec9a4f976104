#pragma once

namespace Tessaro {

class ActionContainer;
class PropertyList;
struct ScriptElement;

// Turns scripts into actions. The widgets they move are its business; whoever plays them needn't know any.
class IActionLoader {
public:
    virtual ~IActionLoader() = default;

    // Builds into `parent` what the children of `element` describe; "@name" in an attribute stands for that
    // one of `variables`. True when there was something to build.
    virtual bool loadChildren(ActionContainer& parent, PropertyList& variables,
                              const ScriptElement& element) = 0;
};

}
