#pragma once

#include "publisher/base/PellValue.h"

#include <cstdint>
#include <string>

// A line of text that the game shows over the page's chat input. The page sets its place, style and text, and
// is told of every change.
class PellWebTextField {
public:
    struct Style {
        bool isRound = false;   // otherwise it has no border
        double borderWidth = 1, borderRadius = 5, fontSize = 14;
        std::uint32_t borderColor = 0, fontColor = 0;   // 0xRRGGBB
        std::int64_t backgroundColor = -1;              // 0xRRGGBB; -1: none
        std::string fontFamily = "Helvetica Neue";
    };
    struct Bounds {
        int x = 0, y = 0, width = 0, height = 0;   // relative to the panel's page
    };

    void handleUpdateMessage(const PellValue& message);
    PellFields getInfo() const;           // for the page
    bool type(const std::string& text);   // instead of the selection; false if it would be too long
    void erase();                         // the selection, or else the character before the cursor
    // By one character. If `isSelecting` is false, this ends the selection.
    void moveCursor(bool isForward, bool isSelecting = false);
    void select(std::size_t from, std::size_t to);   // `to` is the new cursor

    bool isVisible = false;
    bool supportsSendButton = false;
    Bounds bounds;
    Style style;
    std::string value, placeholder;
    std::size_t cursor = 0;   // the number of bytes in front of it
    std::size_t anchor = 0;   // the other end of the selection; the same as `cursor` if there is none

private:
    std::int64_t mMaxLength = 0;   // in characters; below 0: no limit
};
