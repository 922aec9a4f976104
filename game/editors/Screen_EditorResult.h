#pragma once

#include "engine/sound/SoundEffectInstance.h"
#include "game/ui/ScreenArguments.h"
#include "game/ui/WidgetScreen.h"

#include <string>
#include <vector>

namespace Fluvo {

// The results of a test play: ducks, points and news, and above them a picture of the level with all strokes.
// It leads back to the editor, which is still open below. After a level that wasn't opened in the editor,
// there is a button to play it again. After a bonus level, a balloon rises.
class Screen_EditorResult final : public WidgetScreen {
public:
    Screen_EditorResult();

    void loadPropertyList(const PropertyList& properties) override {
        mResult = fromProperties<LevelResult>(properties);
    }
    void enter() override;
    void exit() override;
    void update(bool isTop, float dt) override;
    void draw(int pass) override;
    void back() override;

private:
    struct Arrival {   // how a widget appears: it slides in from above, or grows
        Widget* widget;
        Vector2 place;
        bool grows;
        float delay;
    };
    void _showWords();
    void _showPart(int row, int points, float perSecond);
    void _collectNews();
    void _tellNews(float dt);
    void _drawPlay();
    bool _isTestPlay() const { return mResult.level.from == LevelOrigin::Editor; }
    void _raiseBalloon() const;
    void buttonPressed(int id) override;

    LevelResult mResult;
    Tessaro::SharedPtr<Tessaro::SoundEffectInstance> mAmbience;
    std::vector<Arrival> mArrivals;
    Vector2 mBalloonPlace;   // where the balloon stops rising
    float mSeconds = 0;
    bool mCounts = false;
    std::vector<std::string> mNews;
    std::size_t mNewsShown = 0;
    float mSecondsOfNews = 0;
};

}
