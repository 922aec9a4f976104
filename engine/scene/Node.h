#pragma once

#include "engine/core/Lifetime.h"
#include "engine/core/Matrix3.h"
#include "engine/core/Vector2.h"
#include "engine/core/Vector3.h"

#include <string>

namespace Tessaro {

class Widget;

// Everything that has a place in the scene: widgets, sprites, emitters, bones, level objects. Angles are in
// radians, and counterclockwise where y points up. The game is two-dimensional: z and the angles about x and
// y are nearly always 0.
//
// The tree doesn't own its nodes. A destroyed node leaves its parent, and its children then have no parent.
// World values are only computed when they are needed.
class Node {
public:
    explicit Node(std::string name = "defaultNode", int tag = -1);
    virtual ~Node();
    Node(const Node& other);              // a copy has no parent and no children
    Node& operator=(const Node& other);   // keeps its own parent and children

    // This node as a widget, or null if it isn't one. Faster than a dynamic_cast, for code that searches
    // whole trees in every frame.
    virtual Widget* asWidget() { return nullptr; }

    const std::string& getName() const { return mName; }
    void setName(const std::string& name) { mName = name; }
    int getTag() const { return mTag; }   // any number that its creator gives it; -1 by default
    void setTag(int tag) { mTag = tag; }
    int getLayer() const { return mLayer; }
    virtual void setLayer(int layer) { mLayer = layer; }
    bool isVisible() const { return mVisible; }
    virtual void setVisible(bool visible) { mVisible = visible; }

    // The child leaves its previous parent and becomes the first child of this node.
    void addChild(Node* child);
    Node* removeChild(Node* child);   // null if it isn't a child of this node
    void removeFromParent();
    Node* getParent() const { return mParent; }
    Node* getFirstChild() const { return mFirstChild; }
    Node* getNextSibling() const { return mNextSibling; }

    // Searches this node and all below it, parents before their children. Null if there is none.
    Node* findNodeByName(const std::string& name);
    // Calls visit(Node&) for this node and all below it, parents before their children.
    template <class Visit> void visitTree(Visit&& visit) {
        visit(*this);
        for (Node* child = mFirstChild; child;) {
            Node* next = child->mNextSibling;   // visit() may remove the child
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

    // To hear of changes, override the Vector3 versions; the others call them.
    virtual void setLocalPosition(const Vector3& position);
    virtual void setLocalScale(const Vector3& scale);
    virtual void setLocalAngle(const Vector3& angles);
    void setLocalPosition(Vector2 position) { setLocalPosition(Vector3(position, mPosition.z)); }
    void setLocalScale(Vector2 scale) { setLocalScale(Vector3(scale, mScale.z)); }
    void setLocalAngle(float angle) { setLocalAngle(Vector3(mAngles.x, mAngles.y, angle)); }
    void setLocalSkew(float skew);
    // The point about which this node turns, scales and skews its children, in its own coordinates. The node
    // itself doesn't move.
    void setLocalPivot(const Vector3& pivot);

    Vector3 getWorldPosition() const;
    Vector2 getWorldPosition2D() const { return getWorldPosition().xy(); }
    Vector3 getWorldScale() const;   // the product of all local scales
    Vector2 getWorldScale2D() const { return getWorldScale().xy(); }
    Vector3 getWorldAngles() const;   // the sum of all local angles
    float getWorldAngle() const { return getWorldAngles().z; }
    const Matrix3& getLocalTransform() const;   // scale, then skew, then rotation
    const Matrix3& getWorldTransform() const;

    // The world position of a child at `position`.
    Vector3 childToWorld(const Vector3& position) const;
    // These three ignore the pivot.
    Vector2 localToWorld(Vector2 point) const;
    Vector2 localVectorToWorld(Vector2 direction) const;
    Vector2 worldToLocal(Vector2 point) const;   // no component of the world scale may be 0

protected:
    Lifetime mLifetime;

private:
    // Which computed values are out of date. If a node's world values are, so are those of all nodes below
    // it, so marking can stop at a node that is already marked.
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
