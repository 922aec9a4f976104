#pragma once

#include "game/data/levels/LevelDescription.h"
#include "game/ui/ResizablePopupScreen.h"

#include <string>
#include <vector>

namespace Fluvo {

// Explains the things in a level, each on a page with a picture. A level can have its own texts, with the
// keys HINT_<id>_1 to HINT_<id>_3. For its mystery version, they are HINT_<id>_MYSTERY_1 to
// HINT_<id>_MYSTERY_3.
class Screen_Hint : public ResizablePopupScreen {
public:
    Screen_Hint();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;

protected:
    void buttonPressed(int id) override;

private:
    struct Page {
        std::string words;     // text key
        std::string picture;   // in the texture folder
    };
    void _collectPages();
    void _show(int page);

    LevelDescription mLevel;
    std::vector<Page> mPages;
    int mPage = 0;
};

}
