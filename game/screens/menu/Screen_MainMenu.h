#pragma once

#include "engine/core/Message.h"
#include "game/screens/map/LocationPictures.h"
#include "game/screens/menu/MenuOffers.h"
#include "game/ui/WidgetScreen.h"

namespace Tessaro {
class SkeletonActor;
class SoundEffectInstance;
struct PushCommand;
}

namespace Fluvo {

// The first screen. At the start of the program, it shows a progress bar while it loads the rest of the game,
// and asks new players the first questions. From here, the player goes to the map, or to the first level.
class Screen_MainMenu : public WidgetScreen, private Tessaro::MessageReceiver {
public:
    Screen_MainMenu();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void covered() override;
    void uncovered() override;
    void exit() override;
    void startMusic() override;
    void update(bool isTop, float dt) override;
    void draw(int pass) override;
    void back() override;
    void transitionStateChanged(int state) override;
    bool handlePushCommand(const PropertyList& properties) override;

private:
    // Leaving begins with a tap on Play and lasts until the map replaces the menu.
    enum class Phase { Loading, Asking, Arriving, Ready, Leaving };

    void _load();
    void _showMenu();
    void _startOffers();
    void _loadGubbo();
    void _showLocalLogo();
    void _arrive();
    void _playAmbience();
    void _play();
    void _startFirstLevel();
    void _openSettings();
    void _openDresser();
    void _showNewThings();
    void _openPage(int page);                             // a Messages::Page
    void _openMap(const Tessaro::PushCommand& command);   // for links that open something on the map

    void buttonPressed(int id) override;
    void playWidgetSound(Widget& widget, Tessaro::WidgetFingerEvent event) override;
    bool messageRx(Tessaro::Message& message) override;

    Phase mPhase = Phase::Loading;
    bool mIsFirstLoad = false;
    std::string mLink;         // the link to follow when the menu is shown
    std::string mNextScreen;   // the screen that the map will open next
    bool mAsksForNotices = false;
    Tessaro::SharedPtr<Tessaro::SkeletonActor> mGubbo;
    Tessaro::SharedPtr<Tessaro::SoundEffectInstance> mAmbience;
    LocationPictures mMapPictures;
    MenuOffers mOffers{mWidgets};
};

}
