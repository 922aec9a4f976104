/*
 * Plays the baked animations of three figures and draws them into PNG files. The checks cover that
 * files load and that animations start or go on playing, and a single pixel tells whether a figure
 * in the menu stands upright. The rest of a picture isn't compared with anything, so a change in
 * looks shows only in the saved files. Skeletons are used directly for the sheets, and through an
 * actor where animation groups are needed.
 */
#include "engine/core/ScreenMetrics.h"
#include "engine/files/FileManager.h"
#include "engine/render/Projection.h"
#include "engine/render/SpriteBatch.h"
#include "engine/scene/Camera.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/SkeletonActor.h"
#include "engine/scene/Sprite.h"
#include "tests/TestCanvas.h"

namespace Tessaro {
namespace {

// A picture of all movements of one friend, as they look in a level: one row per movement, at six moments.
struct Sheet {
    const char* name;
    const char* skeleton;
    float scale;   // as in the level
    struct Row {
        const char* movement;
        // Seconds from the start of the movement; one column of the sheet for each.
        float times[6];
    };
    std::vector<Row> rows;
};

// The movements are named directly here, not through the groups of an animation description. The
// number of rows sets the height of the picture, so a movement can be added without other changes.
const Sheet kSheets[] = {
    {"gubbo",
     "/Fluvo/Skeletons/Gubbo_gubbo_bind-P.skeleton",
     0.731f,
     {{"idle", {0, 0.6f, 1.2f, 1.6f, 2.1f, 2.5f}},
      {"waiting", {0, 0.2f, 0.5f, 0.75f, 0.95f, 1.66f}},
      {"worried", {0, 0.5f, 1.1f, 1.6f, 2, 2.5f}},
      {"tapped", {0, 0.08f, 0.2f, 0.31f, 0.5f, 0.62f}},
      {"happy", {0.14f, 0.36f, 0.66f, 0.9f, 1.15f, 1.3f}},
      {"sad", {0, 0.3f, 0.95f, 1.12f, 2, 2.85f}}}},
    {"grumbo",
     "/Fluvo/Skeletons/Grumbo_grumbo_bind-P.skeleton",
     0.45f,
     {{"idle", {0, 1, 1.9f, 2.6f, 3.3f, 3.8f}},
      {"waiting", {0, 0.5f, 0.9f, 1.3f, 1.9f, 2.35f}},
      {"worried", {0, 0.6f, 1.3f, 1.8f, 2.3f, 2.9f}},
      {"tapped", {0, 0.08f, 0.24f, 0.45f, 0.9f, 1.5f}},
      {"happy", {0, 0.4f, 0.6f, 1.2f, 1.6f, 1.8f}},
      {"sad", {0, 0.4f, 1.1f, 1.5f, 2.5f, 3.5f}},
      {"GRMWinEat", {0.15f, 0.3f, 0.42f, 0.5f, 1, 1.25f}}}},
    {"ferra",
     "/Fluvo/Skeletons/Ferra_ferra_rig-P.skeleton",
     0.765f,
     {{"idle", {0, 0.5f, 1, 1.3f, 1.6f, 1.9f}},
      {"waiting", {0, 0.35f, 0.5f, 0.62f, 0.82f, 2.2f}},
      {"worried", {0, 0.5f, 1.1f, 1.6f, 2, 2.5f}},
      {"tapped", {0, 0.07f, 0.15f, 0.24f, 0.4f, 0.48f}},
      {"happy", {0, 0.4f, 0.6f, 0.8f, 1.2f, 1.4f}},
      {"sad", {0, 0.25f, 0.4f, 1, 1.6f, 2.7f}}}},
};

// Needs the baked content.
class Friends : public testing::Test {
protected:
    // A skip in SetUp also keeps the test body from running, so the tests may rely on the content
    // being there.
    void SetUp() override {
        const std::string bundle = std::string(SOURCE_FOLDER) + "/build/bundle/Content";
        if (!std::filesystem::exists(bundle + "/Fluvo/Friends"))
            GTEST_SKIP() << "the content isn't baked";
        FileManager::getInstancePtr()->addFileSystemRoot(bundle, 1);
    }
};

TEST_F(Friends, HaveAllAnimationsThatTheGamePlays) {
    TestCanvas canvas;
    const std::string skeletons = "/Fluvo/Skeletons/", descriptions = "/Fluvo/Animations/";
    // The actors of one scene share a description file but not their groups, so each skeleton
    // lists its own. The first group has a second use: it is the one that must keep going at the
    // end.
    const struct {
        const char *skeleton, *description;
        std::vector<std::string> groups;
    } kActors[] = {
        {"Gubbo_gubbo_bind-P",
         "Gubbo_Gubbo",
         {"location1_Idle", "Tap", "WorriedTap", "Worried", "Win", "Fail", "OutOfFluidFail", "WrongFluidFail",
          "Explosion", "UpsideDown", "ChallengeStart"}},
        {"Grumbo_grumbo_bind-P",
         "Grumbo_Grumbo",
         {"location1_Idle", "location1_Tap", "WorriedTap", "Worried", "Win", "Fail", "OutOfFluidFail",
          "WaterFail", "PoisonFail", "OozeFail", "MudFail", "Explosion", "UpsideDown", "ChallengeStart"}},
        {"Ferra_ferra_rig-P",
         "Ferra_Ferra",
         {"location1_Idle", "Tap", "WorriedTap", "Worried", "Win", "Fail", "OutOfFluidFail", "WaterFail",
          "PoisonFail", "OozeFail", "MudFail", "Explosion", "UpsideDown", "ChallengeStart"}},
        {"MainMenu_gubbo", "MainMenu_MainMenu", {"IdleMain", "MainStart", "Tap"}},
        {"MainMenu_grumbo", "MainMenu_MainMenu", {"IdleMain", "Tap"}},
        {"MainMenu_ferra", "MainMenu_MainMenu", {"IdleMain", "Tap"}},
        {"DuckRush_Gbbo_gubbo", "DuckRush_Gbbo_DuckRush_Gbbo", {"GubboStart", "GubboFail", "Tap"}},
        {"DuckRush_grumbo", "DuckRush_Gbbo_DuckRush_Gbbo", {"GrumboStart", "GrumboFail"}},
        {"DuckRush_ferra", "DuckRush_Gbbo_DuckRush_Gbbo", {"FerraStart", "FerraFail"}},
    };
    for (const auto& wanted : kActors) {
        SkeletonActor actor;
        ASSERT_TRUE(actor.load(wanted.skeleton, skeletons + wanted.skeleton + ".skeleton",
                               descriptions + wanted.description + ".xml"));
        actor.setScene({});
        for (const std::string& group : wanted.groups) {
            // The call itself reports nothing here. The two checks show that the chosen animation
            // belongs to the group and that it really runs, so a group missing from the content is
            // named in the message.
            actor.playAnimationFromGroup(group);
            EXPECT_TRUE(actor.isCurrentAnimationInGroup(group)) << wanted.skeleton << " " << group;
            EXPECT_TRUE(actor.getSkeleton()->getAnimations().isPlaying()) << wanted.skeleton << " " << group;
        }
        actor.playAnimationFromGroup(wanted.groups.front());
        // Ten seconds at 60 updates per second. When an animation ends in that time, the actor has
        // to start another without a call from here.
        for (int frame = 0; frame < 60 * 10; ++frame)   // the actor must go on moving by itself
            actor.update(1 / 60.f);
        EXPECT_TRUE(actor.getSkeleton()->getAnimations().isPlaying()) << wanted.skeleton;
    }
}

TEST_F(Friends, MoveAsTheirSheetsShow) {
    // The size of one cell, in pixels and in world units alike, since the camera below shows
    // exactly as many units as the canvas has pixels.
    constexpr float kWidth = 300, kHeight = 290;
    SpriteBatch batch;
    for (const Sheet& sheet : kSheets) {
        // The canvas has to exist before the GL calls below, which act on the current context. A
        // sheet of six rows gets 1800 by 1740 pixels.
        TestCanvas canvas(int(kWidth) * 6, int(kHeight) * int(sheet.rows.size()));
        glClearColor(0x8d / 255.f, 0x61 / 255.f, 0x78 / 255.f, 1);
        glClear(GL_COLOR_BUFFER_BIT);
        const Vector2 size = {kWidth * 6, kHeight * float(sheet.rows.size())};
        // The camera stands in the middle of the picture, which puts the world's origin at the
        // lower left corner.
        Camera(size * 0.5f, size).applyProjection();
        auto skeleton = Skeleton::load(sheet.skeleton);
        ASSERT_TRUE(skeleton);
        skeleton->setLocalScale(Vector2(sheet.scale, sheet.scale));
        batch.start(BatchMode::LayersInOrder);
        batch.flush();
        for (std::size_t row = 0; row < sheet.rows.size(); ++row)
            for (int column = 0; column < 6; ++column) {
                // Starts the movement at the wanted moment, so the pose can be drawn without any
                // update. A movement that is missing fails the test but doesn't stop the remaining
                // cells.
                EXPECT_TRUE(skeleton->getAnimations().playAnimation(
                    sheet.rows[row].movement, AnimationManager::kOnce, 0, sheet.rows[row].times[column]));
                // World y points up, so rows are counted down from the top edge: in a sheet 1740
                // high, row 0 stands at 1590 and row 5 at 140. Column 0 is centred at 150 and
                // column 5 at 1650.
                skeleton->setLocalPosition(
                    Vector2((float(column) + 0.5f) * kWidth, size.y - float(row) * kHeight - 150));
                batch.start(BatchMode::LayersInOrder);
                skeleton->draw(batch);
                // One skeleton serves for all cells, so each pose is sent off before the next one
                // replaces it.
                batch.flush();
            }
        canvas.save("friends_" + std::string(sheet.name) + ".png");
    }
}

// Draws the friends at their places and sizes in the menu. `middle` is the middle of a friend.
TEST_F(Friends, StandUprightOnScreens) {
    TestCanvas canvas;
    glClearColor(0x5c / 255.f, 0x44 / 255.f, 0x58 / 255.f, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    useScreenProjection();
    const Vector2 size = screenMetrics().size;
    // Scales with the diagonal of the screen, relative to a screen of 320 by 480. At 640 by 960 it
    // is 2.
    const float widget = size.length() / Vector2(320, 480).length();
    // The factor of the first actor is also tied to the diagonal. On 320 by 480 the diagonal is
    // 576.9, which gives a scale of 0.5, half of what the other two get.
    const struct {
        const char* skeleton;
        float scale;
        Vector2 middle;
    } kActors[] = {{"MainMenu_gubbo", size.length() * 0.0008667191f, {150, 643}},
                   {"MainMenu_ferra", widget, {534, 622}},
                   {"MainMenu_grumbo", widget, {362, 1130}}};
    SpriteBatch batch;
    batch.start();
    for (const auto& wanted : kActors) {
        SkeletonActor actor;
        ASSERT_TRUE(actor.load("Rattlebox", std::string("/Fluvo/Skeletons/") + wanted.skeleton + ".skeleton",
                               "/Fluvo/Animations/MainMenu_MainMenu.xml"));
        // Screen y points down while the skeletons are built with y up, so the vertical scale is
        // negative. With a positive one the figures would stand on their heads.
        actor.setScene(wanted.middle, "MainMenu", {wanted.scale, -wanted.scale}, true);
        actor.playAnimationFromGroup("IdleMain");
        // Moves half a second into the animation, so that the pose drawn is one from the middle of
        // playing.
        actor.update(0.5f);
        actor.draw(batch);
    }
    batch.flush();
    canvas.save("friends_menu.png");
    // This pixel is 63 above the middle of the first actor. Its red must be near 252, far from the
    // background's 92.
    EXPECT_NEAR(canvas.at(150, 580)[0], 0xfc, 12);   // the cap is at the top
}

TEST_F(Friends, HaveDucksOfTheirOwn) {
    TestCanvas canvas(900, 560);
    glClearColor(0x4a / 255.f, 0x35 / 255.f, 0x47 / 255.f, 1);
    glClear(GL_COLOR_BUFFER_BIT);
    useScreenProjection({900, 560});
    SpriteBatch batch;
    batch.start();
    float y = 110;
    // Each name stands for two sprites, the filling and the shell, which are separate files and
    // have to be kept in step.
    for (const std::string name : {"duck_gubbo", "duck_grumbo", "duck_ferra"}) {
        Sprite inside, shell;
        ASSERT_TRUE(inside.loadFromFile("/Fluvo/Sprites/" + name + "_fill.sprite"));
        ASSERT_TRUE(shell.loadFromFile("/Fluvo/Sprites/" + name + ".sprite"));
        // Eight ducks in a row, 108 apart, end at x = 826 and so fit into the width of 900.
        float x = 70;
        const auto draw = [&](const char* fill, const char* over, float time) {
            // A failed ASSERT leaves only this lambda, not the test. Then x stays where it is, and
            // the next duck takes the free place.
            ASSERT_TRUE(inside.playAnimation(fill, time));
            ASSERT_TRUE(shell.playAnimation(over, time));
            inside.setLocalPosition(Vector2(x, y));
            shell.setLocalPosition(Vector2(x, y));
            // The filling goes first so that the shell covers its edges.
            inside.draw(batch);
            shell.draw(batch);
            x += 108;
        };
        draw("DUCK_EMPTY", "IDLE", 0.9f);
        draw("DUCK_EMPTY", "IDLE", 2.6f);
        for (float time : {0.05f, 0.13f, 0.22f})
            draw("DUCK_FULL", "DUCK_FULL", time);
        for (float time : {0.05f, 0.1f, 0.2f})
            draw("DUCK_SPOILED", "DUCK_SPOILED", time);
        y += 110;
    }
    // Stands below the three rows, which are at 110, 220 and 330.
    Sprite onMap("GubboOnMap", {120, 540});
    ASSERT_TRUE(onMap.loadFromFile("/Fluvo/Sprites/GubboOnMap.sprite"));
    ASSERT_TRUE(onMap.playAnimation("1"));
    onMap.draw(batch);
    batch.flush();
    canvas.save("friends_ducks.png");
}

}
}
