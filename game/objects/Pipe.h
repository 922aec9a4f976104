#pragma once

#include "game/objects/InteractiveObject.h"
#include "game/objects/PipeCourse.h"

namespace Fluvo {

// A solid pipe along a path: a smooth band, or straight pieces with an elbow at each corner. It is only an
// obstacle, and nothing flows through it. A pipe with "MotorOn" 0 is hidden at first, and grows when its
// switch is pressed.
class Pipe : public InteractiveObject {
public:
    Pipe(Vector2 position, Vector2 scale, float angle = 0);

    void loadProperties(const PropertyList& properties) override;
    void setMotorOn(bool on) override;
    void update(float dt) override;
    void draw(Tessaro::SpriteBatch& batch, int layer) override;
    void drawLayer(Tessaro::SpriteBatch& batch, int layer) override;
    void addProspects(Prospects& prospects) const override;

    bool runsThrough(const AABB& area) const;

private:
    void _build();
    void _buildPieces(const Line& path);
    void _drawRepeated(Tessaro::SpriteBatch& batch) const;

    PipeCourse mCourse;
    Line mPath;
    float mShown = 1;   // fraction of its length
    bool mGrows = false;
    float mGrowthSeconds = 2;
    float mPause = 0;   // seconds until it grows by the next piece
    Band mBand;
    SharedPtr<Tessaro::Texture> mTexture;   // of the band
    std::vector<const Sprite*> mStraights;
};

}
