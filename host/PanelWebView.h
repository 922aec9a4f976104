#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Host {

// A web page inside the game's picture. Call all functions on the main thread; update() calls all callbacks.
class PanelWebView {
public:
    struct Listener {
        virtual ~Listener() = default;
        // Called before every navigation, also within frames. A page that wants a new window is never shown.
        virtual bool allows(const std::string& address, bool isTappedLink) = 0;
        virtual void arrived(const std::string& address) = 0;   // this page is shown now, and its scripts run
        virtual void finished(const std::string& address) = 0;   // also for an error page, such as 404
        virtual void failed(const std::string& address, int code, const std::string& why) = 0;
    };
    static constexpr int kCancelled = -999;   // code of a load that was stopped or replaced

    struct Cookie {
        std::string name, value, domain, path = "/";
        bool isSecure = false;
        std::int64_t expires = 0;   // seconds since 1970; 0: until the game ends
    };
    struct Picture {   // BGRA with premultiplied alpha, rows from the top
        int width = 0, height = 0, stride = 0;
        const std::uint8_t* pixels = nullptr;
    };
    enum class Touch { Down, Move, Up };
    enum Key : std::uint32_t { Backspace = 0xff08, Enter = 0xff0d, Left = 0xff51, Right = 0xff53 };

    virtual ~PanelWebView() = default;
    virtual void load(const std::string& address,
                      const std::vector<std::pair<std::string, std::string>>& headers = {}) = 0;
    virtual void stop() = 0;
    virtual void run(const std::string& script) = 0;
    virtual void cookies(const std::string& address, std::function<void(std::vector<Cookie>)> answer) = 0;
    virtual void setCookie(const Cookie& cookie,
                           std::function<void()> done) = 0;   // an expired cookie only deletes the old one
    virtual void resize(int width, int height) = 0;
    virtual void show(bool isVisible) = 0;   // a hidden page doesn't draw
    virtual void touch(Touch what, int x, int y) = 0;
    virtual void wheel(int x, int y, double dx, double dy) = 0;
    virtual void type(const std::string& text) = 0;
    virtual void key(std::uint32_t key, bool hasShift) = 0;
    virtual void update(double milliseconds) = 0;   // call it once a frame; it works no longer than this
    virtual const Picture* picture() = 0;           // null if the page hasn't changed; valid until update()
};

using PanelWebViewMaker =
    std::function<std::unique_ptr<PanelWebView>(PanelWebView::Listener&, int width, int height)>;

// The web engine is a separate library beside the program, which is loaded with the first page. If it is
// missing, this logs a line and returns null.
std::unique_ptr<PanelWebView> openPanelWebView(PanelWebView::Listener& listener, int width, int height);

}
