#pragma once

#include "publisher/base/PellValue.h"

#include <cstdint>
#include <string>

// One line of text that the game shows over the chat input of the page. The page sets its place, its look and
// its text, and is told of every change.
class PellWebTextField {
public:
    struct Style {
        bool isRound = false;   // else without a border
        double borderWidth = 1, borderRadius = 5, fontSize = 14;
        std::uint32_t borderColor = 0, fontColor = 0;   // 0xRRGGBB
        std::int64_t backgroundColor = -1;              // none
        std::string fontFamily = "Helvetica Neue";
    };
    struct Bounds {
        int x = 0, y = 0, width = 0, height = 0;   // in the panel's content
    };

    void handleUpdateMessage(const PellValue& message);
    PellFields getInfo() const;           // as the page wants it
    bool type(const std::string& text);   // at the cursor; false when it would grow too long
    void erase();                         // the character before the cursor
    void moveCursor(bool isForward);      // by one character

    bool isVisible = false;
    bool supportsSendButton = false;
    Bounds bounds;
    Style style;
    std::string value, placeholder;
    std::size_t cursor = 0;   // bytes of the value in front of it

private:
    std::int64_t mMaxLength = 0;   // in characters; below 0 there is none
};
