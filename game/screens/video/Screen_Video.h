#pragma once

#include "engine/core/Message.h"
#include "engine/render/RenderStatusNotifier.h"
#include "game/ui/ScreenArguments.h"
#include "game/ui/WidgetScreen.h"

#include <string>

namespace Fluvo {

// Plays a film, then opens what comes after it. The first tap shows a prompt, the second one skips the film.
// This screen sends messages to the shell, which plays the film. The end of the film repeats until the next
// screen covers this one.
class Screen_Video final : public WidgetScreen, Tessaro::MessageReceiver, Tessaro::RenderStatusListener {
public:
    Screen_Video();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void exit() override;
    void update(bool isTop, float dt) override;
    void draw(int pass) override;
    void back() override { _tapped(); }

private:
    bool messageRx(Tessaro::Message& message) override;
    void onWidgetUpdated(int id, Tessaro::WidgetUpdateRecord& record, Widget& widget) override;
    void renderingReady() override { mCanRender = true; }
    void referencesStale() override { mCanRender = false; }

    void _tapped();
    void _showPrompt();
    void _finish(bool isSkipped);
    void _log(const char* action) const;
    void _silenceOthers();
    void _restoreOthers();

    Tessaro::SharedPtr<Tessaro::Texture> mSoil;
    Film mFilm;
    bool mHasEnded = false;
    bool mIsFinished = false;
    bool mCanRender = true;
    float mShrink = 0;   // pixels at the bottom of the film's area that the prompt needs
    float mMusicVolume = 0, mEffectVolume = 0;   // volumes before the film; 0: not changed
};

}
