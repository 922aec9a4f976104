#pragma once

#include <string>

namespace Fluvo {

struct Stage;

// What is played, told for a moment before play: whose level it is, its number and its name, and what a
// challenge asks for.
class TitleCard {
public:
    explicit TitleCard(Stage& stage) : mStage(stage) {}

    void show();
    void hide();
    void say(const std::string& words);   // without a card, until it is hidden
    void update(float dt);
    bool isShown() const { return mTimeLeft > 0; }

    // The texts of a list of keys, as in a level's description.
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
