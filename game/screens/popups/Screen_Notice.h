#pragma once

#include "game/screens/popups/NoticePopup.h"
#include "game/ui/ScreenArguments.h"

namespace Fluvo {

// Tells good news on the map, such as an opened gate or a new duck. kNotices has the texts of each notice,
// and the message that is sent when the player has closed it. For a gate, it also shows what the gate gave.
class Screen_Notice : public NoticePopup {
public:
    explicit Screen_Notice(int screenId);

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;

protected:
    void buttonPressed(int id) override;
    void onAnimationFinished(bool opened, bool closed) override;

private:
    struct Notice;
    static const Notice kNotices[];
    const Notice& mNotice;
    GateNotice mGate;   // empty for other notices
};

}
