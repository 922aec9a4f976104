#pragma once

#include <string>
#include <vector>

namespace Fluvo {

// Decides which levels leave room for an advertising banner. There are no banners before the player has
// unlocked enough levels.
class BannerControl {
public:
    enum Rule { kIfItFits, kForce, kForbid };
    static Rule parseRule(const std::string& text);   // "IfItFits", "Force", "Forbid"

    struct LevelRule {
        std::string file;
        Rule rule;
    };
    BannerControl(int threshold, std::vector<LevelRule> levels, const std::string& otherLevels);

    bool areBannersAllowed() const;   // a level with a number above the threshold is unlocked
    Rule getRule(const std::string& levelFile) const;

private:
    int mThreshold;
    std::vector<LevelRule> mLevels;
    Rule mOtherLevels;
};

}
