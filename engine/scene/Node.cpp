/*
 * Keeps a tree of nodes through parent, child and sibling pointers, and derives world positions
 * and matrices from local values. Setters and changes of the tree compute nothing: they set bits
 * in mStale on the node and below it, and the getters later recompute what is marked, asking the
 * parents first. So code that writes a local value or a link must also mark the node. The matrices
 * hold only turn, scale and skew; positions are passed down separately, through childToWorld().
 */
#include "engine/scene/Node.h"

#include "engine/core/Assert.h"
#include "engine/core/Logger.h"
#include "engine/core/Trigonometry.h"

namespace Tessaro {

Node::Node(std::string name, int tag) : mName(std::move(name)), mTag(tag) {}

Node::~Node() {
    removeFromParent();
    while (mFirstChild)
        removeChild(mFirstChild);
}

Node::Node(const Node& other) { *this = other; }

// The cached world values aren't copied; the two marks at the end have them recomputed under this
// node's own parent. mLifetime stays its own too.
Node& Node::operator=(const Node& other) {
    mName = other.mName;
    mTag = other.mTag;
    mLayer = other.mLayer;
    mVisible = other.mVisible;
    mPosition = other.mPosition;
    mScale = other.mScale;
    mAngles = other.mAngles;
    mPivot = other.mPivot;
    mSkew = other.mSkew;
    _markMoved();
    _markTurned();
    return *this;
}

void Node::addChild(Node* child) {
    TESSARO_ASSERT(child && child != this);
    // This must come before the links are set, as the child's sibling pointers still belong to the
    // old list. A child that is already here simply moves to the front.
    child->removeFromParent();
    child->mParent = this;
    child->mNextSibling = mFirstChild;
    if (mFirstChild)
        mFirstChild->mPreviousSibling = child;
    mFirstChild = child;
    child->_markMoved();
    child->_markTurned();
}

Node* Node::removeChild(Node* child) {
    if (!child || child->mParent != this)
        return nullptr;
    (child->mPreviousSibling ? child->mPreviousSibling->mNextSibling : mFirstChild) = child->mNextSibling;
    if (child->mNextSibling)
        child->mNextSibling->mPreviousSibling = child->mPreviousSibling;
    child->mParent = child->mNextSibling = child->mPreviousSibling = nullptr;
    child->_markMoved();
    child->_markTurned();
    return child;
}

void Node::removeFromParent() {
    if (mParent)
        mParent->removeChild(this);
}

Node* Node::findNodeByName(const std::string& name) {
    if (mName == name)
        return this;
    for (Node* child = mFirstChild; child; child = child->mNextSibling)
        if (Node* found = child->findNodeByName(name))
            return found;
    return nullptr;
}

void Node::printTree() const {
    std::string children;
    for (Node* child = mFirstChild; child; child = child->mNextSibling)
        children += "Node: [" + child->mName + "], ";
    Logger::printf("Tessaro", Logger::Info, "Node: [%s] Children: %s\n", mName.c_str(), children.c_str());
    for (Node* child = mFirstChild; child; child = child->mNextSibling)
        child->printTree();
}

void Node::setLocalPosition(const Vector3& position) {
    mPosition = position;
    _markMoved();
}

void Node::setLocalScale(const Vector3& scale) {
    mScale = scale;
    _markTurned();
}

void Node::setLocalAngle(const Vector3& angles) {
    mAngles = angles;
    _markTurned();
}

void Node::setLocalSkew(float skew) {
    mSkew = skew;
    _markTurned();
}

void Node::setLocalPivot(const Vector3& pivot) {
    mPivot = pivot;
    // Only the children's positions depend on the pivot, so this node's position and all matrices
    // stay valid.
    for (Node* child = mFirstChild; child; child = child->mNextSibling)
        child->_markMoved();
}

void Node::_markMoved() const {
    if (mStale & kPosition)
        return;
    mStale |= kPosition;
    _markChildren(kPosition);
}

void Node::_markTurned() const {
    // Set before the early return: getLocalTransform() may have cleared this bit while
    // kWorldMatrix was still set, and the new angles, scale or skew would then be missed.
    mStale |= kLocalMatrix;
    if (mStale & kWorldMatrix)
        return;
    mStale |= kWorldMatrix;
    _markChildren(kPosition | kWorldMatrix);
}

// Goes on below a child only if it lacked one of the bits. A child that has them all has already
// passed them on.
void Node::_markChildren(int what) const {
    for (Node* child = mFirstChild; child; child = child->mNextSibling)
        if ((child->mStale & what) != what) {
            child->mStale |= what;
            child->_markChildren(what);
        }
}

const Matrix3& Node::getLocalTransform() const {
    if (mStale & kLocalMatrix) {
        mStale &= ~kLocalMatrix;
        mLocalMatrix = Matrix3::fromEulerAngles(mAngles.x, mAngles.y, mAngles.z);
        if (mSkew != 0) {
            Matrix3 skew;
            skew.m[3] = sine(mSkew);
            skew.m[4] = cosine(mSkew);
            mLocalMatrix = mLocalMatrix * skew;
        }
        // Same as multiplying by the scale from the right, so a point is scaled before it is
        // skewed and turned.
        for (int row = 0; row < 3; ++row) {
            mLocalMatrix.m[row] *= mScale.x;
            mLocalMatrix.m[3 + row] *= mScale.y;
            mLocalMatrix.m[6 + row] *= mScale.z;
        }
    }
    return mLocalMatrix;
}

const Matrix3& Node::getWorldTransform() const {
    if (mStale & kWorldMatrix) {
        const Matrix3& local = getLocalTransform();
        mWorldMatrix = mParent ? mParent->getWorldTransform() * local : local;
        mStale &= ~kWorldMatrix;
    }
    return mWorldMatrix;
}

Vector3 Node::getWorldPosition() const {
    if (mStale & kPosition) {
        mWorldPosition = mParent ? mParent->childToWorld(mPosition) : mPosition;
        mStale &= ~kPosition;
    }
    return mWorldPosition;
}

Vector3 Node::childToWorld(const Vector3& position) const {
    // The pivot is placed with the parent's matrix, without this node's own turn; only the
    // distance from the pivot is turned. For a root at (0, 0) with the pivot (10, 0), turned by 90
    // degrees, a child at (15, 0) comes out at (10, 5).
    Vector3 pivot = mParent ? mParent->getWorldTransform().transform(mPivot) : mPivot;
    return getWorldPosition() + pivot + getWorldTransform().transform(position - mPivot);
}

Vector3 Node::getWorldScale() const { return mParent ? mParent->getWorldScale() * mScale : mScale; }

Vector3 Node::getWorldAngles() const { return mParent ? mParent->getWorldAngles() + mAngles : mAngles; }

Vector2 Node::localToWorld(Vector2 point) const {
    return (getWorldPosition() + getWorldTransform().transform(Vector3(point))).xy();
}

Vector2 Node::localVectorToWorld(Vector2 direction) const {
    return getWorldTransform().transform(Vector3(direction)).xy();
}

Vector2 Node::worldToLocal(Vector2 point) const {
    Matrix3 inverse = getWorldTransform();
    inverse.invert();
    return inverse.transform(Vector3(point) - getWorldPosition()).xy();
}

}
