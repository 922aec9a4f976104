#pragma once

#include "host/PanelWebView.h"
#include "publisher/panel/PellWebTextField.h"

#include <cstdint>
#include <string>
#include <vector>

// A part of the web panel. The library decides where the parts are; the game draws them, and passes the
// player's input on to PellMobile. Places are in the game's own units, from the top left.
struct PellPanelPart {
    enum Kind { Colour, Picture, Page, Spinner, Field };
    Kind kind;
    double x, y, width, height;
    std::string name = {};                     // the picture's name, or the field's text
    std::uint32_t colour = 0;                  // 0xRRGGBB
    const PellWebTextField* field = nullptr;   // for its style and selection; valid until the next update()
};

class PellMobile {
public:
    virtual ~PellMobile() = default;

    virtual void openPelloriaWindow(const std::string& target = {}, const std::string& id = {}) = 0;
    virtual void closePelloriaWindow() = 0;
    virtual bool isPelloriaWindowOpen() const = 0;

    virtual void resize(int width, int height) = 0;   // of the game's picture; call it first
    // from back to front; none while the panel is closed
    virtual std::vector<PellPanelPart> getParts() const = 0;
    virtual const Host::PanelWebView::Picture* getPage() = 0;   // null if the page hasn't changed

    virtual void touch(Host::PanelWebView::Touch what, double x, double y) = 0;
    virtual void wheel(double x, double y, double dx, double dy) = 0;
    virtual void type(const std::string& text) = 0;
    // `key` is one of Host::PanelWebView::Key. With the shift key, Left and Right select text.
    virtual void key(std::uint32_t key, bool hasShift = false) = 0;
    // Selects a part of the text field's text, from one byte to another. The game calls this when the player
    // touches or drags over the text, because only the game knows where its letters are.
    virtual void selectText(std::size_t from, std::size_t to) = 0;

    // For a button that opens the panel: "pell32", "pell48" or "pell64".
    static std::string getButtonPicture(int size);
};
