#pragma once

#include "engine/core/PropertyList.h"
#include "game/objects/Band.h"

#include <map>
#include <string>
#include <vector>

namespace Fluvo {

// How a pipe, or a brook in its bed, follows a path: as a smooth band, or in straight pieces with an elbow at
// each corner. Definitions and levels say what it looks like.
struct PipeCourse {
    struct Piece {
        std::string texture;
        Vector2 place;
        Vector2 size;   // below 0: mirrored
        float angle;
        Vector2 way;   // along a straight one
        bool isCorner = false;
    };

    void read(const Tessaro::PropertyList& properties);
    void readKind(const std::string& word);   // "Smooth", "segmented"; others change nothing

    Line lineOf(const Line& points) const;       // that it follows
    Polygon outlineOf(const Line& line) const;   // corners that are too sharp are cut
    std::vector<Piece> piecesOf(Line path) const;

    bool isSmooth = false;
    bool isSolid = true;
    float width = 1.8f;
    int samplesPerCurve = 10;
    std::string smoothTexture;
    std::string straightTexture = "/Fluvo/Textures/pipes_texture.png";
    float repeatStep = 0;                   // that one picture covers; 0: it is stretched over each piece
    std::map<float, std::string> corners;   // pictures by the angle of the turn, in degrees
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
