// The change of screens must not be visible: each kind of transition covers the whole view in its middle, and
// nothing at its beginning and end.

#include "engine/core/ScreenMetrics.h"
#include "engine/render/FontManager.h"
#include "engine/render/Projection.h"
#include "engine/ui/ScreenTransition.h"
#include "tests/Hush.h"
#include "tests/TestCanvas.h"

#include <gtest/gtest.h>

#include <string>

using namespace Tessaro;

namespace {

// The part of the view that is still visible, 0 to 1.
float seen(TestCanvas& canvas, ScreenTransition& transition) {
    canvas.clear();   // black; transitions here are white
    transition.draw();
    const Host::Picture all = canvas.picture();
    int count = 0, open = 0;
    for (int y = 1; y < 320; y += 3)
        for (int x = 1; x < 180; x += 3, count++)
            open += all.at(x, y)[0] < 250;
    return float(open) / float(count);
}

}

TEST(Transition, CoversAllWhileTheStackChanges) {
    const Hush hush;
    TestCanvas canvas(180, 320);
    const Vector2 before = screenMetrics().size;
    screenMetrics().size = {720, 1280};
    const struct {
        ScreenTransition::Type type;
        const char* name;
    } kinds[] = {{ScreenTransition::kWipe, "wipe"},
                 {ScreenTransition::kFade, "fade"},
                 {ScreenTransition::kBlock, "block"},
                 {ScreenTransition::kSlide, "slide"},
                 {ScreenTransition::kIris, "iris"}};
    for (const auto& kind : kinds) {
        const auto transition = createTransition(kind.type);
        transition->start({{"color", Color()}, {"irisBladeCount", 7}, {"irisMaxAngle", 90}}, 2);
        const std::string name = std::string("transition-") + kind.name;
        EXPECT_EQ(transition->update(0.01f), ScreenTransition::kCovering);
        EXPECT_GT(seen(canvas, *transition), 0.9f) << name;
        transition->update(0.49f);
        EXPECT_GT(seen(canvas, *transition), 0.1f) << name;
        canvas.save(name + ".png");
        transition->update(0.5f);
        EXPECT_EQ(transition->update(0.01f), ScreenTransition::kCovered);
        EXPECT_EQ(seen(canvas, *transition), 0) << name;
        EXPECT_EQ(transition->update(0.48f), ScreenTransition::kUncovering);
        transition->update(0.49f);
        EXPECT_GT(seen(canvas, *transition), 0.9f) << name;
        EXPECT_EQ(transition->update(0.1f), ScreenTransition::kFinished);
    }
    EXPECT_FALSE(createTransition(7));
    screenMetrics().size = before;
}

// The language may change under the cover, and with it the fonts. Without sanitizers, this test can't fail.
TEST(Transition, DrawsItsTextWithAFontThatIsLoadedAgain) {
    const Hush hush;
    TestCanvas canvas(180, 320);
    FontManager& fonts = *FontManager::getInstancePtr();
    fonts.loadFont("normal", "/none.fnt");
    const auto transition = createTransition(ScreenTransition::kFade);
    transition->start({{"fontName", "normal"}, {"fontText", "Loading"}}, 2);
    transition->update(1);
    transition->draw();
    fonts.loadFont("normal", "/none.fnt");
    transition->draw();
    fonts.clear();
}
