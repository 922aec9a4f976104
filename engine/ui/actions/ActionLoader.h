/*
 * Declares the loader that fills action containers from script elements. loadChildren() and
 * loadNode() call each other through a table of member function pointers, and the private readers
 * share one signature so that they fit into it. A reader returns true if it added at least one
 * action to `parent`.
 */
#pragma once

#include "engine/actions/IActionLoader.h"
#include "engine/core/PropertyList.h"

#include <string>

namespace Tessaro {

class WidgetManager;

// Creates the actions for the scripts of one layout. README.md in this folder describes the scripts.
class ActionLoader : public IActionLoader {
public:
    // Keeps only a reference, so the widget manager must outlive the loader.
    explicit ActionLoader(WidgetManager& widgets) : mWidgets(widgets) {}

    // `parent` receives the actions directly. It may already hold others, which stay in place.
    bool loadChildren(ActionContainer& parent, PropertyList& variables,
                      const ScriptElement& element) override;
    bool loadNode(ActionContainer& parent, PropertyList& variables, const ScriptElement& element);

private:
    using Reader = bool (ActionLoader::*)(ActionContainer&, PropertyList&, const ScriptElement&);
    // One row of the table: an element name and the member function that reads such an element.
    struct Element {
        const char* name;
        Reader read;
    };
    static const Element kElements[];

    bool _action(ActionContainer& parent, PropertyList& variables, const ScriptElement& element);
    bool _triggerAction(ActionContainer& parent, PropertyList& variables, const ScriptElement& element);
    bool _performStep(ActionContainer& parent, PropertyList& variables, const ScriptElement& element);
    template <class Container>
    bool _group(ActionContainer& parent, PropertyList& variables, const ScriptElement& element);
    template <class Wrapper>
    bool _wrapped(ActionContainer& parent, PropertyList& variables, const ScriptElement& element);
    bool _ifTrue(ActionContainer& parent, PropertyList& variables, const ScriptElement& element);
    bool _ifFalse(ActionContainer& parent, PropertyList& variables, const ScriptElement& element);
    bool _ifIncluded(ActionContainer& parent, PropertyList& variables, const ScriptElement& element);
    bool _forEachWidget(ActionContainer& parent, PropertyList& variables, const ScriptElement& element);
    bool _forEachWidgetIn(ActionContainer& parent, PropertyList& variables, const ScriptElement& element);

    bool _addAction(const std::string& type, ActionContainer& parent, const PropertyList& variables,
                    const ScriptElement& element);
    // Takes a list of ids separated by commas.
    bool _allIncluded(const std::string& ids) const;

    WidgetManager& mWidgets;
};

}
