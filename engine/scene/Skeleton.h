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

// A tree of bones with sprites on them, and the animations that move it. Where y points up, sprites need a
// scale of (1, -1) to be upright.
class Skeleton : public Node {
public:
    enum Tag { kSkeletonTag = 2, kBoneTag = 3 };

    explicit Skeleton(std::string name = {});
    ~Skeleton() override;

    // Null if the file is missing or isn't a skeleton.
    static std::unique_ptr<Skeleton> load(const std::string& path, const std::string& name = {});

    // Names must be unique among bones and among sprites; otherwise, the result is null. Without a parent,
    // the bone is attached to the skeleton itself.
    Node* addBone(const std::string& name, Node* parent = nullptr);
    Sprite* addSprite(const std::string& name, Node& bone, const std::string& file, int localLayer);

    Node* getBone(const std::string& name);   // null if there is none, as in the next two functions
    Sprite* getSprite(const std::string& name);
    Node* getNode(const std::string& name);   // a bone or a sprite

    AnimationManager& getAnimations() { return mAnimations; }

    void update(float dt);
    void draw(SpriteBatch& batch) const;

    void setLayer(int layer) override;   // the sprites' layers are relative to it
    void setColor(Color color);
    void setFlipped(bool flipped);   // turns it upside down, for screens where y points down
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
    // The last member: its tracks point to the others, so it must be destroyed first.
    AnimationManager mAnimations;
};

}
