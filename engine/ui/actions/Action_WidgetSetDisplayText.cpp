/*
 * Gives a label or push button its text, which is looked up when the action runs, not when it is
 * created. Other widgets stay as they are.
 */
#include "engine/ui/actions/Action_WidgetSetDisplayText.h"

#include "engine/files/TextManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"

namespace Tessaro {

void Action_WidgetSetDisplayText::apply(Widget& widget, float) {
    const std::string text = TextManager::hasString(mText) ? TextManager::getString(mText) : mText;
    if (auto* label = dynamic_cast<Widget_Label*>(&widget))
        label->setText(text);
    else if (auto* button = dynamic_cast<Widget_PushButton*>(&widget))
        button->setText(text);
}

}
