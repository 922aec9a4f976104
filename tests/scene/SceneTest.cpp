/*
 * Draws a sprite, a skeleton actor and a particle burst together, saves three pictures and checks
 * a few pixels. The helpers write the files: atlas() paints the page, spriteFile() makes a sprite
 * from one of its pictures, limb() nests the bones and turning() bends them. The Scene constructor
 * joins these into an actor with two clips, `left` and `right`. The test then steps actor and
 * burst together and calls draw() for each picture.
 */
#include "engine/core/Random.h"
#include "engine/render/SpriteBatch.h"
#include "engine/scene/Camera.h"
#include "engine/scene/ParticleEmitter.h"
#include "engine/scene/Skeleton.h"
#include "engine/scene/SkeletonActor.h"
#include "engine/scene/Sprite.h"
#include "tests/TestCanvas.h"
#include "tests/scene/GameFiles.h"

namespace Tessaro {
namespace {

// Two pictures side by side, each bright at its upper end: a red one of 20 x 60 and a green one of 40 x 40.
std::string atlas() {
    Host::Picture page{64, 64, std::vector<std::uint8_t>(64 * 64 * 4)};
    // The first 10 rows also get full blue, so channel 2 tells which end of a picture is up. What
    // isn't painted stays transparent.
    auto paint = [&page](int left, int width, int height, int channel) {
        for (int y = 0; y < height; ++y)
            for (int x = left; x < left + width; ++x) {
                std::uint8_t* pixel = &page.pixels[(y * 64 + x) * 4];
                pixel[channel] = 255;
                pixel[2] = y < 10 ? 255 : 0;
                pixel[3] = 255;
            }
    };
    paint(0, 20, 60, 0);
    paint(24, 40, 40, 1);
    // The empty file comes first; written after savePng() it would replace the picture.
    gameFile("page.png", "");
    EXPECT_TRUE(page.savePng(gameFolder() + "/scene/page.png"));
    return gameFile("scene.imagelist", "<ImageList imgSize='64 64' file='/scene/page.png'>"
                                       "<Image name='limb' rect='0 0 20 60'/>"
                                       "<Image name='leaf' rect='24 0 40 40'/></ImageList>");
}

std::string spriteFile(const std::string& picture) {
    return gameFile(picture + ".sprite", "<Sprite><Animation name='only' fps='1' loopCount='0' atlas='" +
                                             atlas() + "'><Frame name='" + picture +
                                             "'/></Animation></Sprite>");
}

// A curve that turns a bone back and forth, around `middle` degrees.
std::string turning(const std::string& name, float middle) {
    // Degrees become radians: 30 + 15 gives 45 * 0.0174533 = 0.785. The keys at 0 and 1 are equal,
    // so a repeat doesn't jump.
    auto key = [middle](const char* time, float degrees) {
        return "<Key position='" + std::string(time) + "' value='" +
               std::to_string((middle + degrees) * 0.0174533f) + "' tween='dual quadratic' tweenValue='-1'/>";
    };
    return gameFile(name + ".xml", "<Curve type='tweenedlinear'><Keys>" + key("0", 0) + key("0.5", 15) +
                                       key("1", 0) + "</Keys></Curve>");
}

// `below` holds the child bones, which are carried along when this one turns. Limbs are 60 long
// but their bones only 50 apart, so that they overlap at the joints.
std::string limb(const std::string& name, const std::string& below) {
    return "<Bone name='" + name + "' localPos='0 50'><Sprite name='" + name + "' relativePath='" +
           spriteFile("limb") + "' localPos='0 25' localScale='1 -1'/>" + below + "</Bone>";
}

class Scene : public testing::Test {
protected:
    Scene() {
        std::string clips;
        // The three bones of a clip lean the same way, and as a child turns with its parent, the
        // bend adds up towards the foot.
        for (const auto& [name, degrees] : {std::pair("left", 30.f), std::pair("right", -30.f)}) {
            clips += "<Animation name='" + std::string(name) + "'>";
            for (const char* bone : {"hip", "knee", "foot"})
                clips += "<NodeAnimationTrack node='" + std::string(bone) + "' posYRelCurvePath='" +
                         gameFile("fifty.xml", "<Curve type='linear'><Keys><Key position='1' value='50'/>"
                                               "</Keys></Curve>") +
                         "' angleRelCurvePath='" + turning(name, degrees) + "'/>";
            clips += "</Animation>";
        }
        const std::string skeleton = gameFile(
            "tail.skeleton", "<Skeleton>" + limb("hip", limb("knee", limb("foot", ""))) + "</Skeleton>");
        // The leaf starts hidden, and only the event at the beginning of `right` shows it, so the
        // tail has none in the first picture.
        const std::string description = gameFile(
            "tail.xml",
            "<AnimationList aniFiles='" + gameFile("tail.ani", "<Animations>" + clips + "</Animations>") +
                "'><Animations><Animation name='left' armatureName='left'><Events/></Animation>"
                "<Animation name='right' armatureName='right'><Events><Event type='began'><PropAction "
                "propName='leaf' animationName='only' visible='1'/></Event></Events></Animation>"
                "</Animations><Props><Prop name='leaf' type='skeleton' bone='foot' layer='1' sprite='" +
                spriteFile("leaf") + "' relativePos='0 50' visible='0'/></Props></AnimationList>");
        EXPECT_TRUE(actor.load("tail", skeleton, description));
        actor.setScene({0, -100}, "", {2, 2});
        actor.playAnimation("left");
    }

