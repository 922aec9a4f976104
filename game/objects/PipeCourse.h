#pragma once

#include "engine/core/PropertyList.h"
#include "game/objects/Band.h"

#include <map>
#include <string>
#include <vector>

namespace Fluvo {

// How a pipe or a brook follows a path: as a smooth band, or in straight pieces with an elbow at each corner.
// Its look is set by properties.
struct PipeCourse {
    struct Piece {
        std::string texture;
        Vector2 place;
        Vector2 size;   // negative: mirrored
        float angle;
        Vector2 way;   // from end to end, for straight pieces
        bool isCorner = false;
    };

    void read(const Tessaro::PropertyList& properties);
    void readKind(const std::string& word);   // "Smooth", "segmented"; others change nothing

    Line lineOf(const Line& points) const;       // the line that the pipe follows
    Polygon outlineOf(const Line& line) const;   // corners that are too sharp are cut
    std::vector<Piece> piecesOf(Line path) const;

    bool isSmooth = false;
    bool isSolid = true;
    float width = 1.8f;
    int samplesPerCurve = 10;
    std::string smoothTexture;
    std::string straightTexture = "/Fluvo/Textures/pipes_texture.png";
    float repeatStep = 0;   // length that one picture covers; 0: it is stretched over each piece
    std::map<float, std::string> corners;   // pictures by the angle between the two pieces, in degrees
    float cornerAngle = 0;
    float cornerScale = 3.5f;   // in widths
    float shortestEnd = 0;
    bool isInFront = true;
    bool hasEndcaps = false;

private:
    Polygon _segmentedOutline(const Line& path) const;
    const std::string* _cornerFor(Vector2 in, Vector2 out) const;
};

}
