#pragma once

#include "engine/ui/WidgetManager.h"
#include "game/flow/overlay/Notice.h"

namespace Tessaro {

class Widget_Label;

}

namespace Fluvo {

// A text on a pill that slides in from above and leaves when it is touched.
class ShortNotice final : public NoticePresenter {
public:
    static constexpr float kShort = 1, kLong = 6;   // durations in seconds, for post() and Notice

    ShortNotice();

    void show(const Notice& notice) override;
    void hide() override { mSecondsLeft = 0; }
    bool update(float dt) override;
    void draw(Tessaro::SpriteBatch& batch) override;
    bool isAt(Tessaro::Vector2 place) const override;

private:
    Tessaro::Rect _place() const;

    Tessaro::WidgetManager mWidgets;
    Tessaro::Widget_Label* mWords;
    float mSecondsLeft = 0;
    bool mStays = false;
    float mShare = 0;   // how far it has slid in, 0 to 1
};

}
