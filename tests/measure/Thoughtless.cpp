/*
 * Works out strokes from a level's files alone, without running the game. The soil file gives the
 * pools of the fluid that the friend wants and a patch of plain soil; the XML file gives the
 * spouts, one of which may be the goal. Places from both become parts of the screen, which is what
 * a plan's strokes use. Only the first view of the level counts, as the camera isn't followed. The
 * caller in main.cpp chooses what it expects of a player by the name and by whether there are
 * strokes, so these belong together.
 */
#include "tests/measure/Thoughtless.h"

#include "engine/core/Vector2.h"
#include "game/world/loading/LevelFile.h"
#include "game/world/loading/LevelStart.h"

#include <algorithm>
#include <fstream>
#include <optional>
#include <utility>

using namespace Fluvo;

namespace {

// Where a cell is on the screen before the camera moves, from 0 to 1.
Vector2 seenAt(float column, float row) {
    // The half makes it the middle of the cell: row 110 is at (177.6 + 9 * 110.5) / 1280 = 0.916.
    constexpr float kColumns = 80, kSky = 177.6f, kCell = 9, kHeight = 1280;
    return {(column + 0.5f) / kColumns, (kSky + kCell * (row + 0.5f)) / kHeight};
}

struct Ground {
    std::vector<std::string> rows;

    explicit Ground(const std::string& path) {
        std::ifstream file(path);
        for (std::string row; std::getline(file, row);)
            rows.push_back(row);
    }

    // A point is measured from the middle of the level with y upward, while rows count downward,
    // so y is subtracted. The half that is taken off here is added again by seenAt(): x = 0 gives
    // column 39.5, which is 0.5 on the screen.
    Vector2 cellOf(const LevelPlace& place) const {
        constexpr float kCell = 0.8f, kColumns = 80;
        if (place.isCell)
            return {float(place.cell.column), float(place.cell.row)};
        return {kColumns / 2 + place.point.x / kCell - 0.5f,
                float(rows.size()) / 2 - place.point.y / kCell - 0.5f};
    }
    Vector2 seenAt(const LevelPlace& place) const {
        const Vector2 cell = cellOf(place);
        return ::seenAt(cell.x, cell.y);
    }

    // The centre of each pool of this fluid.
    std::vector<Vector2> findPools(char fluid) {
        std::vector<Vector2> pools;
        for (std::size_t row = 0; row < rows.size(); ++row)
            for (std::size_t column = 0; column < rows[row].size(); ++column)
                if (rows[row][column] == fluid) {
                    Vector2 sum;
                    // Also erases the pool from `rows`, so that the scan doesn't find its other
                    // cells as a new pool.
                    const int cells = _empty(int(column), int(row), fluid, sum);
                    // Pools of 60 cells or fewer aren't worth a stroke, but they are erased too.
                    constexpr int kPuddle = 60;
                    if (cells > kPuddle)
                        pools.push_back(::seenAt(sum.x / float(cells), sum.y / float(cells)));
                }
        return pools;
    }

