#pragma once

#include "engine/ui/PopupControl.h"
#include "game/ui/PopupFrame.h"
#include "game/ui/WidgetScreen.h"

#include <vector>

namespace Fluvo {

using Tessaro::AABB;

// The base class of popups: a frame, drawn as a towel, behind the widgets of a layout. The frame grows out of
// a point when the popup opens, and shrinks into it when the popup closes.
//
//     void enter() override {
//         loadLayout("/Fluvo/Data/SN_Notice.xml");   // the towel gets the size of widget kTowel
//         openTowel();
//     }
//     void buttonPressed(int id) override { closeTowel(); }
//
// Instead of openTowel() and closeTowel(), a popup can call the functions for single steps:
// addContentWidget(), startShow(), startOpen(), startClose().
class ResizablePopupScreen : public WidgetScreen, private Tessaro::PopupControl {
public:
    static constexpr int kTowel = 1;   // a group in the popup's layout
    static constexpr float kOpenSeconds = 0.25f;

    explicit ResizablePopupScreen(int screenId, Vector2 margin = {});

    // "PresentationOrigin": the point from which it opens and into which it closes; by default the middle of
    // the screen.
    void loadPropertyList(const PropertyList& properties) override;
    void update(bool isTop, float dt) override;
    void back() override { dismiss(); }
    void touchDown(int fingerId, Vector2 position) override;
    void touchUp(int fingerId, Vector2 position) override;
    PopupControl* getPopupControl() override { return this; }

    bool isOpen() const { return mState == kOpen || mState == kRefitting; }
    bool isAnimating() const { return mState == kOpening || mState == kRefitting || mState == kClosing; }

protected:
    // Called when the player leaves without an answer: with the back key, the frame's close button, or a tap
    // beside the towel.
    virtual void dismiss() { closeTowel(); }
    virtual void tappedBeside() { dismiss(); }

    // Opens the towel, with all other widgets of the layout on it. closeTowel() closes the towel, then the
    // screen.
    void openTowel(bool withCloseButton = false, int towelId = kTowel);
    void refitTowel();           // after the size of its group has changed; does nothing before it is open
    virtual void closeTowel();   // only the first call has an effect

    void setMargin(Vector2 margin) { mMargin = margin; }
    void addContentWidget(Widget* widget, bool scaleOnOpen, bool scaleOnClose, bool fitFrameInside);
    void addContentWidget(int id, bool scaleOnOpen, bool scaleOnClose, bool fitFrameInside);
    void clearContentWidgets();
    void centerContent();
    const AABB& getContentRect() const { return mContent; }
    void setFrameVisible(bool visible) { mFrame.setVisible(visible, false); }

    void startShow(bool withCloseButton);   // places the frame around its content; without any, it is a point
    // Opens the frame, or fits an open one to its content.
    void startOpen(bool withCloseButton, float seconds);
    void startClose(float seconds);

    virtual void onAnimationStep(float) {}   // 0 to 1, while the frame changes its size
    // If `closed` is set, the base class closes the screen.
    virtual void onAnimationFinished([[maybe_unused]] bool opened, bool closed);

    // Touching these two widgets makes no sound. `coverId` always gets the size of the whole towel.
    void setSilentWidgetIds(int silentId, int coverId);
    void playWidgetSound(Widget& widget, Tessaro::WidgetFingerEvent event) override;
    void onWidgetUpdated(int id, Tessaro::WidgetUpdateRecord& record, Widget& widget) override;
    void onWidgetFingerEvent(Widget& widget, Tessaro::WidgetFingerEvent event) override;

    // Gives a widget a size and place between those of two others: at t = 0 those of `fromId`, at 1 those of
    // `toId`.
    void lerpWidgetBetween(int targetId, int fromId, int toId, bool position, bool scale, float t);

private:
    enum State { kConstructed, kPlaced, kOpening, kOpen, kRefitting, kClosing, kClosed };

    struct Content {
        Tessaro::LivePtr<Widget> widget;
        bool scaleOnOpen;
        bool scaleOnClose;
        Vector2 position = {};   // where the layout places the widget, saved while it moves
        Vector2 scale = {};
        bool moving = false;
    };

    void showFrame(Widget& background, const std::vector<Tessaro::LivePtr<Widget>>& content, Vector2 margin,
                   bool withCloseButton, float seconds) override;
    void hideFrame(const std::vector<Tessaro::LivePtr<Widget>>& content, float seconds) override;
    bool isOpening() const override { return mState == kOpening; }
    bool isClosing() const override { return mState == kClosing; }

    void _growFrom(Vector2 point);
    void _start(State state, const AABB& to, float seconds);
    void _updateAnimation(float dt);
    void _layOut(float t);
    AABB _frameAround(AABB content) const;
    bool _movesNow(const Content& content) const;
    void _moveContent(const AABB& reference, float opacity);
    void _restoreContent();
    void _coverTowel();
    bool _isBeside(Vector2 position) const;

    PopupFrame mFrame{mWidgets};
    State mState = kConstructed;
    AABB mFrom;
    AABB mTo;
    AABB mCurrent;
    AABB mContent;
    AABB mCollapse;
    Vector2 mMargin;
    bool mCloseButton = false;
    bool mFitFrameInside = false;
    bool mAnimating = false;
    float mProgress = 0;
    float mDuration = 0;
    bool mTapsBeside = false;         // a finger went down beside the towel, and no widget took it
    bool mIsHiddenByScript = false;   // the script may show it again, or close the screen
    int mSilentId = -1;
    int mCoverId = -1;
    std::vector<Content> mContentWidgets;
};

}
