#pragma once

#include "engine/core/Message.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/WidgetScreen.h"

#include <string>
#include <vector>

namespace Fluvo {

// The level browser: shows the folders and levels of one folder as a list of buttons. Pressing a
// level opens it in the editor, or plays it on top of this screen.
class Screen_LevelSelect final : public WidgetScreen, private Tessaro::MessageReceiver {
public:
    Screen_LevelSelect();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void back() override;

private:
    void _list(const PropertyList& files);
    void _goTo(const std::vector<std::string>& folder);
    void _open(const PropertyList& level);
    bool _isPlaying() const;   // false: levels are opened in the editor
    PropertyList _describeFolder(const std::vector<std::string>& folder) const;

    void buttonPressed(int id) override;
    bool messageRx(Tessaro::Message& message) override;

    std::vector<std::string> mFolder;   // the open folder: the parts of its path
    std::vector<std::string> mFolders, mFiles;
    bool mIsForEditing = false;
    bool mRefreshes = true;
};

}
