#pragma once

#include "game/ui/ResizablePopupScreen.h"

#include <string>

namespace Fluvo {

// The base of small popups: a heading, words and one or two buttons below each other, on the layout that they
// share. Texts are keys.
class NoticePopup : public ResizablePopupScreen {
public:
    using ResizablePopupScreen::ResizablePopupScreen;

protected:
    enum Widgets {
        kBand = 2,
        kHeading = 3,
        kPicture = 4,
        kExtra = 5,   // what a layout adds, above the buttons
        kMainButton = 6,
        kOtherButton = 7,
        kWords = 8,
        kLastButton = 9   // of layouts with one more
    };

    struct Texts {
        std::string heading, words, mainButton, otherButton;   // a button without its text is hidden
        std::string picture = {};                              // its path: none, and there is no room for it
        std::string name = {};                                 // of what the words are about, above them
    };
    void show(const Texts& texts, const std::string& layout = "/Fluvo/Data/SN_Notice.xml");
};

}