    // The middle of the largest square that is only soil, as a place on the screen.
    Vector2 findSoil(const std::vector<LevelFile::Thing>& things) const {
        constexpr int kLast = 110;   // row; the bottom of the screen may have buttons
        // A copy, as the surroundings of things are cleared in it and `rows` must stay as it is.
        std::vector<std::string> free = rows;
        for (const LevelFile::Thing& thing : things) {
            // Clears 11 by 11 cells around each thing, so that a scratch in the soil stays away
            // from it.
            constexpr int kReach = 5;
            const Vector2 cell = cellOf(thing.place);
            for (int row = int(cell.y) - kReach; row <= int(cell.y) + kReach; ++row)
                for (int column = int(cell.x) - kReach; column <= int(cell.x) + kReach; ++column)
                    if (row >= 0 && row < int(free.size()) && column >= 0 && column < int(free[row].size()))
                        free[row][column] = '.';
        }
        std::vector<int> above, sizes;   // of the largest square that ends in each column
        int largest = 0;
        Vector2 middle;
        for (int row = 0; row < std::min(int(free.size()), kLast); ++row) {
            // The last row's sizes move to `above`, and the new row starts with zeros. Rows may
            // differ in length, so `above` is fitted to the new one before it is read.
            above = std::exchange(sizes, std::vector<int>(free[row].size()));
            above.resize(sizes.size());
            // Starts at 1 because the cell to the upper left is read. Column 0 keeps size 0, so no
            // square includes it.
            for (int column = 1; column < int(sizes.size()); ++column) {
                // A square can be one larger than the smallest of those that end above, to the
                // left and between them: 2, 3 and 2 give 3.
                if (free[row][column] == 'd')
                    sizes[column] = 1 + std::min({above[column - 1], above[column], sizes[column - 1]});
                if (sizes[column] > largest) {
                    largest = sizes[column];
                    // A square of 3 that ends at column 10 and row 20 has its middle at 9 and 19,
                    // one cell back.
                    const float half = float(largest - 1) / 2;
                    middle = ::seenAt(float(column) - half, float(row) - half);
                }
            }
        }
        return middle;
    }

private:
    // Fills outward from a cell, with a list of its own instead of recursion, which could run deep
    // in a large pool. Returns the number of cells and adds up their places, from which the caller
    // gets the centre. A cell can be in the list more than once, but counts once, since it is
    // erased at the first visit. `fluid` must not be '.', or erased cells would match again
    // without end.
    int _empty(int column, int row, char fluid, Vector2& sum) {
        std::vector<std::pair<int, int>> next{{column, row}};
        int cells = 0;
        while (!next.empty()) {
            const auto [x, y] = next.back();
            next.pop_back();
            if (y < 0 || y >= int(rows.size()) || x < 0 || x >= int(rows[y].size()) || rows[y][x] != fluid)
                continue;
            rows[y][x] = '.';
            ++cells;
            sum += Vector2(float(x), float(y));
            next.insert(next.end(), {{x + 1, y}, {x - 1, y}, {x, y + 1}, {x, y - 1}});
        }
        return cells;
    }
};

std::string strokeOf(double seconds, const std::vector<Vector2>& points) {
    std::string line = "stroke " + std::to_string(seconds);
    for (const Vector2 point : points)
        line += " " + std::to_string(point.x) + " " + std::to_string(point.y);
    return line;
}

// A zigzag from side to side, whose points are `step` apart in height.
std::vector<Vector2> rub(float top, float low, float step) {
    // With top 0.19, low 0.62 and step 0.07 there are seven points, from 0.19 to 0.61, and the
    // first is on the left.
    constexpr float kLeft = 0.1f, kRight = 0.9f;
    std::vector<Vector2> points;
    for (float y = top; y <= low; y += step)
        points.push_back({points.size() % 2 ? kRight : kLeft, y});
    return points;
}

}

std::vector<Strokes> thoughtlessPlayers(const Launch::Level& level) {
    // A mystery version uses the soil of the level it is made from. Without "_Myst", rfind()
    // returns npos and the whole name stays.
    Ground ground(level.name.substr(0, level.name.rfind("_Myst")) + ".soil");
    const Character friendOfLevel = stringToCharacter(level.character);
    const char kWanted[] = {'w', 'p', 's'};
    // The character is the index, so the order of kWanted must match the values of Character.
    std::vector<Vector2> sources = ground.findPools(kWanted[friendOfLevel]);
    std::optional<Vector2> goal;
    bool rises = false;
    const std::vector<LevelFile::Thing> things = LevelFile::read(level.name + ".xml", {}).things;
    for (const LevelFile::Thing& thing : things) {
        const auto& properties = thing.properties;
        if (properties.getString("Type") != "spout")
            continue;
        const Vector2 place = ground.seenAt(thing.place);
        if (properties.getInt("Goal") == 1) {
            goal = place;
            // With a hood as the goal, the strokes are laid out from below to above instead.
            rises = properties.getString("Filename").find("hood") != std::string::npos;
        } else if (properties.getValueForKey("ParticlesPerSecond") ||
                   properties.getValueForKey("NumberParticles")) {
            sources.push_back(place);
        }
    }

    constexpr float kNear = 0.02f, kUnderTap = 0.03f;   // of the screen
    constexpr float kGrass = 0.19f, kFloor = 0.62f, kBottom = 0.93f;
    const Vector2 end = goal.value_or(Vector2(0.5f, kFloor));
    // The height on the screen grows downward. Normally a stroke starts 0.03 below its source and
    // ends 0.02 above the goal; if the fluid rises, both signs turn round.
    const float down = rises ? -1.0f : 1.0f;
    const float top = rises ? end.y + 2 * kNear : kGrass;
    const float low = rises ? kBottom : std::min(end.y - kNear, kFloor);

    Strokes straight{"straight", {}};
    // One stroke for each pool and each spout that pours, all to the same end.
    for (const Vector2 source : sources)
        straight.lines.push_back(
            strokeOf(1, {source + Vector2(0, kUnderTap * down), end - Vector2(0, kNear * down)}));
    const Vector2 soil = ground.findSoil(things), aside(kNear, 0);
    return {{"waits", {}},
            {"scratches", {strokeOf(0.3, {soil - aside, soil + aside}), "step 25"}},
            straight,
            {"zigzag", {strokeOf(3, rub(top, low, 0.07f))}},
            {"rubs all", {strokeOf(6, rub(top, low, 0.025f))}}};
}
