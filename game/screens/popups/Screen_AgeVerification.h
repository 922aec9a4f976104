#pragma once

#include "game/screens/popups/NoticePopup.h"

namespace Fluvo {

// Asks once how old the player is, with a wheel of numbers.
class Screen_AgeVerification : public NoticePopup {
public:
    Screen_AgeVerification();

    void enter() override;

protected:
    void dismiss() override {}   // the player must answer
    void buttonPressed(int id) override;
    void onWidgetUpdated(int id, Tessaro::WidgetUpdateRecord& record, Widget& widget) override;

private:
    void _setAge(int age);

    int mAge = 0;
};

}
