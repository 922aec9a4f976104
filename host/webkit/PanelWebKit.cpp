// The engine of the web panel. It is a separate library, which the game loads with the first page. It draws
// into memory and needs no display. Everything runs on the thread of the first call. Only the
// destructor waits for the engine.

#include "host/PanelWebView.h"
#include "host/webkit/EngineVersion.h"

#include <wayland-server.h>
#include <wpe/fdo.h>
#include <wpe/unstable/fdo-shm.h>

#include <cstdlib>

namespace {

using Host::PanelWebView;

// Input goes straight to `mBackend`, while frames, events and answers come back as callbacks from
// GLib's main loop, which update() runs. Calls that expect an answer hand the engine an Asked, and
// `mQuestions` counts those still open.
class WebKitPanel final : public PanelWebView {
public:
    // The listener is kept as a pointer, so it must outlive the panel.
    WebKitPanel(Listener& listener, int width, int height, const std::string& folder) : mListener(&listener) {
        // The client is static because the engine keeps its address. Only the slot for shared
        // memory is filled, which fits the wpe_fdo_initialize_shm() in makePanelWebView().
        static const wpe_view_backend_exportable_fdo_client kClient = {
            nullptr, nullptr,
            [](void* self, wpe_fdo_shm_exported_buffer* buffer) {
                static_cast<WebKitPanel*>(self)->_take(buffer);
            },
            nullptr, nullptr};
        mExportable = wpe_view_backend_exportable_fdo_create(&kClient, this, std::uint32_t(width),
                                                             std::uint32_t(height));
        mBackend = wpe_view_backend_exportable_fdo_get_view_backend(mExportable);

        // From here on the engine owns `mExportable` and destroys it through this callback,
        // together with the view's backend. That is why the destructor doesn't destroy it.
        WebKitWebViewBackend* backend = webkit_web_view_backend_new(
            mBackend,
            [](void* exportable) {
                wpe_view_backend_exportable_fdo_destroy(
                    static_cast<wpe_view_backend_exportable_fdo*>(exportable));
            },
            mExportable);
        // Fingers need no scroll bars, and the engine would draw them for seconds after each load.
        WebKitUserStyleSheet* sheet = webkit_user_style_sheet_new(
            "::-webkit-scrollbar { display: none }", WEBKIT_USER_CONTENT_INJECT_ALL_FRAMES,
            WEBKIT_USER_STYLE_LEVEL_USER, nullptr, nullptr);
        WebKitUserContentManager* content = webkit_user_content_manager_new();
        webkit_user_content_manager_add_style_sheet(content, sheet);
        webkit_user_style_sheet_unref(sheet);
        // Pages have a data folder of their own, and see nothing of the player's browser.
        mView = makeView(backend, content, folder.c_str(), isSandboxPossible());
        g_object_unref(content);
        // The cookie manager is borrowed from the view's objects, so it is never released here and
        // is of no use after `mView` has gone.
        mCookies = cookiesOf(mView);
        // Without this, cookies would be kept only in memory and be lost when the game ends.
        webkit_cookie_manager_set_persistent_storage(mCookies, (folder + "/cookies.db").c_str(),
                                                     WEBKIT_COOKIE_PERSISTENT_STORAGE_SQLITE);
        g_signal_connect(mView, "decide-policy", G_CALLBACK(decide), this);
        g_signal_connect(mView, "load-changed", G_CALLBACK(changed), this);
        g_signal_connect(mView, "load-failed", G_CALLBACK(loadFailed), this);
        g_signal_connect(mView, "web-process-terminated", G_CALLBACK(terminated), this);
    }

