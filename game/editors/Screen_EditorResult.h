#pragma once

#include "engine/sound/SoundEffectInstance.h"
#include "game/ui/ScreenArguments.h"
#include "game/ui/WidgetScreen.h"

#include <string>
#include <vector>

namespace Fluvo {

// The results of a test play: ducks, points and news, and above them a picture of the level with all strokes.
// After a dare, its rules replace the ducks and points. After a bonus level, a balloon rises.
// The page leads back to the editor, which is still open below. After a level that wasn't opened in the
// editor, there is a button to play it again.
class Screen_EditorResult final : public WidgetScreen {
public:
    Screen_EditorResult();

    void loadPropertyList(const PropertyList& properties) override {
        mResult = fromProperties<LevelResult>(properties);
    }
    void enter() override;
    void exit() override;
    void covered() override;
    void update(bool isTop, float dt) override;
    void draw(int pass) override;
    void back() override;
    // Called when everything has left the page, to play the level again.
    bool handlePushCommand(const PropertyList& properties) override;

private:
    void _showWords();
    void _showDare();
    void _showButtons();
    void _collectNews();
    void _countPoints();
    void _speak();
    static void _hush();
    void _tellNews(float dt);
    void _drawPlay();
    bool _isTestPlay() const { return mResult.level.from == LevelOrigin::Editor; }
    void buttonPressed(int id) override;

    LevelResult mResult;
    Tessaro::SharedPtr<Tessaro::SoundEffectInstance> mAmbience;
    std::vector<std::string> mNews;
    std::size_t mNewsShown = 0;
    float mSecondsOfNews = 0;
    bool mHasArrived = false;   // all words are in their places
};

}
