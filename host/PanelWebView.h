#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace Host {

// A web page in the game's picture. All is called on the main thread, and all answers come from update().
class PanelWebView {
public:
    struct Listener {
        virtual ~Listener() = default;
        // Asked before every navigation, also of frames. A page in a new window is never shown.
        virtual bool allows(const std::string& address, bool isTappedLink) = 0;
        virtual void arrived(const std::string& address) = 0;    // from now on this page is shown, and speaks
        virtual void finished(const std::string& address) = 0;   // also with a page that says 404
        virtual void failed(const std::string& address, int code, const std::string& why) = 0;
    };
    static constexpr int kCancelled = -999;   // code of a load that was stopped or replaced

    struct Cookie {
        std::string name, value, domain, path = "/";
        bool isSecure = false;
        std::int64_t expires = 0;   // seconds since 1970; 0 when it ends with the game
    };
    struct Picture {   // premultiplied, blue first, rows from the top
        int width = 0, height = 0, stride = 0;
        const std::uint8_t* pixels = nullptr;
    };
    enum class Touch { Down, Move, Up };
    enum Key : std::uint32_t { Backspace = 0xff08, Enter = 0xff0d, Left = 0xff51, Right = 0xff53 };

    virtual ~PanelWebView() = default;
    virtual void load(const std::string& address,
                      const std::vector<std::pair<std::string, std::string>>& headers = {}) = 0;
    virtual void stop() = 0;
    virtual void evaluate(const std::string& script,
                          std::function<void(const std::string* json)> answer) = 0;   // null: it threw
    virtual void cookies(const std::string& address, std::function<void(std::vector<Cookie>)> answer) = 0;
    virtual void setCookie(const Cookie& cookie,
                           std::function<void()> done) = 0;   // an expired one is removed
    virtual void resize(int width, int height) = 0;
    virtual void show(bool isVisible) = 0;   // a hidden page sleeps
    virtual void touch(Touch what, int x, int y) = 0;
    virtual void wheel(int x, int y, double dx, double dy) = 0;
    virtual void type(const std::string& text) = 0;
    virtual void key(std::uint32_t key) = 0;
    virtual void update(double milliseconds) = 0;   // once a frame, for no longer than this
    virtual const Picture* picture() = 0;   // null unless there is a newer one; good until the next update()
};

using PanelWebViewMaker =
    std::function<std::unique_ptr<PanelWebView>(PanelWebView::Listener&, int width, int height)>;

// The engine is a module beside the program, opened when a page is first wanted. Null, with a line on the
// standard error, where it is missing.
std::unique_ptr<PanelWebView> openPanelWebView(PanelWebView::Listener& listener, int width, int height);

}
