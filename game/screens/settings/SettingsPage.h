#pragma once

#include "game/ui/ResizablePopupScreen.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo {

// A page of the settings: a towel with a close button, which opens from the pressed button.
class SettingsPage : public ResizablePopupScreen {
public:
    struct Description {
        ScreenId id;
        const char* name;   // in events
        const char* layout;
    };
    explicit SettingsPage(const Description& description);

    void enter() override;

protected:
    virtual void prepare() {}   // the layout is loaded, but not shown yet

private:
    const Description mDescription;
};

}
