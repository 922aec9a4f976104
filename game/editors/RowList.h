#pragma once

#include <string>
#include <vector>

namespace Tessaro {
class WidgetManager;
}

namespace Fluvo::RowList {

enum { kScroller = 400, kFirstRow = 401, kLastRow = 1401 };   // IDs of widgets

struct Row {
    std::string words;
    const char* texture;
};
// Shows a list of buttons that can be scrolled, with the row `chosen` in view. It replaces the previous list.
void show(Tessaro::WidgetManager& widgets, const std::vector<Row>& rows, int chosen = 0);

std::string nameOf(const std::string& file);   // without folder and extension
bool isFolder(const std::string& name);

}
