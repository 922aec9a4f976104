/*
 * Edits a line of UTF-8 text with a cursor and a selection. Both ends of the selection are byte
 * offsets, and the cursor may lie on either side of the anchor, so the edits first put the two in
 * order. The page's messages set the contents and the limit, and getInfo() reports the state back
 * to it in characters instead of bytes.
 */
#include "publisher/panel/PellWebTextField.h"

#include <algorithm>

namespace {

// Bytes of the form 10xxxxxx continue a character. In "é", which is c3 a9, the first byte starts
// one and the second doesn't.
bool startsCharacter(char byte) { return (byte & 0xc0) != 0x80; }

std::int64_t countCharacters(const std::string& text) {
    return std::count_if(text.begin(), text.end(), startsCharacter);
}

// Starts from the defaults, so what a message leaves out of its style returns to the default, not
// to the previous style.
PellWebTextField::Style readStyle(const PellValue& given) {
    PellWebTextField::Style style;
    style.isRound = given["border_style"].getText() == "round";
    style.borderWidth = given["border_width"].getNumber(style.borderWidth);
    style.borderRadius = given["border_radius"].getNumber(style.borderRadius);
    style.borderColor = std::uint32_t(given["border_color"].getInteger());
    style.backgroundColor = given["background_color"].getInteger(style.backgroundColor);
    style.fontFamily = given["font_family"].getText(style.fontFamily);
    style.fontSize = given["font_size"].getNumber(style.fontSize);
    style.fontColor = std::uint32_t(given["font_color"].getInteger());
    return style;
}

}

// What the message leaves out keeps its value, except inside "bounds" and "style", which are
// replaced as a whole.
void PellWebTextField::handleUpdateMessage(const PellValue& message) {
    isVisible = message["visible"].getBool(isVisible);
    if (const PellValue& place = message["bounds"]; place.isMap())
        bounds = {int(place["x"].getInteger()), int(place["y"].getInteger()), int(place["w"].getInteger()),
                  int(place["h"].getInteger())};
    if (message["style"].isMap())
        style = readStyle(message["style"]);
    // The cursor jumps to the end just when the text differs, so a page that repeats the current
    // text doesn't disturb the player's typing.
    if (const std::string text = message["value"].getText(value); text != value) {
        value = text;
        cursor = anchor = value.size();
    }
    placeholder = message["placeholder"].getText(placeholder);
    mMaxLength = message["max_length"].getInteger(mMaxLength);
    if (!message["native_send_button"].isNull())
        supportsSendButton = message["native_send_button"].getBool();
}

// For "né!" with anchor 1 and cursor 4, the selection starts at character 1 and is 2 characters
// long.
PellFields PellWebTextField::getInfo() const {
    const auto [start, end] = std::minmax({anchor, cursor});
    return {{"value", value},
            {"visible", isVisible ? 1 : 0},
            {"selection_start", countCharacters(value.substr(0, start))},
            {"selection_length", countCharacters(value.substr(start, end - start))}};
}

bool PellWebTextField::type(const std::string& text) {
    const auto [start, end] = std::minmax({anchor, cursor});
    // Tried on a copy, so that a refusal leaves text and selection as they were.
    std::string changed = value;
    changed.replace(start, end - start, text);
    const bool isPasted = text.find('\n') != std::string::npos;   // pasted text may have any length
    // Counts the text after the replacement. The limit starts at 0, so text without a line break
    // is refused until the page sends "max_length".
    if (mMaxLength >= 0 && !isPasted && countCharacters(changed) > mMaxLength)
        return false;
    value = std::move(changed);
    cursor = anchor = start + text.size();
    return true;
}

void PellWebTextField::erase() {
    // Without a selection, the character before the cursor is selected first. In "né" the cursor
    // goes from 3 to 1, and two bytes are erased. At the start of the text nothing happens.
    if (anchor == cursor)
        moveCursor(false, true);
    const auto [start, end] = std::minmax({anchor, cursor});
    value.erase(start, end - start);
    cursor = anchor = start;
}

void PellWebTextField::moveCursor(bool isForward, bool isSelecting) {
    // A plain arrow key ends a selection at its edge in that direction, without moving further.
    if (!isSelecting && anchor != cursor) {
        cursor = anchor = isForward ? std::max(anchor, cursor) : std::min(anchor, cursor);
        return;
    }
    const std::size_t end = isForward ? value.size() : 0;
    while (cursor != end) {
        // Adding -1 wraps around in the unsigned type, which amounts to subtracting 1.
        cursor += isForward ? 1 : -1;
        if (cursor == end || startsCharacter(value[cursor]))
            break;
    }
    if (!isSelecting)
        anchor = cursor;
}

void PellWebTextField::select(std::size_t from, std::size_t to) {
    // Limits the offset to the text and moves it back to the start of a character: in "né", offset
    // 2 becomes 1.
    const auto startOfCharacter = [this](std::size_t place) {
        place = std::min(place, value.size());
        while (place > 0 && place < value.size() && !startsCharacter(value[place]))
            --place;
        return place;
    };
    anchor = startOfCharacter(from);
    cursor = startOfCharacter(to);
}
