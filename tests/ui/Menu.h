/*
 * Lets a test touch widgets without a real screen and read afterwards what they did. Touches go to
 * the widget manager and are followed by one frame each; the manager calls back into the same
 * object, which stores reports and finger events. The take functions return what has gathered and
 * empty it, so each check sees only what is new.
 */
#pragma once

#include "engine/ui/WidgetManager.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

// A screen for tests. It records what its widgets report, and simulates a finger frame by frame.
class Menu : public Tessaro::WidgetListener {
public:
    static constexpr float kFrame = 1 / 60.f;

    struct Report : Tessaro::WidgetUpdateRecord {
        int id;
    };

    void onWidgetUpdated(int id, Tessaro::WidgetUpdateRecord& record, Tessaro::Widget&) override {
        // The report is stored before the callback runs, so the callback can already find it in
        // the list.
        reports.push_back({record, id});
        if (onReport)
            onReport(id);
    }
    void onWidgetFingerEvent(Tessaro::Widget& widget, Tessaro::WidgetFingerEvent event) override {
        // The event is used as the index, so the names must stay in the order of
        // WidgetFingerEvent.
        static constexpr const char* kNames[] = {"down",    "entered", "left", "dropped",
                                                 "dropped", "up",      "lost"};
        fingers += std::to_string(widget.getWidgetNameAsInt()) + ":" + kNames[event] + " ";
    }

    template <class Kind>
    Kind* add(int id, Tessaro::Vector2 centre, Tessaro::Vector2 size, int priority = 0) {
        return widgets.addWidget(std::make_unique<Kind>(id, centre, size), priority);
    }

    void step(float seconds = kFrame) {
        // Rounds to the nearest number of frames: 0.1 s gives 6, even if the division falls just
        // below it.
        for (int frames = int(seconds / kFrame + 0.5f); frames > 0; --frames)
            widgets.update(kFrame);
    }
    void down(Tessaro::Vector2 at) {
        widgets.touchDown(0, mFinger = at);
        step();
    }
    void move(Tessaro::Vector2 to) {
        widgets.touchMoved(0, to, mFinger);
        mFinger = to;
        step();
    }
    void up() {
        widgets.touchUp(0, mFinger);
        step();
    }
    void tap(Tessaro::Vector2 at) {
        down(at);
        up();
    }

    std::vector<Report> takeReports() { return std::exchange(reports, {}); }
    std::string takeFingers() { return std::exchange(fingers, {}); }

    std::vector<Report> reports;
    std::string fingers;   // "2:down 2:up "
    std::function<void(int id)> onReport;
    Tessaro::WidgetManager widgets{this, {720, 1280}};

private:
    Tessaro::Vector2 mFinger;
};
