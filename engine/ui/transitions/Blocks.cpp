/*
 * Covers the view with a grid of tiles, drawing as large a share of them as the coverage. start()
 * fixes one random order, and drawCover() draws the tiles at its beginning, so the last tile to
 * appear is the first to go.
 */
#include "engine/core/Random.h"
#include "engine/core/ScreenMetrics.h"
#include "engine/ui/ScreenTransition.h"
#include "engine/ui/transitions/TransitionKinds.h"

#include <algorithm>
#include <numeric>

namespace Tessaro {

namespace {

// Tiles appear one by one in random order, and disappear in the same way.
// Parameters: blockDimensions (columns and rows), blockIn, blockOut.
class Blocks : public ScreenTransition {
public:
    void start(const PropertyList& parameters, float duration) override {
        ScreenTransition::start(parameters, duration);
        readWays(parameters, "blockIn", "blockOut");
        Vector2 grid = parameters.getVector2("blockDimensions", {10, 15});
        // At least 1, because both counts are divisors in drawCover().
        mColumns = std::max(1, int(grid.x));
        mRows = std::max(1, int(grid.y));
        mOrder.resize(mColumns * mRows);
        std::iota(mOrder.begin(), mOrder.end(), 0);
        // Fisher-Yates shuffle, from the last slot down to the second.
        for (int i = int(mOrder.size()); i > 1; i--)
            std::swap(mOrder[i - 1], mOrder[Chance::show().below(i)]);
    }

protected:
    void drawCover(SpriteBatch& batch) override {
        Vector2 size = screenMetrics().size / Vector2(mColumns, mRows);
        // Rounded down: half coverage of the default 150 tiles shows 75.
        int shown = int(getCoverage() * mOrder.size());
        for (int i = 0; i < shown; i++) {
            // With 10 columns, tile 23 is in column 3 and row 2, so its centre is at (3.5, 2.5)
            // tiles.
            Vector2 cell(mOrder[i] % mColumns + 0.5f, mOrder[i] / mColumns + 0.5f);
            batch.drawQuad({.centre = cell * size, .size = size, .color = mColor});
        }
    }

private:
    int mColumns = 0;
    int mRows = 0;
    std::vector<int> mOrder;
};

}

std::unique_ptr<ScreenTransition> makeBlocks() { return std::make_unique<Blocks>(); }

}
