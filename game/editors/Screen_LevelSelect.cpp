#include "game/editors/Screen_LevelSelect.h"

#include "engine/core/StringHelper.h"
#include "engine/render/TextureManager.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_PushButton.h"
#include "engine/ui/widgets/Widget_ScrollableGroup.h"
#include "engine/ui/widgets/Widget_Toggle.h"
#include "game/data/FluvoGame.h"
#include "game/data/LevelChoice.h"
#include "game/data/Messages.h"
#include "game/editors/EditorMessages.h"
#include "game/flow/Navigation.h"
#include "game/flow/Transitions.h"
#include "game/objects/PropertyReading.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets {
    kBackground = 10,
    kBack = 100,
    kPath = 200,
    kWaiting = 210,
    kList = 220,
    kPlays = 300,
    kScroller = 400,
    kFirstRow = 401,
    kLastRow = 1401
};

constexpr float kRowHeight = 92, kTopBar = 120;   // pixels

std::string sChosenFile;   // the browser is another one each time, and marks it still

std::string nameOf(const std::string& file) {
    return StringHelper::changeExtension(file.substr(file.rfind('/') + 1), "");
}

bool isFolder(const std::string& name) {
    const std::size_t point = name.rfind('.');
    return point == std::string::npos || point == 0;
}

}

Screen_LevelSelect::Screen_LevelSelect() : WidgetScreen(kScreenLevelSelect), MessageReceiver(kGameMessages) {}

void Screen_LevelSelect::loadPropertyList(const PropertyList& p) {
    for (int i = 0; i < p.getInt("FolderSize"); ++i)
        mFolder.push_back(p.getString(numbered("Folder", i)));
    if (mFolder.empty())
        mFolder = {"Content", "Fluvo", "Levels"};
    mIsForEditing = p.keyExists("EditMode");
    mRefreshes = p.getBool("refreshBox", true);
}

void Screen_LevelSelect::enter() {
    FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", "screen_editor_level_select"}});
    if (!loadLayout("/Fluvo/Data/SN_EditorLevelSelect.xml"))
        return;
    if (auto* background = mWidgets.getWidget<Widget_Label>(kBackground))
        background->setTileAnimation({0.001f, -0.0005f});
    if (auto* plays = mWidgets.getWidget<Widget_Toggle>(kPlays); plays && mIsForEditing)
        plays->setOn(false);
    if (auto* path = mWidgets.getWidget<Widget_Label>(kPath)) {
        std::string words;
        for (const std::string& part : mFolder)
            words += part + "/";
        path->setText(words);
    }
    PropertyList question = _describeFolder(mFolder);
    question.setValueForKey("extension", "png");
    question.setValueForKey("refresh", mRefreshes);
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kListFiles, question);
}

PropertyList Screen_LevelSelect::_describeFolder(const std::vector<std::string>& folder) const {
    PropertyList properties = {{"FolderSize", int(folder.size())}};
    for (int i = 0; const std::string& part : folder)
        properties.setValueForKey(numbered("Folder", i++), part);
    return properties;
}

bool Screen_LevelSelect::messageRx(Message& message) {
    if (message.id == Messages::kFilesListed)
        _list(message.properties);
    else if (message.id == Messages::kLevelFetched)
        _open(message.properties);
    else
        return false;
    return true;
}

// The list

