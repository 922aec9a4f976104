/*
 * Creates the actions that layouts name in their scripts. Each row of a table joins a name with
 * the attributes to read and with an instance of the make() template, which knows the action's
 * class and the types of its values. makeScriptedAction() finds the row and calls that instance.
 * It reads all values through ActionParameters, asks whether the action can be built, and only
 * then passes the values through argument() to the constructor.
 */
#include "engine/ui/actions/ActionCatalogue.h"

#include "engine/actions/Action_Delay.h"
#include "engine/actions/Action_FireTrigger.h"
#include "engine/actions/Action_StopTrigger.h"
#include "engine/actions/Action_WaitForTrigger.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/actions/ActionParameters.h"
#include "engine/ui/actions/Action_CloseScreen.h"
#include "engine/ui/actions/Action_HidePopup.h"
#include "engine/ui/actions/Action_NodeLerpIn.h"
#include "engine/ui/actions/Action_NodeLerpOut.h"
#include "engine/ui/actions/Action_NodeLerpTo.h"
#include "engine/ui/actions/Action_NodeScaleByCurve.h"
#include "engine/ui/actions/Action_NodeScaleIn.h"
#include "engine/ui/actions/Action_NodeScaleOut.h"
#include "engine/ui/actions/Action_NodeScaleTo.h"
#include "engine/ui/actions/Action_PlayArmatureAnimation.h"
#include "engine/ui/actions/Action_PlayUnlockAnimation.h"
#include "engine/ui/actions/Action_ShowPopup.h"
#include "engine/ui/actions/Action_WidgetFade.h"
#include "engine/ui/actions/Action_WidgetFadeByCurve.h"
#include "engine/ui/actions/Action_WidgetLayers.h"
#include "engine/ui/actions/Action_WidgetRumble.h"
#include "engine/ui/actions/Action_WidgetSetDisplayText.h"
#include "engine/ui/actions/Action_WidgetSetTexture.h"
#include "engine/ui/actions/Action_WidgetVisibleByDelay.h"

#include <algorithm>
#include <cstring>
#include <tuple>

