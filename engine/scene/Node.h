#pragma once

#include "engine/core/Lifetime.h"
#include "engine/core/Matrix3.h"
#include "engine/core/Vector2.h"
#include "engine/core/Vector3.h"

#include <string>

namespace Tessaro {

class Widget;

// What has a place in the scene: widgets, sprites, emitters, bones, level objects. Angles are radians and
// turn against the clock where y points up. The game lives in the plane: z and the angles about x and y are 0
// for nearly everything.
//
// The tree links and doesn't own. Whoever made a node owns it; a node that dies leaves its parent, and its
// children stay behind without one. World values are computed when they are asked for after a change.
class Node {
public:
    explicit Node(std::string name = "defaultNode", int tag = -1);
    virtual ~Node();
    Node(const Node& other);              // a copy has no parent and no children yet
    Node& operator=(const Node& other);   // links stay as they are

    virtual Widget* asWidget() { return nullptr; }   // whole trees are asked in every frame

    const std::string& getName() const { return mName; }
    void setName(const std::string& name) { mName = name; }
    int getTag() const { return mTag; }   // whatever the maker says it is; -1 when he says nothing
    void setTag(int tag) { mTag = tag; }
    int getLayer() const { return mLayer; }
    virtual void setLayer(int layer) { mLayer = layer; }
    bool isVisible() const { return mVisible; }
    virtual void setVisible(bool visible) { mVisible = visible; }

    // The newest child comes first. A child of somebody else moves over.
    void addChild(Node* child);
    Node* removeChild(Node* child);   // null, and nothing happens, when it is no child of this node
    void removeFromParent();
    Node* getParent() const { return mParent; }
    Node* getFirstChild() const { return mFirstChild; }
    Node* getNextSibling() const { return mNextSibling; }

    // The node of that name among this one and all below it, a parent before its children; null when none.
    Node* findNodeByName(const std::string& name);
    // Calls visit(Node&) for this node and all below it, a parent before its children.
    template <class Visit> void visitTree(Visit&& visit) {
        visit(*this);
        for (Node* child = mFirstChild; child;) {
            Node* next = child->mNextSibling;   // the visitor may unlink the child
            child->visitTree(visit);
            child = next;
        }
    }
    void printTree() const;

    const Lifetime& getLifetime() const { return mLifetime; }   // for LivePtr, and for callbacks bound to it

    const Vector3& getLocalPosition() const { return mPosition; }
    Vector2 getLocalPosition2D() const { return mPosition.xy(); }
    const Vector3& getLocalScale() const { return mScale; }
    Vector2 getLocalScale2D() const { return mScale.xy(); }
    const Vector3& getLocalAngles() const { return mAngles; }
    float getLocalAngle() const { return mAngles.z; }
    const Vector3& getLocalPivot() const { return mPivot; }
    float getLocalSkew() const { return mSkew; }

    // Who must know of a change overrides the form with the vector of three; all others go through it.
    virtual void setLocalPosition(const Vector3& position);
    virtual void setLocalScale(const Vector3& scale);
    virtual void setLocalAngle(const Vector3& angles);
    void setLocalPosition(Vector2 position) { setLocalPosition(Vector3(position, mPosition.z)); }
    void setLocalScale(Vector2 scale) { setLocalScale(Vector3(scale, mScale.z)); }
    void setLocalAngle(float angle) { setLocalAngle(Vector3(mAngles.x, mAngles.y, angle)); }
    void setLocalSkew(float skew);
    // The point of this node's space about which it turns, scales and skews its children. It never moves the
    // node itself.
    void setLocalPivot(const Vector3& pivot);

    Vector3 getWorldPosition() const;
    Vector2 getWorldPosition2D() const { return getWorldPosition().xy(); }
    Vector3 getWorldScale() const;   // the product of the local ones, by component
    Vector2 getWorldScale2D() const { return getWorldScale().xy(); }
    Vector3 getWorldAngles() const;   // the sum of the local ones
    float getWorldAngle() const { return getWorldAngles().z; }
    const Matrix3& getLocalTransform() const;   // scale, then skew, then rotation
    const Matrix3& getWorldTransform() const;

    // Where a child at `position` would be.
    Vector3 childToWorld(const Vector3& position) const;
    // These three know no pivot.
    Vector2 localToWorld(Vector2 point) const;
    Vector2 localVectorToWorld(Vector2 direction) const;
    Vector2 worldToLocal(Vector2 point) const;   // no component of the world scale may be 0

protected:
    Lifetime mLifetime;

private:
    // Whoever is stale has only stale children, so marking stops at the first that is stale already.
    enum Stale : unsigned char { kPosition = 1, kWorldMatrix = 2, kLocalMatrix = 4 };
    void _markMoved() const;
    void _markTurned() const;
    void _markChildren(int what) const;

    std::string mName;
    int mTag = -1;
    int mLayer = 0;
    bool mVisible = true;
    mutable unsigned char mStale = 0;

    Node* mParent = nullptr;
    Node* mFirstChild = nullptr;
    Node* mNextSibling = nullptr;
    Node* mPreviousSibling = nullptr;

    Vector3 mPosition;
    Vector3 mScale = {1, 1, 1};
    Vector3 mAngles;
    Vector3 mPivot;
    float mSkew = 0;
    mutable Vector3 mWorldPosition;
    mutable Matrix3 mLocalMatrix;
    mutable Matrix3 mWorldMatrix;
};

}
