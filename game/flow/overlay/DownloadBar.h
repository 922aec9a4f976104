#pragma once

#include "engine/ui/WidgetManager.h"

#include <string>

namespace Tessaro {

class Widget_Label;

}

namespace Fluvo {

// How much of a download has come, with a word about what it is.
class DownloadBar {
public:
    DownloadBar();

    void setCaption(const std::string& text);
    void setProgress(float share);   // 0 to 1; 1 ends it
    void update(float dt);
    void draw(Tessaro::SpriteBatch& batch);
    void reloadFonts() { mWidgets.reloadFonts(); }
    bool isSeen() const { return mSecondsLeft > 0; }

private:
    Tessaro::WidgetManager mWidgets;
    Tessaro::Widget_Label* mCaption;
    float mProgress = 0;
    float mSecondsLeft = 0;
};

}