    ~WebKitPanel() override {
        // The handlers go first, because ending the web process raises "web-process-terminated",
        // which would otherwise be reported to the listener as a failure.
        g_signal_handlers_disconnect_by_data(mView, this);
        webkit_web_view_terminate_web_process(mView);   // this answers all scripts that still run
        // All calls must be answered before the engine is destroyed. A later answer would find it half
        // destroyed, and hang the game.
        constexpr gint64 kPatience = 2'000'000, kNap = 1000;   // microseconds
        const gint64 end = g_get_monotonic_time() + kPatience;
        // The loop doesn't block in the main context, so that the deadline of two seconds is
        // checked even if nothing happens. `isOver` is still false here, so answers that arrive
        // during the wait reach their callers.
        while (mQuestions->open > 0 && g_get_monotonic_time() < end)
            if (!g_main_context_iteration(nullptr, false))
                g_usleep(kNap);
        // An answer that comes later only deletes its Asked. The counter is still there for it,
        // because each Asked shares it.
        mQuestions->isOver = true;
        if (mQuestions->open > 0)
            return;   // the engine still hasn't answered, so it stays until the game ends
        g_object_unref(mView);
    }

    void load(const std::string& address,
              const std::vector<std::pair<std::string, std::string>>& headers) override {
        WebKitURIRequest* request = webkit_uri_request_new(address.c_str());
        // Replacing means that a header replaces one of the same name, so the last of two equal
        // names counts.
        if (SoupMessageHeaders* list = webkit_uri_request_get_http_headers(request))   // null for a file URL
            for (const auto& [name, value] : headers)
                soup_message_headers_replace(list, name.c_str(), value.c_str());
        webkit_web_view_load_request(mView, request);
        g_object_unref(request);
    }

    void stop() override { webkit_web_view_stop_loading(mView); }

    // The script's result and errors are dropped. It is still counted as a question, so that the
    // destructor waits for it.
    void run(const std::string& script) override {
        runScript(mView, script.c_str(), finish, new Asked<>(mQuestions, [] {}));
    }

    // The answer comes later, from the main loop. A failed request gives an empty list, just like
    // an address without cookies.
    void cookies(const std::string& address, std::function<void(std::vector<Cookie>)> answer) override {
        using Call = Asked<std::vector<Cookie>>;
        const auto finish = [](GObject* manager, GAsyncResult* result, void* call) {
            // Takes back the object that was passed as a plain pointer below. It is deleted at the
            // end of the callback, which also lowers the count of open questions.
            const std::unique_ptr<Call> asked(static_cast<Call*>(call));
            GList* list =
                webkit_cookie_manager_get_cookies_finish(WEBKIT_COOKIE_MANAGER(manager), result, nullptr);
            std::vector<Cookie> found;
            for (GList* item = list; item; item = item->next) {
                auto* cookie = static_cast<SoupCookie*>(item->data);
                // A cookie without an end lasts for the session and gets 0 here. setCookie() reads
                // 0 the same way, so a cookie can be read and set again unchanged in this respect.
                GDateTime* end = soup_cookie_get_expires(cookie);
                found.push_back({soup_cookie_get_name(cookie), soup_cookie_get_value(cookie),
                                 soup_cookie_get_domain(cookie), soup_cookie_get_path(cookie),
                                 bool(soup_cookie_get_secure(cookie)), end ? g_date_time_to_unix(end) : 0});
            }
            g_list_free_full(list, [](void* cookie) { soup_cookie_free(static_cast<SoupCookie*>(cookie)); });
            asked->answer(std::move(found));
        };
        webkit_cookie_manager_get_cookies(mCookies, address.c_str(), nullptr, finish,
                                          new Call(mQuestions, std::move(answer)));
    }

    // `done` means only that the engine has answered, because finish() doesn't look at the result.
    void setCookie(const Cookie& from, std::function<void()> done) override {
        // The age -1 makes a session cookie, which it stays if `expires` is 0.
        SoupCookie* cookie = soup_cookie_new(from.name.c_str(), from.value.c_str(), from.domain.c_str(),
                                             from.path.c_str(), -1);
        soup_cookie_set_secure(cookie, from.isSecure);
        if (from.expires) {
            GDateTime* end = g_date_time_new_from_unix_utc(from.expires);
            soup_cookie_set_expires(cookie, end);
            g_date_time_unref(end);
        }
        // Adding an expired cookie deletes the old one. The engine's own function deletes a cookie only if
        // the value is the same.
        webkit_cookie_manager_add_cookie(mCookies, cookie, nullptr, finish,
                                         new Asked<>(mQuestions, std::move(done)));
        soup_cookie_free(cookie);
    }

