/*
 * Gives the panel one way to make a view, reach its cookies and run a script, whichever interface
 * it is compiled against. The header found at compile time picks one of two sets of functions with
 * the same signatures. In the newer set a network session holds the data folder and the cookies,
 * and in the older one the web context does. A change to one set needs its match in the other.
 */
#pragma once

// The engine's interface has version 1.1 on Debian 12, and version 2.0 on Debian 13. These functions are the
// same for both.

#include <wpe/webkit.h>

#include <cstdlib>

#if __has_include(<wpe/WebKitNetworkSession.h>)   // version 2.0

inline WebKitWebView* makeView(WebKitWebViewBackend* backend, WebKitUserContentManager* content,
                               const char* folder, bool hasSandbox) {
    // The variable holds for the whole process and is never unset here, so it also affects views
    // made later. It must be set before the engine starts its processes.
    if (!hasSandbox)
        setenv("WEBKIT_DISABLE_SANDBOX_THIS_IS_DANGEROUS", "1", 1);
    WebKitNetworkSession* session = webkit_network_session_new(folder, folder);
    WebKitWebContext* context = webkit_web_context_new();
    void* view = g_object_new(WEBKIT_TYPE_WEB_VIEW, "backend", backend, "user-content-manager", content,
                              "web-context", context, "network-session", session, nullptr);
    // The view has its own references to both objects, so only the view is left for the caller to
    // release.
    g_object_unref(context);
    g_object_unref(session);
    return WEBKIT_WEB_VIEW(view);
}

inline WebKitCookieManager* cookiesOf(WebKitWebView* view) {
    return webkit_network_session_get_cookie_manager(webkit_web_view_get_network_session(view));
}

// The length -1 means that the script ends at its zero byte. `done` gets `data` back once the
// script has run or failed.
inline void runScript(WebKitWebView* view, const char* script, GAsyncReadyCallback done, void* data) {
    webkit_web_view_evaluate_javascript(view, script, -1, nullptr, nullptr, nullptr, done, data);
}

#else

inline WebKitWebView* makeView(WebKitWebViewBackend* backend, WebKitUserContentManager* content,
                               const char* folder, bool hasSandbox) {
    WebKitWebsiteDataManager* data = webkit_website_data_manager_new("base-data-directory", folder,
                                                                     "base-cache-directory", folder, nullptr);
    WebKitWebContext* context = webkit_web_context_new_with_website_data_manager(data);
    // The sandbox is off by default in this interface, and must be chosen before the context
    // starts a process.
    webkit_web_context_set_sandbox_enabled(context, hasSandbox);
    void* view = g_object_new(WEBKIT_TYPE_WEB_VIEW, "backend", backend, "user-content-manager", content,
                              "web-context", context, nullptr);
    g_object_unref(context);
    g_object_unref(data);
    return WEBKIT_WEB_VIEW(view);
}

inline WebKitCookieManager* cookiesOf(WebKitWebView* view) {
    return webkit_web_context_get_cookie_manager(webkit_web_view_get_context(view));
}

inline void runScript(WebKitWebView* view, const char* script, GAsyncReadyCallback done, void* data) {
    webkit_web_view_run_javascript(view, script, nullptr, done, data);
}

#endif
