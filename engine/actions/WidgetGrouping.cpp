/*
 * Computes the widget ids of each repetition from a layout element. With the type "separate", each
 * member has its own range; otherwise all members move together from a common start.
 */
#include "engine/actions/WidgetGrouping.h"

#include "engine/actions/ScriptElement.h"

namespace Tessaro {

WidgetGrouping::WidgetGrouping(const ScriptElement& element)
    : mTogether(element.attributes.getString("type") != "separate"), mFrom(element.getInt("from")),
      mTo(element.getInt("to")), mStep(element.getInt("step")) {
    for (const ScriptElement& child : element.children)
        mMembers[child.attributes.getString("name")] =
            mTogether ? Member{child.getInt("offset"), 0} : Member{child.getInt("from"), child.getInt("to")};
}

int WidgetGrouping::stepCount() const {
    // From 20 to 27 with a step of 4 gives 8 / 4 = 2 steps.
    if (mTogether)
        return mStep == 0 ? 0 : (mTo - mFrom + 1) / mStep;
    // The member whose name sorts first sets the count for all: from 20 to 24 gives 5.
    return mMembers.empty() ? 0 : mMembers.begin()->second.to - mMembers.begin()->second.from + 1;
}

std::map<std::string, int> WidgetGrouping::valuesAt(int index) const {
    std::map<std::string, int> values;
    // Together: start 20, step 4, index 1 and offset 2 give 26. Separate: a member from 20 to 21
    // is left out at index 2.
    for (const auto& [name, member] : mMembers)
        if (mTogether)
            values[name] = mFrom + mStep * index + member.from;
        else if (member.from + index <= member.to)
            values[name] = member.from + index;
    return values;
}

}