    // `mPicture` keeps its old size until the engine delivers a frame of the new one.
    void resize(int width, int height) override {
        wpe_view_backend_dispatch_set_size(mBackend, std::uint32_t(width), std::uint32_t(height));
    }

    // The three flags change together, so a hidden panel also loses the focus.
    void show(bool isVisible) override {
        const auto state = wpe_view_activity_state_visible | wpe_view_activity_state_focused |
                           wpe_view_activity_state_in_window;
        (isVisible ? wpe_view_backend_add_activity_state : wpe_view_backend_remove_activity_state)(mBackend,
                                                                                                   state);
    }

    // The engine turns a tap into a click, and a drag into scrolling.
    void touch(Touch what, int x, int y) override {
        // Whatever is neither Down nor Up counts as a motion.
        const auto type = what == Touch::Down ? wpe_input_touch_event_type_down
                          : what == Touch::Up ? wpe_input_touch_event_type_up
                                              : wpe_input_touch_event_type_motion;
        // There is just one finger, with the id 0. The event points to this local variable, so it
        // must not be kept after the call.
        const wpe_input_touch_event_raw point{type, now(), 0, x, y};
        wpe_input_touch_event event{&point, 1, type, 0, now(), 0};
        wpe_view_backend_dispatch_touch_event(mBackend, &event);
    }

    void wheel(int x, int y, double dx, double dy) override {
        wpe_input_axis_2d_event event{};
        // The 2D mask tells the receiver that `base` is the start of a larger
        // wpe_input_axis_2d_event. Without it the two distances below wouldn't be read.
        event.base.type = wpe_input_axis_event_type(wpe_input_axis_event_type_mask_2d |
                                                    wpe_input_axis_event_type_motion_smooth);
        event.base.time = now();
        event.base.x = x;
        event.base.y = y;
        event.x_axis = dx;
        event.y_axis = dy;
        wpe_view_backend_dispatch_axis_event(mBackend, &event.base);
    }

    void type(const std::string& text) override {
        // Goes by whole characters, not bytes, so the text must be valid UTF-8. Capitals need no
        // shift, because they have key codes of their own.
        for (const char* at = text.c_str(); *at; at = g_utf8_next_char(at))
            key(wpe_unicode_to_key_code(g_utf8_get_char(at)), false);
    }

    void key(std::uint32_t key, bool hasShift) override {
        const std::uint32_t modifiers = hasShift ? wpe_input_keyboard_modifier_shift : 0;
        // Each call is a complete stroke, first down and then up, so no key can stay pressed.
        for (const bool isPressed : {true, false}) {
            wpe_input_keyboard_event event{now(), key, 0, isPressed, modifiers};
            wpe_view_backend_dispatch_keyboard_event(mBackend, &event);
        }
    }

    // Handles events until none is waiting or the time is up. With 4 milliseconds the end is 4000
    // microseconds away. At least one event is tried even with 0, and a single slow callback can
    // overrun the limit, because the time is checked only between events.
    void update(double milliseconds) override {
        const gint64 end = g_get_monotonic_time() + gint64(milliseconds * 1000);
        while (g_main_context_iteration(nullptr, false) && g_get_monotonic_time() < end) {
        }
    }

