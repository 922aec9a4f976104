/*
 * Turns script elements into actions and adds them to a container. loadNode() looks up an
 * element's name in kElements and calls its reader; readers with a body call loadChildren(), which
 * comes back to loadNode() for each child, so nesting in the script becomes nesting of calls.
 * Conditions, included widgets and loops over widgets are settled here, while loading, and not
 * when the actions run. The bool that travels back up tells whether an action was added, and
 * groups that would stay empty are dropped. Readers that set variables do so in a copy, so sibling
 * elements don't see them.
 */
#include "engine/ui/actions/ActionLoader.h"

#include "engine/actions/ActionContainer.h"
#include "engine/actions/NamedActionPlayer.h"
#include "engine/core/StringHelper.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/actions/ActionCatalogue.h"
#include "engine/ui/actions/ActionParameters.h"
#include "engine/ui/actions/Action_Background.h"
#include "engine/ui/actions/Action_Loop.h"

#include <algorithm>
#include <cstdint>
#include <cstdlib>

namespace Tessaro {

namespace {

// Gives `missing` if the element lacks the attribute. A value such as "@open" is replaced by the
// variable open; if there is no such variable, the text "@open" itself is converted.
bool isTrue(const ScriptElement& element, const char* attribute, const PropertyList& variables,
            bool missing = false) {
    const Property* value = element.attributes.getValueForKey(attribute);
    if (!value)
        return missing;
    if (StringHelper::startsWith(value->asString(), "@"))
        if (const Property* variable = variables.getValueForKey(value->asString().substr(1)))
            value = variable;
    // Going through text converts a variable of another type just like an attribute.
    return Property(value->asString()).asBool();
}

}

// loadNode() takes the first row whose name fits. The three trigger elements share a reader, which
// checks again which of them it got.
const ActionLoader::Element ActionLoader::kElements[] = {
    {"Action", &ActionLoader::_action},
    {"FireTrigger", &ActionLoader::_triggerAction},
    {"StopTrigger", &ActionLoader::_triggerAction},
    {"WaitForTrigger", &ActionLoader::_triggerAction},
    {"PerformStep", &ActionLoader::_performStep},
    {"Concurrent", &ActionLoader::_group<ActionConcurrent>},
    {"Sequential", &ActionLoader::_group<ActionSequence>},
    {"Background", &ActionLoader::_wrapped<Action_Background>},
    {"Loop", &ActionLoader::_wrapped<Action_Loop>},
    {"IfTrue", &ActionLoader::_ifTrue},
    {"IfFalse", &ActionLoader::_ifFalse},
    {"IfIncluded", &ActionLoader::_ifIncluded},
    {"ForEachWidget", &ActionLoader::_forEachWidget},
    {"ForEachWidgetIn", &ActionLoader::_forEachWidgetIn},
};

bool ActionLoader::loadNode(ActionContainer& parent, PropertyList& variables, const ScriptElement& element) {
    for (const Element& known : kElements)
        if (element.isNamed(known.name))
            return (this->*known.read)(parent, variables, element);
    return false;
}

bool ActionLoader::loadChildren(ActionContainer& parent, PropertyList& variables,
                                const ScriptElement& element) {
    bool any = false;
    // The |= calls loadNode() even if `any` is already true. With || the children after the first
    // success would be lost.
    for (const ScriptElement& child : element.children)
        any |= loadNode(parent, variables, child);
    return any;
}

bool ActionLoader::_addAction(const std::string& type, ActionContainer& parent, const PropertyList& variables,
                              const ScriptElement& element) {
    ActionParameters parameters(mWidgets, variables, element.attributes);
    SharedPtr<IAction> action = makeScriptedAction(type, parameters);
    if (action)
        parent.addAction(action);
    return action != nullptr;
}

bool ActionLoader::_action(ActionContainer& parent, PropertyList& variables, const ScriptElement& element) {
    return _addAction(element.attributes.getString("type"), parent, variables, element);
}

bool ActionLoader::_triggerAction(ActionContainer& parent, PropertyList& variables,
                                  const ScriptElement& element) {
    // The element's own name serves as the action type here, so it needs no "type" attribute.
    for (const char* type : {"FireTrigger", "StopTrigger", "WaitForTrigger"})
        if (element.isNamed(type))
            return _addAction(type, parent, variables, element);
    return false;
}

// Base 0 lets strtol take hexadecimal, too: "12,0x10" asks for widgets 12 and 16. If split() gives
// no ids, the result is true, as all_of is true for an empty range.
bool ActionLoader::_allIncluded(const std::string& ids) const {
    const std::vector<std::string> all = StringHelper::split(ids, ',');
    return std::all_of(all.begin(), all.end(), [&](const std::string& id) {
        return findIncludedWidget(mWidgets, int(std::strtol(id.c_str(), nullptr, 0)));
    });
}

// Reads a "PerformStep": adds a sequence for each "Step" that has its name. The attributes of the
// "PerformStep" become variables.
bool ActionLoader::_performStep(ActionContainer& parent, PropertyList& variables,
                                const ScriptElement& element) {
    bool any = false;
    for (NamedActionPlayer::Step& step :
         mWidgets.getActions().stepsNamed(element.attributes.getString("name"))) {
        // This step is already being loaded further up the call stack. Without the check, a step
        // that performs its own name would recurse without end.
        if (step.inUse)
            continue;
        // Each step gets a fresh copy, in which attributes replace variables of the same name. The
        // caller's variables stay as they were.
        PropertyList own = variables;
        for (const auto& [name, value] : element.attributes)
            own.setValueForKey(name, value);
        // Without "mustBeTrue" the default is true, and without "mustBeFalse" it is false, so a
        // step with neither passes both tests. They are checked against `own`, so they can refer
        // to attributes of the "PerformStep".
        if (!isTrue(step.element, "mustBeTrue", own, true) || isTrue(step.element, "mustBeFalse", own) ||
            !_allIncluded(step.element.attributes.getString("requireWidgets")))
            continue;
        step.inUse = true;
        auto sequence = std::make_shared<ActionSequence>();
        if (loadChildren(*sequence, own, step.element)) {
            parent.addAction(sequence);
            any = true;
        }
        // Cleared even if nothing was loaded, so that a later "PerformStep" can use the step
        // again.
        step.inUse = false;
    }
    return any;
}

template <class Container>
bool ActionLoader::_group(ActionContainer& parent, PropertyList& variables, const ScriptElement& element) {
    auto group = std::make_shared<Container>();
    const bool any = loadChildren(*group, variables, element);
    if (any)
        parent.addAction(group);
    return any;
}

// The wrapper takes a single action, so the children are gathered in a sequence first.
template <class Wrapper>
bool ActionLoader::_wrapped(ActionContainer& parent, PropertyList& variables, const ScriptElement& element) {
    auto sequence = std::make_shared<ActionSequence>();
    const bool any = loadChildren(*sequence, variables, element);
    if (any)
        parent.add<Wrapper>(sequence);
    return any;
}

// The children go straight into `parent`, without a container of their own. If "condition" is
// missing, it counts as false: this reader skips the children and _ifFalse() loads them.
bool ActionLoader::_ifTrue(ActionContainer& parent, PropertyList& variables, const ScriptElement& element) {
    return isTrue(element, "condition", variables) && loadChildren(parent, variables, element);
}

bool ActionLoader::_ifFalse(ActionContainer& parent, PropertyList& variables, const ScriptElement& element) {
    return !isTrue(element, "condition", variables) && loadChildren(parent, variables, element);
}

bool ActionLoader::_ifIncluded(ActionContainer& parent, PropertyList& variables,
                               const ScriptElement& element) {
    return findIncludedWidget(mWidgets, element.getInt("widget", -1)) &&
           loadChildren(parent, variables, element);
}

bool ActionLoader::_forEachWidget(ActionContainer& parent, PropertyList& variables,
                                  const ScriptElement& element) {
    // Without "to" the range is empty, as -1 is below the smallest possible start. The limit of
    // the largest id keeps a huge "to" from causing needless passes.
    const std::int64_t to = std::min(element.getInt("to", -1), mWidgets.getLargestWidgetId());
    const std::int64_t step = element.getInt("step", 1);
    bool any = false;
    // from=1, to=10, step=4 visits 1, 5 and 9 if ids go that far. A negative "from" starts at 0,
    // and a step of 0 or less gives no pass instead of an endless loop. The 64-bit id can't
    // overflow when a large step is added.
    for (std::int64_t id = std::max(element.getInt("from"), 0); id <= to && step > 0; id += step) {
        if (!findIncludedWidget(mWidgets, int(id)))
            continue;
        PropertyList own = variables;
        own.setValueForKey("widget", int(id));
        any |= loadChildren(parent, own, element);
    }
    return any;
}

// Reads a "ForEachWidgetIn": adds its actions once for each element of the grouping, unless a required widget
// of that element isn't included. Without "requireWidgets", only the first widget is required.
bool ActionLoader::_forEachWidgetIn(ActionContainer& parent, PropertyList& variables,
                                    const ScriptElement& element) {
    const WidgetGrouping* grouping =
        mWidgets.getActions().getGrouping(element.attributes.getString("grouping"));
    if (!grouping)
        return false;
    const std::vector<std::string> required =
        StringHelper::split(element.attributes.getString("requireWidgets"), ',');
    bool any = false;
    for (int i = 0; i < grouping->stepCount(); i++) {
        const std::map<std::string, int> widgets = grouping->valuesAt(i);
        PropertyList own = variables;
        bool complete = !widgets.empty();
        // Goes on after a missing widget, but then the variables in `own` aren't used.
        for (const auto& [name, id] : widgets) {
            own.setValueForKey(name, id);
            // Names in "requireWidgets" are written with the "@", as in "@icon,@label". The map is
            // sorted, so the first widget is the one whose name sorts first, not the first in the
            // script.
            const bool counts =
                required.empty() ? name == widgets.begin()->first
                                 : std::find(required.begin(), required.end(), "@" + name) != required.end();
            complete = complete && (!counts || findIncludedWidget(mWidgets, id));
        }
        if (complete)
            any |= loadChildren(parent, own, element);
    }
    return any;
}

}
