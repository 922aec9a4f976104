#pragma once

#include "engine/core/Message.h"
#include "engine/core/SharedPtr.h"
#include "game/data/levels/LevelChoice.h"

#include <optional>

namespace Tessaro {
class Curve;
class WidgetManager;
}

namespace Fluvo {

// Shows a parcel that hops in the menu while a video is available. Players who watch the video get what is in
// the parcel: hints, power-ups, or a level, which they may decline.
class MenuOffers : Tessaro::MessageReceiver {
public:
    explicit MenuOffers(Tessaro::WidgetManager& widgets)
        : MessageReceiver(Tessaro::kGameMessages), mWidgets(widgets) {}

    void menuReady();              // call it once the player can use the menu
    void setShown(bool isShown);   // true while the menu is the top screen
    void update(float dt);

private:
    bool messageRx(Tessaro::Message& message) override;
    void _place(int message, float size) const;
    void _show();
    void _forget();
    void _offerLevel(const Tessaro::PropertyList& properties);
    void _levelAnswered(bool isAccepted);

    Tessaro::WidgetManager& mWidgets;
    bool mIsShown = false;
    int mOffer = -1;
    float mSeconds = 0;   // since the last hop began
    Tessaro::SharedPtr<Tessaro::Curve> mHop;
    std::optional<LevelChoice> mLevel;   // the level that is offered; empty: none
    bool mIsAsking = false;
    bool mIsLevelDue = false;
};

}