    // Returns a frame only once, and null until the next one. If several came since the last call,
    // only the newest is left. The picture belongs to the panel, and the next _take() overwrites
    // it, so it should be used before the next update().
    const Picture* picture() override { return std::exchange(mIsFresh, false) ? &mPicture : nullptr; }

private:
    struct Questions {   // calls that the engine hasn't answered yet
        int open = 0;
        bool isOver = false;   // the panel is gone: don't pass on answers
    };
    // One open call, counted from its constructor to its destructor. It is created with `new`,
    // travels through the engine as a `void*`, and is owned again by the callback that receives
    // it.
    template <class... Values> struct Asked {
        Asked(std::shared_ptr<Questions> all, std::function<void(Values...)> call)
            : mAll(std::move(all)), mCall(std::move(call)) {
            ++mAll->open;
        }
        ~Asked() { --mAll->open; }
        void answer(Values... values) {
            if (!mAll->isOver)
                mCall(std::move(values)...);
        }

    private:
        std::shared_ptr<Questions> mAll;
        std::function<void(Values...)> mCall;
    };
    // Serves the calls whose answer carries no values. It must only be given an `Asked<>`, because
    // the cast can't check the type; cookies() has a callback of its own for that reason.
    static void finish(GObject*, GAsyncResult*, void* call) {
        std::unique_ptr<Asked<>>(static_cast<Asked<>*>(call))->answer();
    }

    // Where the kernel forbids sandboxes, a view that uses one would hang the game.
    static bool isSandboxPossible() {
        // Tries a tiny sandbox with the tool that the engine uses for its own. If `bwrap` is
        // missing, the spawn fails and the answer is no. The call waits until the command has
        // ended.
        const char* words[] = {"bwrap", "--unshare-all", "--ro-bind", "/", "/", "true", nullptr};
        const auto flags =
            GSpawnFlags(G_SPAWN_SEARCH_PATH | G_SPAWN_STDOUT_TO_DEV_NULL | G_SPAWN_STDERR_TO_DEV_NULL);
        int status = 1;
        return g_spawn_sync(nullptr, const_cast<char**>(words), nullptr, flags, nullptr, nullptr, nullptr,
                            nullptr, &status, nullptr) &&
               status == 0;
    }

    // Milliseconds in 32 bits, which start again from 0 after about 49.7 days, so only differences
    // between times mean anything.
    static std::uint32_t now() { return std::uint32_t(g_get_monotonic_time() / 1000); }

    // Copies the buffer and gives it back to the engine at once, so that the page can draw its next frame.
    void _take(wpe_fdo_shm_exported_buffer* buffer) {
        wl_shm_buffer* shared = wpe_fdo_shm_exported_buffer_get_shm_buffer(buffer);
        // The size comes from the buffer, because a frame drawn before a resize() can still arrive
        // after it. The stride is the length of a row in bytes and can include padding.
        mPicture = {wl_shm_buffer_get_width(shared), wl_shm_buffer_get_height(shared),
                    wl_shm_buffer_get_stride(shared), nullptr};
        // Reading must stay between the begin and end calls. They protect the game from a crash if
        // the other process shrinks the shared memory meanwhile.
        wl_shm_buffer_begin_access(shared);
        const auto* pixels = static_cast<const std::uint8_t*>(wl_shm_buffer_get_data(shared));
        // Copies whole rows with their padding, so 100 rows with a stride of 1600 take 160,000
        // bytes. The vector may move its memory, which is why `pixels` is set only afterwards.
        mPixels.assign(pixels, pixels + std::size_t(mPicture.height) * std::size_t(mPicture.stride));
        wl_shm_buffer_end_access(shared);
        mPicture.pixels = mPixels.data();
        mIsFresh = true;
        // The engine may draw into the buffer again after this, so the copy has to be complete.
        wpe_view_backend_exportable_fdo_dispatch_release_shm_exported_buffer(mExportable, buffer);
        wpe_view_backend_exportable_fdo_dispatch_frame_complete(mExportable);
    }

