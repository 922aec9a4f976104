/*
 * Scales texts to suit the screen and copies widgets, singly or as trees. equaliseTextScale() and
 * copyWidgetFromTemplate() reach labels and buttons alike through withWords(). The latter hands
 * its copy to the caller, who has to add it to a screen, whereas copyWidgetTree() adds its copies
 * to the manager itself.
 */
#include "game/ui/WidgetTemplates.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/files/TextManager.h"
#include "engine/render/BitmapFont.h"
#include "engine/render/TextureManager.h"
#include "engine/ui/WidgetManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

// Calls `visit` if the widget is a label or a button. Other kinds have no text.
template <class Visit> void withWords(Widget* widget, Visit&& visit) {
    // Each branch passes the concrete type, so `visit` must compile for both; the callers use
    // generic lambdas.
    if (auto* label = dynamic_cast<Widget_Label*>(widget))
        visit(*label);
    else if (auto* button = dynamic_cast<Widget_PushButton*>(widget))
        visit(*button);
}

}

void ScreenSettings::fitLabelText(Widget_Label& label, float baseSize) {
    // 0 up to a width of 320, and 1 from 768 on. A width of 544 gives 0.5, which makes the text
    // 1.5 times as large.
    const float wide = std::clamp((screenMetrics().size.x - 320) / 448, 0.0f, 1.0f);
    // Dividing by the line height makes the size independent of the font: with a line height of
    // 42, a base size of 1 on a narrow screen gives a scale of 0.5. The check prevents a division
    // by zero.
    if (label.getFont() && label.getFont()->getLineHeight() > 0)
        label.setTextScale(21 * baseSize * (1 + wide) / label.getFont()->getLineHeight());
}

void ScreenSettings::equaliseTextScale(WidgetManager& widgets, const std::vector<int>& ids) {
    float smallest = 1e9f;
    for (int id : ids)
        withWords(widgets.getWidget(id), [&](auto& widget) {
            // Empty texts don't count, but get the result too: scales of 0.8 and 0.6, and 0.4 on
            // an empty label, all become 0.6.
            if (!widget.getText().empty())
                smallest = std::min(smallest, widget.getTextScale());
        });
    for (int id : ids)
        withWords(widgets.getWidget(id), [&](auto& widget) { widget.setTextScale(smallest); });
}

std::unique_ptr<Widget> ScreenSettings::copyWidgetFromTemplate(const Widget& original,
                                                               const WidgetCopy& copy) {
    std::unique_ptr<Widget> widget = original.clone(copy.id);
    // Row 0 lies on the original. With a step of (0, 50), row 3 is 150 further along y.
    widget->setLocalPosition(original.getLocalPosition2D() + copy.step * float(copy.row));
    const std::string* const textures[] = {&copy.texture, &copy.hilightTexture};
    // Slot 0 takes the normal texture and slot 1 the highlight. An empty name leaves the clone's
    // slot alone.
    for (int slot = 0; slot < 2; slot++)
        if (!textures[slot]->empty())
            widget->setTexture(
                slot, TextureManager::getManager()->getTexture("/Fluvo/Textures/" + *textures[slot]));
    if (!copy.text.empty())
        withWords(widget.get(), [&](auto& worded) {
            // The text may be a key of TextManager; if it isn't one, it is shown as it stands.
            worded.setText(TextManager::hasString(copy.text) ? TextManager::getString(copy.text) : copy.text);
        });
    return widget;
}

Widget* ScreenSettings::copyWidgetTree(WidgetManager& widgets, const Widget& original, int id, Node& parent) {
    // Must be added before its parts, since it is the parent that they are given.
    Widget* copy = widgets.addWidget(original.clone(id), original.getPriority(), parent);
    std::vector<const Widget*> parts;   // the newest first
    for (const Node* child = original.getFirstChild(); child; child = child->getNextSibling())
        if (auto* part = dynamic_cast<const Widget*>(child))
            parts.push_back(part);
    // Runs backwards to add the parts in their original order. Ids keep their distances throughout
    // the tree: if 100 is copied as 200, its part 103 becomes 203.
    for (auto part = parts.rbegin(); part != parts.rend(); ++part)
        copyWidgetTree(widgets, **part, id + (*part)->getWidgetNameAsInt() - original.getWidgetNameAsInt(),
                       *copy);
    return copy;
}

}
