#pragma once

#include "engine/ui/WidgetManager.h"

#include <string>

namespace Tessaro {

class Widget_Label;

}

namespace Fluvo {

// The progress of a download, with a caption.
class DownloadBar {
public:
    DownloadBar();

    void setCaption(const std::string& text);
    void setProgress(float share);   // 0 to 1; the bar disappears one second after the last call
    void update(float dt);
    void draw(Tessaro::SpriteBatch& batch);
    bool isSeen() const { return mSecondsLeft > 0; }

private:
    Tessaro::WidgetManager mWidgets;
    Tessaro::Widget_Label* mCaption;
    float mProgress = 0;
    float mSecondsLeft = 0;
};

}
