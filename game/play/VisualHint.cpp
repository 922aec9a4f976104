#include "game/play/VisualHint.h"

#include "engine/ui/widgets/Widget_PushButton.h"
#include "game/data/CurrentLevel.h"
#include "game/play/PlayEvents.h"
#include "game/play/Stage.h"
#include "host/Folders.h"

#include <algorithm>

namespace Fluvo {

namespace {

enum Widgets { kNumber = 214, kPrevious = 1100, kNext = 1101 };
constexpr float kPause = 0.8f;   // before a stroke is drawn again
constexpr Tessaro::Color kChalk = {252, 236, 206, 255};

// Challenges and mystery ducks have hints of their own.
std::string hintsOf(const PlayOptions& options) {
    const auto& level = GameSettings::currentLevel();
    const std::string& file = options.isFromEditor && !options.editedFile.empty() ? options.editedFile
                              : options.things.empty()                            ? options.level
                                                                                  : options.things;
    std::string base = file.substr(0, file.rfind('.'));
    if (level.type == kChallengeLevel) {
        base = file.substr(0, file.rfind('/') + 1) + level.id;
        if (level.isExpert)
            base.erase(std::min(base.rfind('_'), base.size()));
    } else if (level.isMystery) {
        base += "_Myst";
    }
    return (options.isFromEditor ? Host::folders().documents + "/" : "") + base + "_hints.xml";
}

}

void VisualHint::levelStarted() {
    stop();
    const std::string file = hintsOf(mStage.options);
    mStrokes =
        Tessaro::FileManager::getInstancePtr()->fileExists(file) ? readStrokes(file) : std::vector<Stroke>();
}

void VisualHint::start() {
    if (!exists())
        return;
    mIsShown = true;
    turnTo(0);
}

void VisualHint::stop() {
    mIsShown = false;
    mStage.setVisible({kNumber, kPrevious, kNext}, false);
}

void VisualHint::turnTo(int stroke) {
    if (!mIsShown)
        return;
    mStroke = stroke >= int(mStrokes.size()) ? 0 : std::max(stroke, 0);
    mTime = 0;
    _showButtons();
    PlayEvents::showedHint(mStroke);
}

void VisualHint::_showButtons() const {
    if (auto* number = mStage.widgets.getWidget<Tessaro::Widget_PushButton>(kNumber))
        number->setText(std::to_string(mStroke + 1) + "/" + std::to_string(mStrokes.size()));
    mStage.setVisible({kNumber}, true);
    mStage.setVisible({kPrevious}, mStroke > 0);
    mStage.setVisible({kNext}, mStroke + 1 < int(mStrokes.size()));
}

bool VisualHint::buttonPressed(int id) {
    if (id != kNumber && id != kPrevious && id != kNext)
        return false;
    turnTo(mStroke + (id == kPrevious ? -1 : 1));
    return true;
}

void VisualHint::update(float dt) {
    if (!mIsShown)
        return;
    mTime += dt;
    if (mTime > mStrokes[std::size_t(mStroke)].getSeconds() + kPause)
        mTime = 0;
}

void VisualHint::draw(Tessaro::SpriteBatch& batch) const {
    if (mIsShown)
        mStrokes[std::size_t(mStroke)].draw(batch, kChalk, mTime);
}

}
