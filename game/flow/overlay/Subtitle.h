#pragma once

#include "engine/ui/WidgetManager.h"

#include <optional>
#include <string>

namespace Tessaro {

class Widget_Label;

}

namespace Fluvo {

// Shows what a friend says, in the friend's colour.
class Subtitle {
public:
    Subtitle();

    void show(const std::string& text, const std::string& speaker, float seconds);
    void fadeOut();
    void update(float dt);
    void draw(Tessaro::SpriteBatch& batch);
    // Sets the middle of the words on the screen. Null: they are at its bottom.
    void setPlace(std::optional<Tessaro::Vector2> middle) { mPlace = middle; }
    void setFoot(float pixels) { mFoot = pixels; }   // height of the banner below the subtitle
    bool isSeen() const { return mSecondsLeft > 0; }

private:
    Tessaro::WidgetManager mWidgets;
    Tessaro::Widget_Label* mWords;
    float mSecondsLeft = 0;
    float mOpacity = 0;
    float mFoot = 0;
    std::optional<Tessaro::Vector2> mPlace;
};

}
