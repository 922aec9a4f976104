#pragma once

#include "engine/core/Lifetime.h"
#include "engine/core/PropertyList.h"
#include "engine/core/SharedPtr.h"

#include <string>
#include <vector>

namespace Tessaro {

class Curve;
class GameScreen;
class PopupControl;
class Texture;
class Widget;
class WidgetManager;

// What a scripted action is made from: the attributes of its element, where "@name" stands for a variable,
// and the screen that it belongs to. What is missing reads as 0, empty or false. Without its widget, or its
// screen, an action isn't built; a widget that isn't included counts as missing.
class ActionParameters {
public:
    ActionParameters(WidgetManager& widgets, const PropertyList& variables, const PropertyList& attributes)
        : mWidgets(widgets), mVariables(variables), mAttributes(attributes) {}

    void read(const char* name, float& value) const;
    void read(const char* name, int& value) const;
    void read(const char* name, bool& value) const;
    void read(const char* name, std::string& value) const;
    void read(const char* name, Vector2& value) const;
    void read(const char* name, SharedPtr<Curve>& value) const;
    void read(const char* name, SharedPtr<Texture>& value) const;
    void read(const char* name,
              std::vector<LivePtr<Widget>>& value) const;   // "1,2,3", without those that are missing
    void read(const char* name, Widget*& value);

    // These don't stand in the element, or are all of it.
    void read(const char*, WidgetManager*& value) const { value = &mWidgets; }
    void read(const char*, PropertyList& value) const { value = mAttributes; }
    void read(const char*, GameScreen*& value);
    void read(const char*, PopupControl*& value);   // null when the screen has no frame

    bool canBuild() const { return mCanBuild; }

private:
    Property _value(const char* name) const;

    WidgetManager& mWidgets;
    const PropertyList& mVariables;
    const PropertyList& mAttributes;
    bool mCanBuild = true;
};

Widget* findIncludedWidget(const WidgetManager& widgets, int id);

}