    static gboolean decide(WebKitWebView*, WebKitPolicyDecision* decision, WebKitPolicyDecisionType type,
                           WebKitPanel* self) {
        // Such a decision isn't a navigation, so the cast below wouldn't fit. False leaves it to
        // the engine's default.
        if (type == WEBKIT_POLICY_DECISION_TYPE_RESPONSE)
            return false;
        auto* action = webkit_navigation_policy_decision_get_navigation_action(
            WEBKIT_NAVIGATION_POLICY_DECISION(decision));
        const std::string address = webkit_uri_request_get_uri(webkit_navigation_action_get_request(action));
        const bool isNewWindow = type == WEBKIT_POLICY_DECISION_TYPE_NEW_WINDOW_ACTION;
        // A request for a new window counts as a link whatever caused it, but it is a tap only if
        // the engine saw a gesture of the player.
        const bool isLink = isNewWindow || webkit_navigation_action_get_navigation_type(action) ==
                                               WEBKIT_NAVIGATION_TYPE_LINK_CLICKED;
        const bool isTapped = isLink && webkit_navigation_action_is_user_gesture(action);
        // The listener is asked first, so it hears of new windows too, although the panel never
        // opens one.
        if (self->mListener->allows(address, isTapped) && !isNewWindow)
            webkit_policy_decision_use(decision);
        else
            webkit_policy_decision_ignore(decision);
        return true;
    }

    // The listener hears of a page when it is committed and when it is finished. A new load clears
    // the mark of an earlier failure.
    static void changed(WebKitWebView* view, WebKitLoadEvent event, WebKitPanel* self) {
        const char* address = webkit_web_view_get_uri(view);
        if (event == WEBKIT_LOAD_STARTED)
            self->mHasFailed = false;
        else if (event == WEBKIT_LOAD_COMMITTED)
            self->mListener->arrived(address ? address : "");
        else if (event == WEBKIT_LOAD_FINISHED && !self->mHasFailed)   // this event also follows a failure
            self->mListener->finished(address ? address : "");
    }

    static gboolean loadFailed(WebKitWebView*, WebKitLoadEvent, const char* address, GError* error,
                               WebKitPanel* self) {
        // Must be set here, so that the finish event that follows isn't reported as a success.
        self->mHasFailed = true;
        // A load that decide() has refused ends with this error. It is reported as cancelled, like
        // a load that was stopped, and other errors keep the engine's code.
        const bool isInterrupted = g_error_matches(
            error, WEBKIT_POLICY_ERROR, WEBKIT_POLICY_ERROR_FRAME_LOAD_INTERRUPTED_BY_POLICY_CHANGE);
        const bool isCancelled = g_error_matches(error, WEBKIT_NETWORK_ERROR, WEBKIT_NETWORK_ERROR_CANCELLED);
        self->mListener->failed(address, isInterrupted || isCancelled ? kCancelled : error->code,
                                error->message);
        return true;   // the engine shows no error page
    }

    static void terminated(WebKitWebView* view, WebKitWebProcessTerminationReason reason, WebKitPanel* self) {
        constexpr int kTerminated = 1000;
        const char* address = webkit_web_view_get_uri(view);
        // The reason is added to the base, so a crash, which is 0, gives 1000, and too much
        // memory, which is 1, gives 1001.
        self->mListener->failed(address ? address : "", kTerminated + int(reason),
                                "the page's process has ended");
    }

    Listener* mListener;
    // Owned by the view's backend, not by the panel, and `mBackend` is a part of it.
    wpe_view_backend_exportable_fdo* mExportable = nullptr;
    wpe_view_backend* mBackend = nullptr;
    WebKitCookieManager* mCookies = nullptr;
    WebKitWebView* mView = nullptr;
    Picture mPicture;
    std::vector<std::uint8_t> mPixels;
    const std::shared_ptr<Questions> mQuestions = std::make_shared<Questions>();
    bool mIsFresh = false, mHasFailed = false;
};

}

// The caller owns the panel. The result is null if the engine's backend can't be set up.
extern "C" [[gnu::visibility("default")]] PanelWebView*
makePanelWebView(PanelWebView::Listener* listener, int width, int height, const char* folder) {
    if (!std::getenv("DBUS_SESSION_BUS_ADDRESS"))
        setenv("WEBKIT_A11Y_BUS_ADDRESS", "", 0);   // avoids a warning
    // Runs once in each process, and the library must be chosen before shared memory is set up. A
    // failure is remembered too, so later calls return null without another try.
    static const bool kIsReady = wpe_loader_init("libWPEBackend-fdo-1.0.so.1") && wpe_fdo_initialize_shm();
    return kIsReady ? new WebKitPanel(*listener, width, height, folder) : nullptr;
}
