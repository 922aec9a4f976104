#pragma once

#include "game/data/levels/LevelChoice.h"
#include "game/editors/CanvasScreen.h"
#include "game/editors/EditedLevel.h"
#include "game/editors/PathOwner.h"
#include "game/editors/ToolPanel.h"
#include "game/editors/UnsavedWork.h"

#include <map>
#include <string>

namespace Fluvo {

// The level editor. It shows a level as the game builds it, and its tools work on the chosen things. Test
// plays open above it, so that unsaved changes aren't lost.
class Screen_Editor final : public CanvasScreen, public PathOwner {
public:
    Screen_Editor();

    void loadPropertyList(const PropertyList& properties) override;
    void enter() override;
    // Rebuilds the level, since a test play has used the same actor of the friend.
    void uncovered() override { _changed(); }
    void update(bool isTop, float dt) override;
    void draw(int pass) override;
    void back() override;
    void dropWork(std::function<void()> then) override;
    void accelerometer(float x, float y, float z) override;

    std::optional<Vector2> reveal(const std::string& thing) override;

    // Called by screens above this one.
    static Screen_Editor* find();   // null: no level is being edited
    void addThing(const std::string& definition);
    std::optional<Frame> findFrame(const std::string& thing) const override;
    void setPath(const std::string& thing, std::vector<Vector2> path, Vector2 position) override;
    const LevelDocument& document() const { return mDocument; }

private:
    struct Grip {   // where a thing was when the fingers went down
        Vector2 position;
        float angle;   // degrees
    };
    void _open(const std::string& things);
    void _leave();
    void _reload();
    std::string _written() const;
    bool _write(const std::string& path);
    void _save();
    void _testPlay();
    LevelChoice _choice(const std::string& things) const;
    void _nextChallenge();
    void _openPointEditor();
    void _fillPath();
    void _changed();   // rebuilds the level, and updates the buttons
    void _choiceChanged();
    void _grip();
    void _place(Vector2 centre, float turn);
    void _followGround(float dt);

    bool _isSeen() const;
    void drawWorld() override;
    void _drawChoice(int index);
    void _drawConnections(int index);

    void fingerDown(Vector2 place) override;
    bool fingerMoved(Vector2 now, Vector2 before) override;
    bool fingersMoved(const Pair& fingers) override;
    void tapped(Vector2 place) override;
    void fingersLifted() override;
    void buttonPressed(int id) override;

    LevelDocument mDocument;
    UnsavedWork mWork;
    EditedLevel mView;
    ToolPanel mPanel{mWidgets};

    std::string mSoil;        // path of a picture
    std::string mChallenge;   // the challenge for test plays; empty: the level itself
    PropertyList mFolders;    // the folder to which the level browser returns

    std::map<int, Grip> mGrips;
    Vector2 mGripCentre;
    Vector2 mGripOffset;   // from the finger to mGripCentre
    float mTurn = 0;       // radians that two fingers have turned
    bool mSnaps = false;
    bool mIsStale = false;   // a thing was moved, so the level must be rebuilt
    float mSecondsToGround = 0;
    std::string mGround;   // content of the soil's picture, to notice changes
};

}
