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

// The parameters of a scripted action: the attributes of its element, where "@name" stands for a variable,
// and the screen with the layout. Missing values are 0, empty or false. An action that needs a missing widget
// or screen isn't built. A widget that scripts can't find (see `includeInBuildIn`) counts as missing.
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
              std::vector<LivePtr<Widget>>& value) const;   // "1,2,3"; missing widgets are left out
    void read(const char* name, Widget*& value);

    // These ignore the name, as their value isn't in one attribute. A PropertyList gets all attributes.
    void read(const char*, WidgetManager*& value) const { value = &mWidgets; }
    void read(const char*, PropertyList& value) const { value = mAttributes; }
    void read(const char*, GameScreen*& value);
    void read(const char*, PopupControl*& value);   // null if the screen has no frame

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
