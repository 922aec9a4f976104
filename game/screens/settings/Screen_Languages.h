#pragma once

#include "game/screens/settings/SettingsPage.h"

namespace Fluvo {

// Everybody finds his language by its own name. The choice counts when the page is gone.
class Screen_Languages : public SettingsPage {
public:
    Screen_Languages();

    void loadPropertyList(const PropertyList& properties) override;
    void exit() override { _applyChoice(); }

protected:
    void prepare() override;
    void buttonPressed(int id) override;
    void closeTowel() override;
    void onAnimationFinished(bool opened, bool closed) override;

private:
    void _showMarks();
    bool _applyChoice();   // false when it is the language that was there before

    int mChosen;
};

}
