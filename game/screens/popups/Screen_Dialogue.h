#pragma once

#include "game/ui/ResizablePopupScreen.h"
#include "game/ui/ScreenArguments.h"

namespace Fluvo {

// A question or a notice that any screen can open. Once it has closed, it sends the answer: one of the
// messages kYes, kNo, kLater and kShare, with the caller's Dialogue::id as "ID".
class Screen_Dialogue : public ResizablePopupScreen {
public:
    Screen_Dialogue();

    void loadPropertyList(const PropertyList& properties) override {
        mDialogue = fromProperties<Dialogue>(properties);
    }
    void enter() override;

protected:
    void dismiss() override;
    void buttonPressed(int id) override;
    void onAnimationFinished(bool opened, bool closed) override;

private:
    struct Kind;
    static const Kind kKinds[];

    std::string _findLayout() const;
    const Kind& _kind() const;
    void _closeWith(int answer);
    void _setButton(int id, const std::string& text);

    Dialogue mDialogue;
    int mAnswer;
};

}
