#pragma once

#include <map>
#include <string>

namespace Tessaro {

struct ScriptElement;

// Tells which widgets belong together, by their ids. For example, card 0 has picture 20 and label 30, and
// card 1 has picture 21 and label 31. Layouts define it with "WidgetGrouping" and repeat actions for each
// card with "ForEachWidgetIn".
class WidgetGrouping {
public:
    explicit WidgetGrouping(const ScriptElement& element);

    int stepCount() const;
    std::map<std::string, int> valuesAt(int index) const;   // widget ids by name

private:
    struct Member {
        int from = 0;   // the first card's widget; if mTogether, its distance from mFrom
        int to = 0;
    };
    bool mTogether;
    int mFrom;
    int mTo;
    int mStep;
    std::map<std::string, Member> mMembers;
};

}
