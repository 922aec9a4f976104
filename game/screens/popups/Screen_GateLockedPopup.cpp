/*
 * Tells the player how one gate stands: closed, not reached or open. Only mGateId is kept, and the
 * gate is looked up again whenever it is needed. _layOut() derives the texts and visible widgets
 * from the gate's current state; it runs on entering and again if the gate opens while the popup
 * is open. Once closed, the popup announces that the notice was read.
 */
#include "game/screens/popups/Screen_GateLockedPopup.h"

#include "engine/files/TextManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/Messages.h"
#include "game/data/progress/Gates.h"
#include "game/flow/Navigation.h"
#include "game/ui/TowelColumn.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets {
    kPlainHeading = 1,
    kDuckHeading = 2,
    kPanel = 10,
    kBand = 11,
    kWords = 12,
    kTray = 1000,
    kDuckCount = 1001,
    kDuck = 1007,
    kGoThere = 4200,
    kClose = 4201
};

}

Screen_GateLockedPopup::Screen_GateLockedPopup(int screenId)
    : ResizablePopupScreen(screenId), MessageReceiver(kGameMessages | kGateMessages) {}

void Screen_GateLockedPopup::loadPropertyList(const PropertyList& properties) {
    ResizablePopupScreen::loadPropertyList(properties);
    mGateId = properties.getInt("gateID", -1);
}

void Screen_GateLockedPopup::enter() {
    if (!loadLayout("/Fluvo/Data/SN_Gate_Locked_Popup.xml"))
        return;
    _layOut();
    openTowel(true, kPanel);
}

void Screen_GateLockedPopup::_layOut() {
    const Gate* gate = GateManager::getInstancePtr()->getGate(mGateId);
    const bool open = gate && gate->isOpen();
    // Construction gates don't count ducks. The value is also false without a gate, so the block
    // that reads the numbers can use the pointer.
    const bool wantsDucks = gate && !gate->isConstructionGate();
    for (int id : {kTray, kDuckCount, kDuck})
        mWidgets.neededWidget(id).setVisible(wantsDucks);
    if (wantsDucks)
        mWidgets.neededWidget<Widget_Label>(kDuckCount)
            .setText(std::to_string(gate->getDucksCounted()) + "/" +
                     std::to_string(gate->getRequiredDucks()));

    // The order matters: an open gate gets the unlocked heading whether or not it counts as
    // reached. An unknown gate ends at the last heading.
    const char* heading = open                         ? "GATE_UNLOCKED_HEADER"
                          : gate && !gate->isReached() ? "GATE_LOCKED_HEADER_NOT_REACHED"
                                                       : "GATE_LOCKED_HEADER";
    // Both headings get the text, and one of them is shown, depending on whether the ducks are
    // counted.
    for (int id : {kPlainHeading, kDuckHeading})
        mWidgets.neededWidget<Widget_Label>(id).setText(TextManager::getString(heading));
    mWidgets.neededWidget(kPlainHeading).setVisible(!wantsDucks);
    mWidgets.neededWidget(kDuckHeading).setVisible(wantsDucks);
    mWidgets.neededWidget<Widget_Label>(kWords).setText(TextManager::getString(open ? "GATE_UNLOCKED_DESC"
                                                                               : wantsDucks
                                                                                   ? "GATE_LOCKED_DESC"
                                                                                   : "GATE_CLOSED_DESC"));
    TowelColumn{
        kPanel, wantsDucks ? kDuckHeading : kPlainHeading, kBand, {{kWords}, {kTray, kDuck, kDuckCount}}}
        .layOut(mWidgets);
    // Needed because a gate that opens changes the texts under a towel that is already open.
    refitTowel();
}

void Screen_GateLockedPopup::buttonPressed(int id) {
    if (id == kClose)
        return closeTowel();
    const Gate* gate = GateManager::getInstancePtr()->getGate(mGateId);
    if (id == kGoThere && gate)
        ScreenSettings::goLocationMap({.location = gate->getLocation(), .isNight = false});
}

bool Screen_GateLockedPopup::messageRx(Message& message) {
    if (message.id == Messages::kGateOpened && message.properties.getInt("gateID", -1) == mGateId && isOpen())
        _layOut();
    // Opening a gate falls through to false here; just the ticket message is reported as handled,
    // whether or not a ticket was really requested.
    if (message.id != Messages::kTicketsRequested)
        return false;
    if (message.properties.getBool("didRequestTicket"))
        closeTowel();
    return true;
}

void Screen_GateLockedPopup::onAnimationFinished(bool opened, bool closed) {
    ResizablePopupScreen::onAnimationFinished(opened, closed);
    // Sent however the popup was closed, by its button or by a requested ticket.
    if (closed)
        BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kGateNoticeRead);
}

}
