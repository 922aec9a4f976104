/*
 * Checks how texts and hues become colors and which palette entry counts as the nearest, with the
 * rounding and the ties that callers get to see.
 */
#include "engine/core/ColorTools.h"

#include <gtest/gtest.h>

namespace Tessaro {
namespace {

TEST(ColorTools, TextAndHueBecomeColors) {
    // Channels are limited to 0 to 255, so 300 becomes 255 and -5 becomes 0. Three numbers give an
    // opaque color.
    EXPECT_EQ(strToColorRGB("300 -5 128"), Color(255, 0, 128, 255));
    EXPECT_EQ(strToColorRGBA("1 2 3 4"), Color(1, 2, 3, 4));
    // Half a channel is 127.5 and is cut to 127, not rounded to 128.
    const struct {
        float hue, saturation, value;
        Color color;
    } cases[] = {{0, 1, 1, {255, 0, 0}},     {60, 1, 1, {255, 255, 0}},      {120, 1, 1, {0, 255, 0}},
                 {180, 1, 1, {0, 255, 255}}, {240, 1, 1, {0, 0, 255}},       {300, 1, 1, {255, 0, 255}},
                 {30, 1, 1, {255, 127, 0}},  {77, 0, 0.5f, {127, 127, 127}}, {0, 0.5f, 1, {255, 127, 127}}};
    for (const auto& expected : cases)
        EXPECT_EQ(colorFromHSV(expected.hue, expected.saturation, expected.value), expected.color)
            << expected.hue;
}

TEST(ColorTools, NearestPaletteColorIsTheFirstOfEqualOnes) {
    const Color palette[] = {{0, 0, 0}, {200, 0, 0}, {200, 0, 0, 3}};
    // The last two entries differ only in alpha, which doesn't count, so the earlier one wins.
    EXPECT_EQ(&nearestPaletteColor({180, 10, 0}, palette), &palette[1]);
    // 90 is 90 away from 0 but 110 away from 200.
    EXPECT_EQ(&nearestPaletteColor({90, 0, 0, 0}, palette), &palette[0]);
}

}
}
