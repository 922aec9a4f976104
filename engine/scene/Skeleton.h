#pragma once

#include "engine/core/Color.h"
#include "engine/scene/AnimationManager.h"
#include "engine/scene/Node.h"

#include <map>
#include <memory>
#include <string>

namespace Tessaro {

class Sprite;
class SpriteBatch;

// A tree of bones with sprites on them, and the animations that move it. Where y points up, pictures stand
// upright when their sprite has a scale of (1, -1).
class Skeleton : public Node {
public:
    enum Tag { kSkeletonTag = 2, kBoneTag = 3 };

    explicit Skeleton(std::string name = {});
    ~Skeleton() override;

    // Null when the file is missing or no skeleton.
    static std::unique_ptr<Skeleton> load(const std::string& path, const std::string& name = {});

    // Names are unique among bones and among sprites; a second one is refused. Without a parent the bone
    // hangs on the skeleton itself.
    Node* addBone(const std::string& name, Node* parent = nullptr);
    Sprite* addSprite(const std::string& name, Node& bone, const std::string& file, int localLayer);

    Node* getBone(const std::string& name);   // null when there is none, as below
    Sprite* getSprite(const std::string& name);
    Node* getNode(const std::string& name);   // a bone, else a sprite

    AnimationManager& getAnimations() { return mAnimations; }

    void update(float dt);
    void draw(SpriteBatch& batch) const;

    void setLayer(int layer) override;   // sprites keep theirs relative to it
    void setColor(Color color);
    void setFlipped(bool flipped);   // upside down, for screens, whose y points down
    void pauseSpriteAnimations();
    void resumeSpriteAnimations();

private:
    void _build(const XMLNodeIterator& element, Node* bone);

    struct Part {
        std::unique_ptr<Sprite> sprite;
        int localLayer;
    };
    std::map<std::string, std::unique_ptr<Node>> mBones;
    std::map<std::string, Part> mSprites;
    std::string mCurveCollection;
    std::string mSpriteCollection;
    AnimationManager mAnimations;   // goes first, its tracks point at all of these
};

}
