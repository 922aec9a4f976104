/*
 * Opens the gallery of the second story and follows an agent from its unread card to its new face.
 * The test first fills the agent table and adds picture lists for two of the agents, then pushes
 * the screen and taps. The helpers look up widgets on the top screen, so the same id can mean
 * something else once a tap has opened a card.
 */
#include "engine/core/ScreenMetrics.h"
#include "engine/files/FileManager.h"
#include "engine/render/Texture.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "engine/ui/Widget.h"
#include "engine/ui/WidgetManager.h"
#include "game/data/progress/PlayerPlace.h"
#include "game/ui/ScreenIds.h"
#include "platform/ScreenList.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"
#include "tests/TestFolder.h"
#include "tests/TestTables.h"

using namespace Fluvo;
using namespace Tessaro;

namespace {

void run(float seconds) {
    for (int frames = int(seconds * 60 + 0.5f); frames > 0; frames--)
        ScreenManager::update(1 / 60.0f);
}

Widget* widget(int id) { return ScreenManager::peekTop()->getWidgetManager()->getWidget(id); }

std::string faceOf(int agent) {
    const std::string file = widget(agent)->getTexture(0)->getFileName();
    // Without a slash rfind() returns npos, and npos + 1 is 0, so the whole name is kept.
    return file.substr(file.rfind('/') + 1);
}

void tap(int id) {
    const Vector2 at = widget(id)->getWorldPosition2D() / screenMetrics().size;
    ScreenManager::touchDown(0, at);
    ScreenManager::touchUp(0, at);
    run(1);
}

// The second story has no layouts yet, so those of the first one are used.
TEST(VexoGallery, AgentsShowTheirNewFaceOnceTheirCardIsRead) {
    const Hush hush;
    TestCanvas canvas;
    TestTables tables;
    TestFolder pictures;
    std::filesystem::create_directories(pictures.path + "/Fluvo/Textures");
    for (const char* agent : {"moss", "coal"})
        pictures.write(std::string("Fluvo/Textures/vexo_minion_") + agent + ".imagelist", "");
    FileManager* files = FileManager::getInstancePtr();
    files->addFileSystemRoot(SOURCE_FOLDER "/content", 90);
    files->addFileSystemRoot(pictures.path, 91);
    // Moss is unlocked but unread and shows the normal face, Coal has been read and shows the evil
    // one, and Soot is locked and stays a shadow. Rust is a shadow although it is unlocked.
    DatabaseManager::runScript(
        kGameDatabase,
        "INSERT INTO EvilObjectInfo (ID, Basename, GroupName, Unlocked, HasViewed)"
        " VALUES (1, 'Moss', 'G', 1, 0), (2, 'Coal', 'G', 1, 1), (3, 'Soot', 'G', 0, 0),"
        " (4, 'Rust', 'H', 1, 0)");   // its pictures aren't there yet
    // Has to be set before the gallery opens, since it decides which story is shown.
    GameSettings::playerPlace().isInSecondStory = true;
    ScreenManager::addScreenLoader(ScreenList::find, 50);
    ScreenManager::pushScreen(kScreenLoadingOverlay, {});
    ScreenManager::pushScreen(kScreenCollectibles, {});
    ScreenManager::commitScreenChanges();
    run(1);
    EXPECT_EQ(faceOf(2002), "minion_normal_moss.png");
    EXPECT_EQ(faceOf(3003), "minion_evil_coal.png");
    EXPECT_EQ(faceOf(4004), "minion_shadow_soot.png");
    EXPECT_EQ(faceOf(2005), "minion_shadow_rust.png");

    // A shadow has no card to open, so the gallery has to stay on top.
    for (int silent : {4004, 2005}) {
        tap(silent);
        EXPECT_EQ(ScreenManager::peekTop()->getScreenId(), kScreenCollectibles);
    }
    // The mark has to exist now, or its absence at the end would prove nothing.
    ASSERT_TRUE(widget(6002));   // the mark of a new item
    tap(2002);
    ASSERT_EQ(ScreenManager::peekTop()->getScreenId(), kScreenDialogue);
    tap(320);
    run(1);
    EXPECT_EQ(faceOf(2002), "minion_evil_moss.png");
    EXPECT_FALSE(widget(6002));
    // Reading the card has to change the stored row too, not just the picture on the screen.
    EXPECT_TRUE(tables->agentProgress.getRow(1).getColumn("HasViewed").asBool());
    // Closes the screens while the canvas and the tables still exist.
    ScreenManager::shutDown();
}

}