namespace Tessaro {

namespace {

// NodeScaleIn uses all 8. A row with more attributes doesn't compile until this number is raised.
constexpr int kMostParameters = 8;

struct ActionType {
    const char* name;
    // All instances of make() share this signature, whatever they read, so that one table can hold
    // them.
    SharedPtr<IAction> (*make)(ActionParameters& parameters, const char* const* names);
    // Names and types are matched by position alone, and the compiler doesn't compare their number
    // or order. Swapping the names of two bool values compiles, but gives the action the wrong
    // flags. A forgotten name at the end is passed on as a null pointer.
    const char* parameters[kMostParameters];   // attributes, in the order of the constructor's parameters
};

// The overloads of argument() turn a value that was read into what the constructor takes. Numbers,
// texts and shared pointers pass through this one unchanged.
template <class T> T& argument(T& value) { return value; }
// Raw pointers such as Widget* become references. This overload is more specialised than the one
// above, so it wins for them. It doesn't test for null, so make() must ask canBuild() before it
// gets here.
template <class T> T& argument(T*& pointer) { return *pointer; }
PopupControl* argument(PopupControl*& pointer) { return pointer; }   // may be null, so actions take a pointer
// Not a template, so it is preferred to the dereferencing overload. Actions that play or stop
// triggers thus get the player of the layout's scripts instead of the manager.
NamedActionPlayer& argument(WidgetManager*& widgets) { return widgets->getActions(); }

// Types lists what to read, in the order of the constructor's parameters. With Widget*, Vector2
// and float, NodeLerpTo reads "widget", "targetPosition" and "timeToLerp", and then passes on the
// widget as a reference and the other two as they are.
template <class Action, class... Types>
SharedPtr<IAction> make(ActionParameters& parameters, const char* const* names) {
    // The tuple initialises its values, so pointers start as null, numbers as 0 and flags as
    // false.
    std::tuple<Types...> values;
    // The comma operator guarantees the order from left to right, which keeps each name with its
    // value. Reading the values as arguments of one function call would leave the order open.
    std::apply([&](auto&... value) { (parameters.read(*names++, value), ...); }, values);
    // Asked only after all values have been read, and before any pointer is dereferenced. A new
    // type of pointer that may be null needs its own overload of argument(), as PopupControl has.
    if (!parameters.canBuild())
        return nullptr;
    return std::apply([](auto&... value) { return std::make_shared<Action>(argument(value)...); }, values);
}

using Curved = SharedPtr<Curve>;
using Picture = SharedPtr<Texture>;
using Player = WidgetManager*;
using Text = std::string;
using Widgets = std::vector<LivePtr<Widget>>;

// A negative time in a layout counts as 0.
class ScriptedDelay : public Action_Delay {
public:
    explicit ScriptedDelay(float seconds) : Action_Delay(std::max(seconds, 0.f)) {}
};

// All actions that layouts can use. A new one needs a file and a row here.
const ActionType kActionTypes[] = {
    {"FireTrigger", make<Action_FireTrigger, Player, Text, PropertyList>, {"", "name", ""}},
    {"StopTrigger", make<Action_StopTrigger, Player, Text, bool>, {"", "name", "waitForLoop"}},
    {"WaitForTrigger",
     make<Action_WaitForTrigger, Player, Text, bool>,
     {"", "name", "waitUntilNextOccurrence"}},
    {"Delay", make<ScriptedDelay, float>, {"delayTime"}},

    {"ShowPopup",
     make<Action_ShowPopup, PopupControl*, Widget*, Widgets, float, bool, Vector2>,
     {"", "backgroundWidget", "widgetsToTransition", "duration", "withCloseButton", "margin"}},
    {"HidePopup",
     make<Action_HidePopup, PopupControl*, GameScreen*, float, Widgets>,
     {"", "", "duration", "widgetsToTransition"}},
    {"CloseScreen", make<Action_CloseScreen, GameScreen*, PropertyList>, {"", ""}},

    {"NodeLerpTo",
     make<Action_NodeLerpTo, Widget*, Vector2, float>,
     {"widget", "targetPosition", "timeToLerp"}},
    {"NodeLerpIn",
     make<Action_NodeLerpIn, Widget*, Vector2, float, bool, bool, Text, float>,
     {"widget", "offset", "timeToLerp", "ignoreAuthoredPosition", "disableSetInitialPosition", "tweenType",
      "arcHeight"}},
    {"NodeLerpOut",
     make<Action_NodeLerpOut, Widget*, Vector2, float, Text, float>,
     {"widget", "offset", "timeToLerp", "tweenType", "arcHeight"}},
    {"NodeScaleTo",
     make<Action_NodeScaleTo, Widget*, Vector2, float, bool>,
     {"widget", "targetScale", "timeToLerp", "slerp"}},
    {"NodeScaleIn",
     make<Action_NodeScaleIn, Widget*, float, bool, bool, bool, bool, Text, Vector2>,
     {"widget", "timeToLerp", "slerp", "ignoreExistingScale", "disableSetVisible", "scaleText", "tweenType",
      "from"}},
    {"NodeScaleOut",
     make<Action_NodeScaleOut, Widget*, float, bool, bool, Text>,
     {"widget", "timeToLerp", "slerp", "scaleText", "tweenType"}},
    {"NodeScaleByCurve",
     make<Action_NodeScaleByCurve, Widget*, Curved, float, float>,
     {"widget", "curve", "multiplier", "duration"}},
    {"NodeScaleByCurveOpposite",
     make<Action_NodeScaleByCurveOpposite, Widget*, Curved, float, float>,
     {"widget", "curve", "multiplier", "duration"}},

    {"WidgetFadeIn", make<Action_WidgetFadeIn, Widget*, float>, {"widget", "duration"}},
    {"WidgetFadeOut", make<Action_WidgetFadeOut, Widget*, float>, {"widget", "duration"}},
    {"WidgetFadeByCurve",
     make<Action_WidgetFadeByCurve, Widget*, Curved, float>,
     {"widget", "curve", "duration"}},
    {"WidgetVisibleByDelay", make<Action_WidgetVisibleByDelay, Widget*, float>, {"widget", "duration"}},
    {"WidgetInvisibleByDelay", make<Action_WidgetInvisibleByDelay, Widget*, float>, {"widget", "duration"}},
    {"WidgetPromoteLayers", make<Action_WidgetPromoteLayers, Widget*, int>, {"widget", "numLayers"}},
    {"WidgetDemoteLayers", make<Action_WidgetDemoteLayers, Widget*, int>, {"widget", "numLayers"}},
    {"WidgetSetTexture",
     make<Action_WidgetSetTexture, Widget*, Picture, Picture>,
     {"widget", "texture", "hilightTexture"}},
    {"WidgetSetDisplayText", make<Action_WidgetSetDisplayText, Widget*, Text>, {"widget", "displayText"}},
    {"WidgetRumble",
     make<Action_WidgetRumble, Widget*, float, float, float>,
     {"widget", "duration", "range", "numOscillations"}},

    {"PlayArmatureAnimation",
     make<Action_PlayArmatureAnimation, Widget*, Text, Text, Text, Text, Text>,
     {"positionReference", "armatureID", "skeletonFile", "animationFile", "idleAnimation", "animation"}},
    {"PlayUnlockAnimation",
     make<Action_PlayUnlockAnimation, Widget*, Vector2, Vector2, Text, Text>,
     {"positionReference", "offset", "scale", "unlockTrigger", "finishTrigger"}},
};

}

// The name must match exactly. The result is null for an unknown name and also if canBuild()
// refuses, so the caller can't tell these cases apart by the result alone.
SharedPtr<IAction> makeScriptedAction(const std::string& type, ActionParameters& parameters) {
    for (const ActionType& row : kActionTypes)
        if (type == row.name)
            return row.make(parameters, row.parameters);
    return nullptr;
}

}
