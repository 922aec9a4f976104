#pragma once

#include <string>

namespace Fluvo {

struct Stage;

// Shows the friend, number and name of a level for a moment before play, and what a challenge demands.
class TitleCard {
public:
    explicit TitleCard(Stage& stage) : mStage(stage) {}

    void show();
    void hide();
    void say(const std::string& words);   // shows a text without a card, until hide() is called
    void update(float dt);
    bool isShown() const { return mTimeLeft > 0; }

    // Joins the texts of a list of keys, which are separated by commas.
    static std::string joinTexts(const std::string& keys, const char* between = " ");

private:
    std::string _getTitle() const;
    void _fade(float strength) const;

    Stage& mStage;
    float mTimeShown = 0;
    float mTimeLeft = 0;
    int mLogo = 0;
};

}
