#pragma once

#include "publisher/panel/PellMobile.h"
#include "publisher/panel/PellWebTextField.h"

#include <string>
#include <vector>

// What the open panel looks like: the page in a thin frame, below a bar with three buttons. It slides in and
// out.
class PellWebViewController {
public:
    // "slideFromLeft" or "slideFromRight"; otherwise it comes from below.
    explicit PellWebViewController(const std::string& transition);

    void resize(int width, int height);
    void open(double now);
    void close(double now);
    bool isClosing() const { return mIsClosing; }
    bool isGone(double now) const { return mIsClosing && now >= mStart + kDuration; }

    enum Target { Nothing, Logo, Close, Menu, Send, Page };
    Target at(double x, double y) const;
    std::vector<PellPanelPart> getParts(double now, bool isLoading) const;

    struct Place {
        double x, y, width, height;
        bool contains(double atX, double atY) const {
            return atX >= x && atY >= y && atX < x + width && atY < y + height;
        }
    };
    Place getPage() const;   // the page's place once the panel has slid in
    bool hasMenu = false;    // the page has a menu, so the menu button works
    PellWebTextField field;

    static constexpr double kDuration = 0.5;   // seconds

private:
    Place _placeOf(Target button) const;

    std::string mTransition;
    double mWidth = 0, mHeight = 0, mStart = 0;
    bool mIsClosing = false;
};
