#pragma once

#include "game/ui/ScreenIds.h"
#include "game/ui/WidgetScreen.h"

#include <string>

namespace Fluvo {

// The form for a new picture or background of a map. Tapping a field opens a keyboard on the screen. Pictures
// are chosen from a list. The form then fills in their sizes.
class Screen_LocationMapEditorAddWidgetScreen final : public WidgetScreen {
public:
    Screen_LocationMapEditorAddWidgetScreen() : WidgetScreen(kScreenLocationMapEditorAddWidgetScreen) {}

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void update(bool isTop, float dt) override;

    void setEntryTextAndCommit(const std::string& text);   // called by the list of pictures

private:
    void _showForm();
    void _showKeys();
    void _commit();
    void _deriveFrom(int field);
    void _labelKeys();
    void _add();
    std::string _get(int field) const;
    void _set(int field, const std::string& value);
    void _show(int first, int last, bool isShown);
    void buttonPressed(int id) override;

    bool mIsBackground = false;
    bool mIsTyping = false;
    bool mIsUpperCase = true;
    int mField = -1;
    std::string mTyped;
};

}
