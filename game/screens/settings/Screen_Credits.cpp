#include "game/screens/settings/Screen_Credits.h"

#include "engine/core/StringHelper.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "game/data/Messages.h"

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr int kVersionLine = 4;             // "%s" in its text is replaced by the version
constexpr std::size_t kLongestLine = 127;   // bytes

// Shortens the text to at most this many bytes, without cutting a character in two.
void shorten(std::string& text, std::size_t bytes) {
    if (text.size() <= bytes)
        return;
    while (bytes > 0 && (text[bytes] & 0xc0) == 0x80)
        --bytes;
    text.resize(bytes);
}

}

Screen_Credits::Screen_Credits()
    : SettingsPage({kScreenCredits, "screen_credits", "/Fluvo/Data/SN_Credits.xml"}),
      MessageReceiver(kGameMessages) {}

void Screen_Credits::prepare() {
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kAskVersion);
}

bool Screen_Credits::messageRx(Message& message) {
    auto* label = mWidgets.getWidget<Widget_Label>(kVersionLine);
    if (message.id != Messages::kVersion || !label)
        return false;
    std::string line =
        StringHelper::replaceTokens(label->getText(), {{"s", message.properties.getString("version")}});
    shorten(line, kLongestLine);
    label->setText(line);
    return false;
}

}
