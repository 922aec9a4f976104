#pragma once

#include "game/objects/InteractiveObject.h"
#include "game/objects/Ribbon.h"

#include <map>

namespace Fluvo {

// A solid pipe along a path: a smooth band, or straight pieces with an elbow at each corner. One that belongs
// to a switch grows when that is pressed; until then its own "MotorOn" 0 keeps it away.
class Pipe : public InteractiveObject {
public:
    Pipe(Vector2 position, Vector2 scale, float angle = 0);

    void loadProperties(const PropertyList& properties) override;
    void setMotorOn(bool on) override;
    void update(float dt) override;
    void draw(Tessaro::SpriteBatch& batch, int layer) override;
    void drawLayer(Tessaro::SpriteBatch& batch, int layer) override;

private:
    void _readPath(const std::string& text);
    void _readCorners(const std::string& text);
    void _build();
    Polygon _segmentedOutline(const Line& path) const;
    void _buildPieces(Line path);
    Sprite& _addPiece(const char* name, const std::string& texture, Vector2 place, Vector2 size, float angle,
                      int layer);
    void _drawRepeated(Tessaro::SpriteBatch& batch) const;
    const std::string* _cornerFor(Vector2 in, Vector2 out) const;

    bool mIsSmooth = false;
    Line mPath;
    float mShown = 1;   // of its length
    bool mGrows = false;
    float mPause = 0;   // until it grows on
    float mWidth = 1.8f;
    bool mIsSolid = true;
    Ribbon mRibbon;
    int mPiecesPerCurve = 10;
    SharedPtr<Tessaro::Texture> mTexture;   // of the band
    std::string mStraightTexture = "/Fluvo/Textures/pipes_texture.png";
    float mRepeatStep = 0;   // of pipe that one picture covers; 0: it is stretched over each piece
    std::vector<const Sprite*> mStraights;
    std::map<float, std::string> mCorners;   // textures by the angle of the turn, in degrees
    float mCornerAngle = 0;
    float mCornerScale = 3.5f;
    float mShortestEnd = 0;
    bool mIsInFront = true;
    bool mHasEndcaps = false;
};

}
