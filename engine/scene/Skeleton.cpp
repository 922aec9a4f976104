/*
 * Builds a tree of bones with sprites on them from an XML file, and updates, layers and draws it
 * as one. mBones and mSprites own the parts and find them by name, while the Node links only give
 * them their places. load() fetches the curves and sprites first, then _build() makes the parts,
 * and the animations come last, when the bones exist. The destructor gives the collections back.
 */
#include "engine/scene/Skeleton.h"

#include "engine/core/Logger.h"
#include "engine/core/Trigonometry.h"
#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "engine/scene/CurveManager.h"
#include "engine/scene/Sprite.h"
#include "engine/scene/SpriteManager.h"

namespace Tessaro {

namespace {

void refuse(const char* what, const std::string& name) {
    Logger::printf("Tessaro", Logger::Error, "Skeleton: %s [%s]\n", what, name.c_str());
}

void readTransform(const PropertyList& values, Node& node) {
    if (values.keyExists("localPos"))
        node.setLocalPosition(values.getVector2("localPos"));
    if (values.keyExists("localScale"))
        node.setLocalScale(values.getVector2("localScale"));
    // Degrees win if the file has both. Keys that are missing leave the node's value as it is.
    if (values.keyExists("localAngleDeg"))
        node.setLocalAngle(values.getFloat("localAngleDeg") * kDegree);
    else if (values.keyExists("localAngleRad"))
        node.setLocalAngle(values.getFloat("localAngleRad"));
    if (values.keyExists("localPivot"))
        node.setLocalPivot(Vector3(values.getVector2("localPivot")));
}

}

Skeleton::Skeleton(std::string name) : Node(std::move(name), kSkeletonTag), mAnimations(*this) {}

Skeleton::~Skeleton() {
    // The animations go first, while the curves, bones and sprites still exist. The members are
    // only destroyed after this body, and each part then unlinks itself from its parent in
    // ~Node().
    mAnimations.clearAnimations();
    if (!mCurveCollection.empty())
        CurveManager::getManager()->unloadCurveCollection(mCurveCollection);
    if (!mSpriteCollection.empty())
        SpriteManager::getInstancePtr()->unloadCollection(mSpriteCollection);
}

std::unique_ptr<Skeleton> Skeleton::load(const std::string& path, const std::string& name) {
    FileReadResult file = FileManager::getInstancePtr()->readFile(path);
    if (!file)
        return nullptr;
    XMLDocument document(file, "Skeleton");
    if (!document)
        return nullptr;
    auto root = document.getRootIterator();
    // A name given by the caller takes precedence over the one in the file.
    auto skeleton = std::make_unique<Skeleton>(name.empty() ? root.getAttribute("name").asString() : name);
    // The collection names are kept because the destructor needs them for unloading.
    skeleton->mCurveCollection = root.getAttribute("curveCollection").asString();
    if (!skeleton->mCurveCollection.empty())
        CurveManager::getManager()->loadCurveCollection(skeleton->mCurveCollection);
    skeleton->mSpriteCollection = root.getAttribute("spriteCollection").asString();
    if (!skeleton->mSpriteCollection.empty())
        SpriteManager::getInstancePtr()->loadCollection(skeleton->mSpriteCollection);
    skeleton->_build(root, nullptr);
    if (std::string animations = root.getAttribute("animations").asString(); !animations.empty())
        skeleton->mAnimations.loadAnimations(animations);
    return skeleton;
}

// `bone` is null at the top level, where only bones are accepted. Sprites are leaves: elements
// inside them aren't read.
void Skeleton::_build(const XMLNodeIterator& element, Node* bone) {
    for (auto child = element.getChildIterator(); child; ++child) {
        PropertyList values = child.getAttributes();
        std::string kind = child.getNodeName(), name = values.getString("name");
        Node* made = nullptr;
        if (kind == "Bone") {
            made = addBone(name, bone);
            // If a bone is refused, everything below it is left out too.
            if (made)
                _build(child, made);
        } else if (kind == "Sprite" && bone) {
            made = addSprite(name, *bone, values.getString("relativePath"), values.getInt("localLayer"));
        } else if (kind == "Sprite") {
            refuse("a sprite has no bone", name);
        }
        // The children are already attached at this point, which does no harm: the setters mark
        // them as out of date.
        if (made)
            readTransform(values, *made);
    }
}

Node* Skeleton::addBone(const std::string& name, Node* parent) {
    // One lookup both checks the name and makes an empty entry, which is filled below. With a
    // duplicate name the first bone stays untouched.
    auto [place, isNew] = mBones.try_emplace(name);
    if (!isNew) {
        refuse("two bones have the name", name);
        return nullptr;
    }
    place->second = std::make_unique<Node>(name, kBoneTag);
    (parent ? parent : this)->addChild(place->second.get());
    return place->second.get();
}

Sprite* Skeleton::addSprite(const std::string& name, Node& bone, const std::string& file, int localLayer) {
    auto [place, isNew] = mSprites.try_emplace(name);
    if (!isNew) {
        refuse("two sprites have the name", name);
        return nullptr;
    }
    // localLayer is stored next to the sprite, since the sprite itself only knows the sum: in a
    // skeleton on layer 10, a local layer of 2 gives 12. setLayer() needs the 2 to move the sprite
    // to a new base.
    place->second = {SpriteManager::getInstancePtr()->createSprite(file), localLayer};
    Sprite* sprite = place->second.sprite.get();
    sprite->setName(name);
    sprite->setLayer(getLayer() + localLayer);
    bone.addChild(sprite);
    return sprite;
}

Node* Skeleton::getBone(const std::string& name) {
    auto found = mBones.find(name);
    return found == mBones.end() ? nullptr : found->second.get();
}

Sprite* Skeleton::getSprite(const std::string& name) {
    auto found = mSprites.find(name);
    return found == mSprites.end() ? nullptr : found->second.sprite.get();
}

// Bones and sprites have separate names, so both may have the same one; the bone is then returned.
Node* Skeleton::getNode(const std::string& name) {
    Node* bone = getBone(name);
    return bone ? bone : getSprite(name);
}

void Skeleton::update(float dt) {
    for (auto& [name, part] : mSprites)
        part.sprite->update(dt);
    mAnimations.update(dt);
}

void Skeleton::draw(SpriteBatch& batch) const {
    // The skeleton's visibility is tested once for all its sprites.
    if (isVisible())
        for (const auto& [name, part] : mSprites)
            part.sprite->draw(batch);
}

void Skeleton::setLayer(int layer) {
    // The base class must store the layer, because addSprite() reads it for sprites added later.
    Node::setLayer(layer);
    for (auto& [name, part] : mSprites)
        part.sprite->setLayer(layer + part.localLayer);
}

void Skeleton::setColor(Color color) {
    for (auto& [name, part] : mSprites)
        part.sprite->setColor(color);
}

void Skeleton::setFlipped(bool flipped) {
    Vector2 scale = getLocalScale2D();
    // The test for a positive scale keeps a repeated call from turning the skeleton back: 2
    // becomes -2 and stays so.
    if (flipped && scale.y > 0)
        setLocalScale(Vector2(scale.x, -scale.y));
    mAnimations.flipped = flipped;
}

// Only the animations within the sprites stop; mAnimations goes on moving the skeleton in
// update().
void Skeleton::pauseSpriteAnimations() {
    for (auto& [name, part] : mSprites)
        if (SpriteAnimation* animation = part.sprite->getCurrentAnimation())
            animation->stop();
}

// Nothing records which animations were running before the pause, so this plays the current
// animation of every sprite that has one.
void Skeleton::resumeSpriteAnimations() {
    for (auto& [name, part] : mSprites)
        if (SpriteAnimation* animation = part.sprite->getCurrentAnimation())
            animation->play();
}

}
