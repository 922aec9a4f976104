#pragma once

#include "game/screens/popups/NoticePopup.h"

namespace Fluvo {

// Good news of the map: a place opened, a duck appeared. One class for all of them; its source has a table of
// what each says, and the message with which it tells that it was read.
class Screen_Notice : public NoticePopup {
public:
    explicit Screen_Notice(int screenId);

    void enter() override;

protected:
    void buttonPressed(int id) override;
    void onAnimationFinished(bool opened, bool closed) override;

private:
    struct Notice;
    static const Notice kNotices[];
    const Notice& mNotice;
};

}
