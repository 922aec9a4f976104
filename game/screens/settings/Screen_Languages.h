#pragma once

#include "game/screens/settings/SettingsPage.h"

namespace Fluvo {

// Lists the languages by their own names. The choice takes effect when the page is closed.
class Screen_Languages : public SettingsPage {
public:
    Screen_Languages();

    void loadPropertyList(const PropertyList& properties) override;
    void exit() override;

protected:
    void prepare() override;
    void buttonPressed(int id) override;
    void closeTowel() override;
    void onAnimationFinished(bool opened, bool closed) override;

private:
    void _showMarks();
    bool _isNew() const;   // whether another language is chosen

    int mChosen;
};

}
