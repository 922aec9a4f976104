/*
 * Imitates a web page for tests of the panel. A load first asks the listener whether the address
 * is allowed and then waits for the next update(), which hands out the waiting cookie answers
 * before it reports the page as arrived and finished. The test reads what happened from a Log that
 * it owns, and plays the page's part by calling the page through the pointer kept there.
 */
#pragma once

#include "host/PanelWebView.h"

#include <functional>
#include <string>
#include <vector>

// A page without an engine. It records what it is told, and does what the test wants. Like the real one, it
// gives all answers in update().
class FakeWebView : public Host::PanelWebView {
public:
    struct Log {   // outlives the page
        FakeWebView* page = nullptr;
        std::vector<std::string> loads;   // "address header: value"
        std::vector<std::string> scripts;
        std::vector<Cookie> cookies;
        std::string typed;
        int taps = 0, width = 0;
    };
    static Host::PanelWebViewMaker maker(Log& log) {
        return [&log](Listener& listener, int, int) { return std::make_unique<FakeWebView>(listener, log); };
    }

    FakeWebView(Listener& listener, Log& log) : mListener(listener), mLog(log) { log.page = this; }
    // A newer page may have registered itself in the log before this one goes, and its pointer
    // must stay.
    ~FakeWebView() override { mLog.page = mLog.page == this ? nullptr : mLog.page; }

    // These functions do what a page would do.
    bool goesTo(const std::string& address, bool isTappedLink = false) {
        return mListener.allows(address, isTappedLink);
    }
    void arrives(const std::string& address) { mListener.arrived(address); }   // even if it wasn't allowed
    void fails(int code) {
        // Emptied before the listener is told, because the listener may start another load from
        // within failed().
        const std::string address = std::exchange(mLoading, "");
        mListener.failed(address, code, "it was to");
    }
    bool mayFinish = true;   // false: loading never ends

    void load(const std::string& address,
              const std::vector<std::pair<std::string, std::string>>& headers) override {
        mLog.loads.push_back(address);
        for (const auto& [name, value] : headers)
            mLog.loads.back() += " " + name + ": " + value;
        // A refused address is in the log all the same, but it never arrives.
        mLoading = mListener.allows(address, false) ? address : "";
    }
    void stop() override { mLoading.clear(); }
    void run(const std::string& script) override { mLog.scripts.push_back(script); }
    void cookies(const std::string& address, std::function<void(std::vector<Cookie>)> answer) override {
        mAnswers.push_back([this, address, answer] {
            std::vector<Cookie> own = mLog.cookies;
            std::erase_if(own, [&](const Cookie& cookie) {
                return address.find("//" + cookie.domain) == std::string::npos;
            });
            answer(own);
        });
    }
    void setCookie(const Cookie& cookie, std::function<void()> done) override {
        // Cookies replace each other by name alone, and one with an expiry of 1 is removed without
        // being stored again.
        std::erase_if(mLog.cookies, [&](const Cookie& other) { return other.name == cookie.name; });
        if (cookie.expires != 1)
            mLog.cookies.push_back(cookie);
        mAnswers.push_back(done);
    }
    void resize(int width, int) override { mLog.width = width; }
    void show(bool) override {}
    void touch(Touch what, int, int) override { mLog.taps += what == Touch::Up; }
    void wheel(int, int, double, double) override {}
    void type(const std::string& text) override { mLog.typed += text; }
    void key(std::uint32_t, bool) override {}
    void update(double) override {
        // The list is taken out first: an answer may ask for more cookies, which would change the
        // list during the loop. Such new answers wait for the next update().
        for (const auto& answer : std::exchange(mAnswers, {}))
            answer();
        if (mLoading.empty() || !mayFinish)
            return;
        const std::string address = std::exchange(mLoading, "");
        mListener.arrived(address);
        mListener.finished(address);
    }
    const Picture* picture() override { return nullptr; }

private:
    Listener& mListener;
    Log& mLog;
    std::string mLoading;
    std::vector<std::function<void()>> mAnswers;
};
