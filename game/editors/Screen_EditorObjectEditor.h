#pragma once

#include "engine/files/XmlElement.h"
#include "game/editors/CanvasScreen.h"
#include "game/editors/PathOwner.h"
#include "game/editors/PointList.h"
#include "game/editors/UnsavedWork.h"
#include "game/objects/Polygon.h"

#include <memory>
#include <string>
#include <vector>

namespace Fluvo {

class InteractiveObject;

// Edits points: either the shapes of a definition, which it saves in the player's files, or the path of a
// thing, which it returns to the editor below when it closes.
class Screen_EditorObjectEditor final : public CanvasScreen {
public:
    explicit Screen_EditorObjectEditor(int screenId);
    ~Screen_EditorObjectEditor() override;

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    void back() override;
    void dropWork(std::function<void()> then) override;

    bool isOnPath() const { return mIsOnPath; }
    static Tessaro::XmlElement write(Tessaro::XmlElement definition, const std::vector<Polygon>& shapes);

private:
    enum class Gesture { None, Drag, Turn };

    void _openDefinition(const std::string& path);
    void _openPath(const PropertyList& properties);
    PathOwner* _findOwner() const;
    void _handPathBack();
    void _keepShape();   // stores the edited shape among the others
    void _showShape(int index);
    Tessaro::XmlElement _written();   // the definition with the shapes as they are now
    void _save();
    void _updateButtons();
    void _drawCurve();

    void drawWorld() override;
    bool fingerMoved(Vector2 now, Vector2 before) override;
    bool fingersMoved(const Pair& fingers) override;
    void tapped(Vector2 place) override;
    void fingersLifted() override { mGesture = Gesture::None; }
    void buttonPressed(int id) override;

    PointList mPoints;
    bool mIsOnPath = false;

    // Only used for definitions.
    std::string mPath;
    Tessaro::XmlElement mDefinition;
    std::unique_ptr<InteractiveObject> mObject;
    std::vector<Polygon> mShapes;
    int mShape = -1;
    UnsavedWork mWork;

    // Only used for paths.
    std::string mThing;
    Polygon mGhost;   // outline of the thing, drawn at each point
    bool mKeepsMiddle = false;

    Gesture mGesture = Gesture::None;
    Vector2 mWay;
    float mTurn = 0;
    float mScale = 1;
    bool mScales = false;   // two fingers scale instead of turning
};

}
