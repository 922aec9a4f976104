#pragma once

#include "engine/core/PropertyList.h"
#include "game/data/rewards/Rewards.h"
#include "game/ui/ResizablePopupScreen.h"

#include <string>
#include <vector>

namespace Fluvo {

// Base class for small popups with a heading, a text, and one or two buttons below each other. Most use the
// layout SN_Notice.xml. All texts are given as text keys.
class NoticePopup : public ResizablePopupScreen {
public:
    using ResizablePopupScreen::ResizablePopupScreen;

protected:
    enum Widgets {
        kBand = 2,
        kHeading = 3,
        kPicture = 4,
        kExtra = 5,   // an additional widget above the buttons, in some layouts
        kMainButton = 6,
        kOtherButton = 7,
        kWords = 8,
        kLastButton = 9   // in layouts with one more button
    };

    struct Texts {
        std::string heading, words, mainButton, otherButton;   // a button without a text is hidden
        std::string picture = {};                              // its path; empty: no picture
        std::vector<std::string> more = {};   // paragraphs for kExtra, if the layout has a label there
        std::vector<GameSettings::Gift> gifts = {};   // shown below the words
        Tessaro::PropertyList values = {};            // for placeholders in the words, such as "%l"
    };
    void show(const Texts& texts, const std::string& layout = "/Fluvo/Data/SN_Notice.xml");

private:
    // A row, and the pictures and numbers on it.
    enum GiftWidgets { kGifts = 20, kFirstPicture = 21, kFirstAmount = 31 };

    void _showGifts(const std::vector<GameSettings::Gift>& gifts);
};

}
