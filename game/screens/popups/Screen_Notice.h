#pragma once

#include "game/screens/popups/NoticePopup.h"

namespace Fluvo {

// Good news on the map, such as an opened gate or a new duck. The source has a table with the texts of each
// notice and the message that tells that it was read.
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
