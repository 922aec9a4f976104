#pragma once

#include "game/ui/ResizablePopupScreen.h"
#include "game/ui/ScreenIds.h"

namespace Fluvo {

// Base class for the pages of the settings. Each is a towel with a close button, and opens from the pressed
// button.
class SettingsPage : public ResizablePopupScreen {
public:
    struct Description {
        ScreenId id;
        const char* name;   // the page's name in events
        const char* layout;
    };
    explicit SettingsPage(const Description& description);

    void enter() override;

protected:
    virtual void prepare() {}   // called when the layout is loaded, but not shown yet

private:
    const Description mDescription;
};

}
