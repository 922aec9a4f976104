#pragma once

#include "host/PanelWebView.h"
#include "publisher/panel/PellWebTextField.h"

#include <cstdint>
#include <string>
#include <vector>

// The web panel, as the game sees it. The library knows what lies where; the game draws it and hands on what
// the player does. Places are in the game's own units, from the top left.
struct PellPanelPart {
    enum Kind { Colour, Picture, Page, Spinner, Field };
    Kind kind;
    double x, y, width, height;
    std::string name = {};                     // of the picture, or the text of the field
    std::uint32_t colour = 0;                  // 0xRRGGBB
    const PellWebTextField* field = nullptr;   // its style and cursor; only until the next update()
};

class PellMobile {
public:
    virtual ~PellMobile() = default;

    virtual void openPelloriaWindow(const std::string& target = {}, const std::string& id = {}) = 0;
    virtual void closePelloriaWindow() = 0;
    virtual bool isPelloriaWindowOpen() const = 0;

    virtual void resize(int width, int height) = 0;             // of the game's picture; first of all
    virtual std::vector<PellPanelPart> getParts() const = 0;    // from behind; none while it is closed
    virtual const Host::PanelWebView::Picture* getPage() = 0;   // null unless there is a newer one

    virtual void touch(Host::PanelWebView::Touch what, double x, double y) = 0;
    virtual void wheel(double x, double y, double dx, double dy) = 0;
    virtual void type(const std::string& text) = 0;
    virtual void key(std::uint32_t key) = 0;   // Host::PanelWebView::Key

    static std::string
    getButtonPicture(int size);   // of a button that opens it: "pell32", "pell48" or "pell64"
};
