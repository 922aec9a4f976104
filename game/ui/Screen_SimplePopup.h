#pragma once

#include "game/ui/ResizablePopupScreen.h"
#include "game/ui/ScreenArguments.h"

#include <string>

namespace Fluvo {

// The game's message box: a heading, a text, perhaps a picture, and one or two buttons. The answer is a
// message with the "ID" that the caller chose. It is Messages::kYes for "yes" or the only button, and
// Messages::kNo for "no" or if the player closes the box.
class Screen_SimplePopup : public ResizablePopupScreen {
public:
    Screen_SimplePopup();

    void loadPropertyList(const PropertyList& properties) override {
        mNews = fromProperties<News>(properties);
    }
    void enter() override;

    int getPopupId() const { return mNews.id; }

protected:
    void dismiss() override {
        if (isOpen())   // before that, the player can't have read it
            _answer(false);
    }
    void buttonPressed(int id) override;

private:
    void _show(int id, bool shown, const std::string& text);
    void _answer(bool accepted);

    News mNews;
};

}
