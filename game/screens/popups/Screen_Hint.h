#pragma once

#include "game/data/LevelDescription.h"
#include "game/ui/ResizablePopupScreen.h"

#include <string>
#include <vector>

namespace Fluvo {

// What the things in a level do, a page with a picture for each. A level can have words of its own, under
// HINT_, its id and _1 to _3; where a strange duck visits it, _MYSTERY stands before the number.
class Screen_Hint : public ResizablePopupScreen {
public:
    Screen_Hint();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;

protected:
    void buttonPressed(int id) override;

private:
    struct Page {
        std::string words;     // key
        std::string picture;   // in the texture folder
    };
    void _collectPages();
    void _show(int page);

    LevelDescription mLevel;
    std::vector<Page> mPages;
    int mPage = 0;
};

}