    // The batch collects what the three objects draw, so flush() has to come before the picture is
    // saved.
    void draw(const char* picture) {
        canvas.clear();
        Camera({0, 0}, {720, 1280}).applyProjection();
        batch.start();
        sprite.draw(batch);
        actor.draw(batch);
        burst.draw(batch);
        batch.flush();
        canvas.save(picture);
    }

    // Declared first, so it exists before the members that draw and is destroyed after them.
    TestCanvas canvas;
    SpriteBatch batch;
    SkeletonActor actor;
    Sprite sprite{"leaf", {-250, 500}, {3, -3}};   // y points up
    ParticleEmitter burst;
};

TEST_F(Scene, ShowsAllAtOnce) {
    // A fixed seed gives the burst the same sizes and speeds in each run.
    Chance::show().seed(7);
    sprite.loadFromFile(spriteFile("leaf"));
    burst.loadFromXml(
        gameFile("burst.emitter",
                 "<Emitter active='1' maxParticles='200'><EmitterZones><EmitterZone position='200 400' "
                 "ringparticles='40' ringradius='20'/></EmitterZones><Textures><Texture path='leaf'/>"
                 "</Textures><Gravity force='0 -300'/><Particles number='2'><Size min='24 24' max='40 40'/>"
                 "<StartSize min='4 4'/><Speed min='1' max='4'/><ParticlesPerSecond min='20'/>"
                 "<Omega min='2' max='8'/><LifeTime min='1' max='1.5'/><Apex start='0.2' end='0.6'/>"
                 "</Particles></Emitter>"));
    auto run = [this](float seconds) {
        for (int i = 0; i < int(seconds * 60); ++i) {
            actor.update(1 / 60.f);
            burst.update(1 / 60.f);
        }
    };
    run(0.5f);
    draw("scene_1_left.png");
    // The clips lean by 30 and -30 degrees, which cancel out once both weigh the same.
    actor.playAnimation("right", {.crossFade = true});
    run(0.25f);
    draw("scene_2_fading.png");
    // Half way the tail stands upright, with its bright ends up and the leaf on top.
    EXPECT_EQ(canvas.at(110, 100)[2], 255);
    // Green but no blue: this point lies on the leaf, below its bright rows. A leaf drawn upside
    // down would fail here.
    EXPECT_EQ(canvas.at(110, 190)[2], 0);
    EXPECT_EQ(canvas.at(110, 190)[1], 255);
    run(0.5f);
    draw("scene_3_right.png");
}

}
}
