/*
 * Fetches typed values for an action that is about to be built. The overloads of read() get their
 * text from _value(), which resolves variables, or go through the widget listener to reach the
 * screen. A required widget or screen that is missing clears mCanBuild, so canBuild() only has a
 * meaning after the reads.
 */
#include "engine/ui/actions/ActionParameters.h"

#include "engine/core/StringHelper.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/CurveManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/WidgetManager.h"

namespace Tessaro {

Widget* findIncludedWidget(const WidgetManager& widgets, int id) {
    Widget* widget = widgets.getWidget(id);
    return widget && widget->isIncluded() ? widget : nullptr;
}

// With icon=12 among the variables, "@icon" gives 12. An unknown variable gives an empty Property,
// not the text "@icon". The variable's value isn't resolved a second time.
Property ActionParameters::_value(const char* name) const {
    const Property* attribute = mAttributes.getValueForKey(name);
    if (!attribute)
        return {};
    if (!StringHelper::startsWith(attribute->asString(), "@"))
        return *attribute;
    const Property* variable = mVariables.getValueForKey(attribute->asString().substr(1));
    return variable ? *variable : Property();
}

void ActionParameters::read(const char* name, float& value) const { value = _value(name).asFloat(); }
void ActionParameters::read(const char* name, int& value) const { value = _value(name).asInt(); }
void ActionParameters::read(const char* name, bool& value) const { value = _value(name).asBool(); }
void ActionParameters::read(const char* name, std::string& value) const { value = _value(name).asString(); }
void ActionParameters::read(const char* name, Vector2& value) const { value = _value(name).asVector2(); }

void ActionParameters::read(const char* name, SharedPtr<Curve>& value) const {
    value = CurveManager::getManager()->getCurve(_value(name).asString());
}

void ActionParameters::read(const char* name, SharedPtr<Texture>& value) const {
    const std::string path = _value(name).asString();
    value = path.empty() ? nullptr : TextureManager::getManager()->getTexture(path);
}

// Adds to `value` without emptying it first.
void ActionParameters::read(const char* name, std::vector<LivePtr<Widget>>& value) const {
    for (const std::string& id : StringHelper::split(_value(name).asString(), ','))
        if (Widget* widget = findIncludedWidget(mWidgets, Property(id).asInt()))
            value.push_back(widget);
}

// An empty id is null at once and isn't converted to a number, which could name a real widget.
// Once mCanBuild is false, later reads that succeed can't set it again.
void ActionParameters::read(const char* name, Widget*& value) {
    const Property id = _value(name);
    value = id.asString().empty() ? nullptr : findIncludedWidget(mWidgets, id.asInt());
    mCanBuild = mCanBuild && value;
}

void ActionParameters::read(const char*, GameScreen*& value) {
    WidgetListener* listener = mWidgets.getListener();
    value = listener ? listener->getScreen() : nullptr;
    mCanBuild = mCanBuild && value;
}

// Leaves mCanBuild alone, so an action that takes a popup has to cope with null.
void ActionParameters::read(const char*, PopupControl*& value) {
    WidgetListener* listener = mWidgets.getListener();
    GameScreen* screen = listener ? listener->getScreen() : nullptr;
    value = screen ? screen->getPopupControl() : nullptr;
}

}
