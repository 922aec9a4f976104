#pragma once

#include "game/ground/Grid.h"
#include "game/ground/Material.h"
#include "game/ground/Outline.h"

#include <cstdint>
#include <span>
#include <vector>

namespace Fluvo {

class SoilImage;

// A straight piece of the outline of the soil, along which fluid runs. Open ground is to the left of its
// direction.
struct Wall {
    Vector2 start;
    Vector2 direction;   // of length 1
    float length = 0;

    Vector2 normal() const { return {-direction.y, direction.x}; }
    Vector2 end() const { return start + direction * length; }
    float heightOf(Vector2 point) const { return dot(normal(), point - start); }   // below 0: in the soil
};

struct DigResult {
    MaterialSet materials = 0;         // all that was cut
    std::span<const CellChange> cut;   // valid until the soil changes again
    AABB area;                         // the cells that were looked at
};

struct SoilHit {
    GridCell cell;
    Material material = kEmpty;
    Vector2 point;
    float distance = 0;
};

// The ground of a level: a grid of square cells with one material each. After changing cells, call refresh()
// before the next frame: it removes crumbs, widens cracks and rebuilds the walls.
class Soil {
public:
    enum class Contact : std::uint8_t { Air, Wall, Inside, Porous };   // what a particle in this cell meets

    explicit Soil(const SoilImage& image, float cellSize = 0.8f);

    const Grid& grid() const { return mGrid; }
    std::span<const Material> cells() const { return mMaterials; }   // row by row
    Material at(GridCell cell) const { return mMaterials[std::size_t(mGrid.indexOf(cell))]; }
    Material materialAt(Vector2 point) const { return at(mGrid.getCellAtPosition(point)); }
    // Finds the first cell between the two points whose material is not in `ignored`. It must be at least
    // `minimum` away from `from`.
    bool raycast(Vector2 from, Vector2 to, MaterialSet ignored, float minimum, SoilHit& hit) const;

    struct Kept {
        int columns = 0;   // on each side
        int rows = 0;      // at the top
    };
    // Clears the cells whose centre is closer than `radius` to the line between the two points, except those
    // that are `kept`.
    DigResult digSegment(Vector2 from, Vector2 to, MaterialSet allowed, float radius, Kept kept = {0, 0});
    void set(GridCell cell, Material material);
    // Fills the 3 x 3 cells around `cell`, and the gaps between them and solid cells nearby.
    void depositAround(GridCell cell, Material material);
    void convertFarRock(Vector2 centre, float reach);   // rock at least `reach` away becomes driller rock

    // Finds the nearest cell of this material that is less than `radius` and at most 7 cells away. Returns
    // `start` if there is none.
    GridCell findNearest(GridCell start, int radius, Material material) const;
    GridCell findAlongLine(GridCell from, GridCell to, Material material) const;

    // Returns true if cells have changed since the last call. changes() then lists them.
    bool refresh();
    std::span<const CellChange> changes() const { return mSettled; }
    std::uint32_t revision() const { return mRevision; }   // grows with each refresh that found changes

    Contact contactAt(GridCell cell) const { return contactAt(mGrid.indexOf(cell)); }
    Contact contactAt(int cell) const { return mContacts[std::size_t(cell)]; }
    const Wall& wallAt(GridCell cell) const {   // only for cells with a wall
        return mWalls[mWallOf[std::size_t(mGrid.indexOf(cell))]];
    }
    // True in open air that is at least `gap` away from the wall in its cell. With a gap below 0, this is
    // also true just below the surface.
    bool isOpen(Vector2 point, float gap) const {
        const GridCell cell = mGrid.getCellAtPosition(point);
        const Contact contact = contactAt(cell);
        return contact == Contact::Air || (contact == Contact::Wall && wallAt(cell).heightOf(point) >= gap);
    }
    int wallCellNear(GridCell inside) const;   // index of a neighbour with a wall, or -1
    std::uint8_t& heatOf(GridCell cell) { return mHeat[std::size_t(mGrid.indexOf(cell))]; }

private:
    void _tidy();
    void _buildWalls();
    void _addWall(const Outline::Point& from, const Outline::Point& to);

    Grid mGrid;
    std::vector<Material> mMaterials;
    std::vector<Contact> mContacts;
    std::vector<std::uint8_t> mHeat;
    std::vector<std::uint32_t> mWallOf;   // by cell
    std::vector<Wall> mWalls;
    Outline mOutline;
    std::vector<CellChange> mChanges;   // since the last refresh
    std::vector<CellChange> mSettled;
    std::uint32_t mRevision = 1;
};

}
