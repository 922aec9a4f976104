/*
 * Browses the level folders by messages: entering the screen asks for the contents of mFolder, and
 * the answer fills the rows. Pressing a folder's row opens the browser again with a longer path,
 * while pressing a level's row sends a second question, whose answer opens the editor, with the
 * game on top if the toggle is on. The path travels between screens as the keys FolderSize,
 * Folder0, Folder1 and so on. The name of the chosen file is shared by all instances, so its mark
 * outlives a screen.
 */
#include "game/editors/Screen_LevelSelect.h"

#include "engine/sound/SoundManager.h"
#include "engine/ui/widgets/Widget_Label.h"
#include "engine/ui/widgets/Widget_Toggle.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/data/levels/LevelChoice.h"
#include "game/editors/EditorFiles.h"
#include "game/editors/RowList.h"
#include "game/flow/Navigation.h"
#include "game/flow/Transitions.h"
#include "game/objects/PropertyReading.h"

#include <algorithm>

namespace Fluvo {

using namespace Tessaro;

namespace {

enum Widgets { kBackground = 10, kBack = 100, kPath = 200, kWaiting = 210, kPlays = 300 };

std::string sChosenFile;   // marked in the list; kept when the browser is opened again

}

Screen_LevelSelect::Screen_LevelSelect() : WidgetScreen(kScreenLevelSelect), MessageReceiver(kGameMessages) {}

// Reads what _goTo() writes. Without a path, the top folder is used. EditMode counts by being
// there, whatever its value, and a missing refreshBox counts as true.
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
    // The toggle is only turned off here. Without EditMode, it keeps the state that the layout
    // gives it.
    if (auto* plays = mWidgets.getWidget<Widget_Toggle>(kPlays); plays && mIsForEditing)
        plays->setOn(false);
    if (auto* path = mWidgets.getWidget<Widget_Label>(kPath)) {
        std::string words;
        for (const std::string& part : mFolder)
            words += part + "/";
        path->setText(words);
    }
    // The answer comes to messageRx() as kFilesListed. If the layout can't be loaded, nothing is
    // asked.
    PropertyList question = _describeFolder(mFolder);
    question.setValueForKey("extension", "png");
    question.setValueForKey("refresh", mRefreshes);
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kListFiles, question);
}

// For {"Content", "Fluvo"}, the result is FolderSize 2, Folder0 "Content" and Folder1 "Fluvo", the
// form that loadPropertyList() reads.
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
    // Each answer replaces the files, but only adds the folders that are new, so a second answer
    // doesn't double them.
    mFiles.clear();
    for (int i = 0; i < files.getInt("count"); ++i) {
        const std::string name = files.getString(std::to_string(i));
        if (!RowList::isFolder(name))
            mFiles.push_back(name);
        else if (name != "Levels" && std::ranges::find(mFolders, name) == mFolders.end())
            mFolders.push_back(name);
    }
    // Folders come first, then files. buttonPressed() relies on this order to turn a row into a
    // name.
    std::vector<RowList::Row> rows;
    for (const std::string& folder : mFolders)
        rows.push_back({folder, "/Fluvo/Textures/editor_folder.webp"});
    for (const std::string& file : mFiles)
        rows.push_back({RowList::nameOf(file), file == sChosenFile ? "/Fluvo/Textures/editor_file_chosen.webp"
                                                                   : "/Fluvo/Textures/editor_file.webp"});
    // With 2 folders and the chosen file at index 3, the row is 5. If the chosen file isn't in
    // this folder, the row is 0.
    const auto chosen = std::ranges::find(mFiles, sChosenFile);
    RowList::show(mWidgets, rows,
                  chosen == mFiles.end() ? 0 : int(mFolders.size()) + int(chosen - mFiles.begin()));
    if (Widget* waiting = mWidgets.getWidget(kWaiting))
        waiting->setVisible(false);
}

// Buttons

void Screen_LevelSelect::buttonPressed(int id) {
    if (id == kBack)
        return back();
    // For an ID below kFirstRow this wraps to a huge number, so the row may only be used after the
    // check that follows.
    const std::size_t row = std::size_t(id - RowList::kFirstRow);
    if (id < RowList::kFirstRow || id > RowList::kLastRow || row >= mFolders.size() + mFiles.size())
        return;
    if (row < mFolders.size()) {
        sChosenFile.clear();
        std::vector<std::string> folder = mFolder;
        folder.push_back(mFolders[row]);
        return _goTo(folder);
    }
    SoundManager::getInstancePtr()->stopMusic();
    // Set before the level is fetched, so that the file is marked when the browser is opened
    // again.
    sChosenFile = mFiles[row - mFolders.size()];
    PropertyList question = _describeFolder(mFolder);
    question.setValueForKey("levelfile", sChosenFile);
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, Messages::kFetchLevel, question);
}

bool Screen_LevelSelect::_isPlaying() const {
    const auto* toggle = mWidgets.getWidget<Widget_Toggle>(kPlays);
    return toggle && toggle->isOn();
}

void Screen_LevelSelect::_goTo(const std::vector<std::string>& folder) {
    PropertyList properties = _describeFolder(folder);
    // The presence of this key tells the next screen to turn its toggle off, so editing stays
    // selected from folder to folder.
    if (!_isPlaying())
        properties.setValueForKey("EditMode", true);
    properties.setValueForKey("refreshBox", false);
    ScreenSettings::goLevelSelect(properties);
}

// Goes up one folder: a path of 4 parts becomes one of 3, and from 3 or fewer the main menu
// follows. Once mClosing is set, further calls do nothing.
void Screen_LevelSelect::back() {
    constexpr std::size_t kTop = 3;   // number of parts in the path of the highest folder
    if (std::exchange(mClosing, true))
        return;
    sChosenFile.clear();
    if (mFolder.size() <= kTop)
        return ScreenSettings::goMainMenu();
    mFolder.pop_back();
    _goTo(mFolder);
}

// Opens the level in the editor. To play a level, also starts it above the editor, which is visible again
// when the level ends.
void Screen_LevelSelect::_open(const PropertyList& level) {
    if (std::exchange(mClosing, true))
        return;
    // The values of the level are written second, so they replace a folder key of the same name.
    PropertyList properties = _describeFolder(mFolder);
    for (const auto& [key, value] : level)
        properties.setValueForKey(key, value);
    ScreenChange change = {.closesAll = true, .opens = {{kScreenEditor, properties}}};
    if (_isPlaying()) {
        const std::string soil = level.getString("Level");
        // A level that has no row gets an empty ID. The draft carries its data either way.
        const auto row = EditorFiles::findRow(soil);
        LevelChoice choice{.id = row ? row->id : "", .from = LevelOrigin::Editor};
        choice.draft = LevelDraft{.soil = soil, .things = level.getString("MetaFile")};
        PropertyList played = toProperties(PlayOptions{.hasPresentation = true});
        choice.writeTo(played);
        change.opens.push_back({kScreenGame, played});
    }
    ScreenSettings::startIris(std::move(change));
}

}