void Screen_LevelSelect::_list(const PropertyList& files) {
    mFiles.clear();
    for (int i = 0; i < files.getInt("count"); ++i) {
        const std::string name = files.getString(std::to_string(i));
        if (!isFolder(name))
            mFiles.push_back(name);
        else if (name != "Levels" && std::ranges::find(mFolders, name) == mFolders.end())
            mFolders.push_back(name);
    }
    if (Widget* old = mWidgets.getWidget(kScroller))
        mWidgets.removeWidget(old);
    const Vector2 screen = mWidgets.getScreenSize();
    const float height = kTopBar * 2 + kRowHeight * float(mFolders.size() + mFiles.size());
    auto* list = mWidgets.addWidget(
        std::make_unique<Widget_Label>(kList, screen / 2, Vector2(screen.x, std::max(height, screen.y))));
    list->setLayer(2);
    int row = 0;
    for (const std::string& folder : mFolders)
        _addRow(row++, folder, "/Fluvo/Textures/editor_folder.webp", *list);
    for (const std::string& file : mFiles)
        _addRow(row++, nameOf(file),
                file == sChosenFile ? "/Fluvo/Textures/editor_file_chosen.webp"
                                    : "/Fluvo/Textures/editor_file.webp",
                *list);
    auto* scroller =
        mWidgets.addWidget(std::make_unique<Widget_ScrollableGroup>(kScroller, screen / 2, screen));
    scroller->setContentWidget(list);
    scroller->setScrollScale({0, 1});
    scroller->setScrollPosition({0, -1});
    if (Widget* waiting = mWidgets.getWidget(kWaiting))
        waiting->setVisible(false);
}

void Screen_LevelSelect::_addRow(int index, const std::string& words, const char* texture, Widget& list) {
    const Vector2 place(0, kTopBar + kRowHeight * (float(index) + 0.5f) - list.getSize().y / 2);
    constexpr Vector2 kSize = {620, 80};
    constexpr Color kCream = {252, 236, 206, 255};
    auto button = std::make_unique<Widget_PushButton>(
        kFirstRow + index, place, kSize, TextureManager::getManager()->getTexture(texture), false);
    button->normal.text = kCream;
    button->setFontName("normal");
    button->setTextScale(0.7f);
    button->setText(words);
    mWidgets.addWidget(std::move(button), 1, list)->setLayer(3);
}

// Ways on

void Screen_LevelSelect::buttonPressed(int id) {
    if (id == kBack)
        return back();
    const std::size_t row = std::size_t(id - kFirstRow);
    if (id < kFirstRow || id > kLastRow || row >= mFolders.size() + mFiles.size())
        return;
    if (row < mFolders.size()) {
        sChosenFile.clear();
        std::vector<std::string> folder = mFolder;
        folder.push_back(mFolders[row]);
        return _goTo(folder);
    }
    SoundManager::getInstancePtr()->stopMusic();
    mFile = sChosenFile = mFiles[row - mFolders.size()];
    PropertyList question = _describeFolder(mFolder);
    question.setValueForKey("levelfile", mFile);
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kFetchLevel, question);
}

bool Screen_LevelSelect::_isPlaying() const {
    const auto* toggle = mWidgets.getWidget<Widget_Toggle>(kPlays);
    return toggle && toggle->isOn();
}

void Screen_LevelSelect::_goTo(const std::vector<std::string>& folder) {
    PropertyList properties = _describeFolder(folder);
    if (!_isPlaying())
        properties.setValueForKey("EditMode", true);
    properties.setValueForKey("refreshBox", false);
    ScreenSettings::goLevelSelect(properties);
}

void Screen_LevelSelect::back() {
    constexpr std::size_t kTop = 3;   // parts of the folder of all levels
    if (std::exchange(mClosing, true))
        return;
    sChosenFile.clear();
    if (mFolder.size() <= kTop)
        return ScreenSettings::goMainMenu();
    mFolder.pop_back();
    _goTo(mFolder);
}

// The editor lies below what is played: it is where that ends.
void Screen_LevelSelect::_open(const PropertyList& level) {
    if (std::exchange(mClosing, true))
        return;
    PropertyList properties = _describeFolder(mFolder);
    for (const auto& [key, value] : level)
        properties.setValueForKey(key, value);
    properties.setValueForKey("ActualLevelFile", mFile);
    ScreenChange change = {.closesAll = true, .opens = {{kScreenEditor, properties}}};
    if (_isPlaying()) {
        LevelChoice choice{.from = LevelOrigin::Editor};
        choice.draft = LevelDraft{.soil = level.getString("Level"), .things = level.getString("MetaFile")};
        PropertyList played = {{"doPresentation", true}};
        choice.writeTo(played);
        change.opens.push_back({kScreenGame, played});
    }
    ScreenSettings::startIris(std::move(change));
}

}
