#pragma once

#include "engine/core/Message.h"
#include "engine/core/SharedPtr.h"
#include "game/data/LevelChoice.h"

#include <optional>

namespace Tessaro {
class Curve;
class WidgetManager;
}

namespace Fluvo {

// A parcel that hops in the menu. Whoever has films put it there, and gives what is in it for one: hints,
// power-ups, or a level, which the player may put off.
class MenuOffers : Tessaro::MessageReceiver {
public:
    explicit MenuOffers(Tessaro::WidgetManager& widgets)
        : MessageReceiver(Tessaro::kGameMessages), mWidgets(widgets) {}

    void menuStands();             // from now on there may be one
    void setShown(bool isShown);   // while the menu is on top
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
    float mSeconds = 0;   // since it hopped last
    Tessaro::SharedPtr<Tessaro::Curve> mHop;
    std::optional<LevelChoice> mLevel;   // that is offered
    bool mIsAsking = false;
    bool mIsLevelDue = false;
};

}
