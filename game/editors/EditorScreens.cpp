/*
 * Makes the editors' screens from their ids, and lets open editors ask about unsaved work before
 * the program ends. find() searches a table of functions, so a new screen needs a row there.
 * close() builds a chain in which each editor gets the next step as a function, and the original
 * `quit` is the last one.
 */
#include "game/editors/EditorScreens.h"

#include "game/editors/Screen_DebugMenu.h"
#include "game/editors/Screen_Editor.h"
#include "game/editors/Screen_EditorObjectEditor.h"
#include "game/editors/Screen_EditorObjectSelect.h"
#include "game/editors/Screen_EditorResult.h"
#include "game/editors/Screen_LevelSelect.h"
#include "game/editors/Screen_LocationMapEditor.h"
#include "game/editors/Screen_LocationMapEditorAddScreen.h"
#include "game/editors/Screen_LocationMapEditorAddWidgetScreen.h"
#include "game/editors/Screen_LocationMapEditorTextureSelect.h"
#include "game/editors/Screen_LocationMapSelect.h"

#include <utility>

namespace Fluvo::EditorScreens {

using Tessaro::GameScreen;
using Tessaro::ScreenManager;

namespace {

template <class Screen> std::unique_ptr<GameScreen> make() { return std::make_unique<Screen>(); }
// A maker takes no arguments, so the id is part of its type. In this way one class serves two ids,
// such as the object editor for levels and for maps.
template <class Screen, ScreenId id> std::unique_ptr<GameScreen> makeAs() {
    return std::make_unique<Screen>(id);
}

struct Entry {
    int id;
    ScreenManager::ScreenMaker maker;
};
// The first row with an id wins, so each id should appear once.
const Entry kEntries[] = {
    {kScreenDebugMenu, make<Screen_DebugMenu>},
    {kScreenEditor, make<Screen_Editor>},
    {kScreenLevelSelect, make<Screen_LevelSelect>},
    {kScreenEditorObjectEditor, makeAs<Screen_EditorObjectEditor, kScreenEditorObjectEditor>},
    {kScreenEditorObjectSelect, makeAs<Screen_EditorObjectSelect, kScreenEditorObjectSelect>},
    {kScreenEditorResult, make<Screen_EditorResult>},
    {kScreenLocationMapEditor, make<Screen_LocationMapEditor>},
    {kScreenLocationMapEditorAddScreen, make<Screen_LocationMapEditorAddScreen>},
    {kScreenLocationMapEditorAddWidgetScreen, make<Screen_LocationMapEditorAddWidgetScreen>},
    {kScreenLocationMapEditorObjectEditor,
     makeAs<Screen_EditorObjectEditor, kScreenLocationMapEditorObjectEditor>},
    {kScreenLocationMapEditorObjectSelect,
     makeAs<Screen_EditorObjectSelect, kScreenLocationMapEditorObjectSelect>},
    {kScreenLocationMapEditorTextureSelect, make<Screen_LocationMapEditorTextureSelect>},
    {kScreenLocationMapSelect, make<Screen_LocationMapSelect>},
};

}

ScreenManager::ScreenMaker find(int screenId) {
    for (const Entry& entry : kEntries)
        if (entry.id == screenId)
            return entry.maker;
    return nullptr;
}

void close(std::function<void()> quit) {
    const GameScreen* top = ScreenManager::peekTop();
    const bool asks = top && top->getScreenId() == kScreenDialogue;
    if (asks || ScreenManager::isScreenQueued(kScreenDialogue))   // in the background, the question waits
        return quit();
    // Each pass wraps the chain made so far, so the editor found last is asked first. With editors
    // at 0 and 1, `quit` calls editor 1, which is given the step of editor 0, which is given the
    // original function. Screens that aren't editors fail the cast and are left out.
    for (int i = 0; i < ScreenManager::getStackSize(); ++i)   // the topmost editor is the first to ask
        if (auto* editor = dynamic_cast<CanvasScreen*>(ScreenManager::getScreenAt(i)))
            quit = [editor, quit = std::move(quit)] { editor->dropWork(quit); };
    // Without an open editor, this is still the original function.
    quit();
}

}
