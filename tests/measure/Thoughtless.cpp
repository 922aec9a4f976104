#include "tests/measure/Thoughtless.h"

#include "engine/core/Vector2.h"
#include "game/world/loading/LevelFile.h"
#include "game/world/loading/LevelStart.h"

#include <algorithm>
#include <fstream>
#include <optional>

using namespace Fluvo;

namespace {

// Where a cell is on the screen before the camera moves, from 0 to 1.
Vector2 seenAt(float column, float row) {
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

    Vector2 seenAt(const LevelPlace& place) const {
        constexpr float kCell = 0.8f, kColumns = 80;
        if (place.isCell)
            return ::seenAt(float(place.cell.column), float(place.cell.row));
        return ::seenAt(kColumns / 2 + place.point.x / kCell - 0.5f,
                        float(rows.size()) / 2 - place.point.y / kCell - 0.5f);
    }

    // The centre of each pool of this fluid.
    std::vector<Vector2> findPools(char fluid) {
        std::vector<Vector2> pools;
        for (std::size_t row = 0; row < rows.size(); ++row)
            for (std::size_t column = 0; column < rows[row].size(); ++column)
                if (rows[row][column] == fluid) {
                    Vector2 sum;
                    const int cells = _empty(int(column), int(row), fluid, sum);
                    constexpr int kPuddle = 60;
                    if (cells > kPuddle)
                        pools.push_back(::seenAt(sum.x / float(cells), sum.y / float(cells)));
                }
        return pools;
    }

private:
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
    constexpr float kLeft = 0.1f, kRight = 0.9f;
    std::vector<Vector2> points;
    for (float y = top; y <= low; y += step)
        points.push_back({points.size() % 2 ? kRight : kLeft, y});
    return points;
}

}

std::vector<Strokes> thoughtlessPlayers(const Launch::Level& level) {
    Ground ground(level.name + ".soil");
    const Character friendOfLevel = stringToCharacter(level.character);
    const char kWanted[] = {'w', 'p', 's'};
    std::vector<Vector2> sources = ground.findPools(kWanted[friendOfLevel]);
    std::optional<Vector2> goal;
    bool rises = false;
    for (const LevelFile::Thing& thing : LevelFile::read(level.name + ".xml", {}).things) {
        const auto& properties = thing.properties;
        if (properties.getString("Type") != "spout")
            continue;
        const Vector2 place = ground.seenAt(thing.place);
        if (properties.getInt("Goal") == 1) {
            goal = place;
            rises = properties.getString("Filename").find("hood") != std::string::npos;
        } else if (properties.getValueForKey("ParticlesPerSecond") ||
                   properties.getValueForKey("NumberParticles")) {
            sources.push_back(place);
        }
    }

    constexpr float kNear = 0.02f, kUnderTap = 0.03f;   // of the screen
    constexpr float kGrass = 0.19f, kFloor = 0.62f, kBottom = 0.93f;
    const Vector2 end = goal.value_or(Vector2(0.5f, kFloor));
    const float down = rises ? -1.0f : 1.0f;
    const float top = rises ? end.y + 2 * kNear : kGrass;
    const float low = rises ? kBottom : std::min(end.y - kNear, kFloor);

    Strokes straight{"straight", {}};
    for (const Vector2 source : sources)
        straight.lines.push_back(
            strokeOf(1, {source + Vector2(0, kUnderTap * down), end - Vector2(0, kNear * down)}));
    return {{"waits", {}},
            straight,
            {"zigzag", {strokeOf(3, rub(top, low, 0.07f))}},
            {"rubs all", {strokeOf(6, rub(top, low, 0.025f))}}};
}
