/*
 * Runs the action that belongs to each message name sent by the publisher's page. hear() finds the
 * name in a table, parses the value, and calls the handler with the panel, the parsed JSON and the
 * raw text. Logins, logouts and session checks are posted to the storage queue, and a page reload
 * that follows from a logout comes back through the main queue. The queued tasks hold references
 * to the panel or its user, so both have to outlive them.
 */
#include "publisher/panel/PellPageMessages.h"

#include "host/Links.h"
#include "publisher/base/PellLog.h"
#include "publisher/panel/PellWebViewManager.h"

#include <map>

void PellPageMessages::hear(PellWebViewManager& panel, const std::string& name, const std::string& value) {
    using Hear = void (*)(PellWebViewManager & panel, const PellValue& json, const std::string& text);
    // Built once, at the first call. The handlers are plain function pointers, so a lambda here
    // can't capture anything and gets its state through its arguments.
    static const std::map<std::string, Hear> kMessages = {
        {"ios-log", [](PellWebViewManager&, const PellValue&,
                       const std::string& text) { PellLog::debug("__js__>> %@", text); }},
        {"capabilities", [](PellWebViewManager&, const PellValue&,
                            const std::string& text) { PellLog::debug("Panel capabilities: %@", text); }},
        {"close", [](PellWebViewManager& panel, const PellValue&,
                     const std::string&) { panel.closePelloriaWindow(); }},
        {"reload",
         [](PellWebViewManager& panel, const PellValue&, const std::string&) { panel.mPage->reload(false); }},
        {"error", [](PellWebViewManager& panel, const PellValue&,
                     const std::string&) { panel.mPage->setLoaded(false); }},
        {"initialized",
         [](PellWebViewManager& panel, const PellValue&, const std::string&) {
             // The configuration is sent directly, while the analytic fields and the notice of an
             // expired session go through the queues first.
             panel._sendConfig();
             // From here on _tick() stops its reload attempts, and statisticsHaveChanged() sends
             // its message.
             panel.mPage->setLoaded(true);
             panel._sendAnalyticFields();
             panel._notifyInvalidSession();
         }},
        {"login",
         [](PellWebViewManager& panel, const PellValue& json, const std::string&) {
             // The JSON is copied into the task, because the parsed value is a temporary of hear()
             // and is gone once that returns.
             panel.mBase.storage.post([&user = panel.mAccount->user, json] { user.loginActiveUser(json); });
         }},
        {"logout", [](PellWebViewManager& panel, const PellValue&, const std::string&) { _logout(panel); }},
        {"load-info", [](PellWebViewManager& panel, const PellValue&,
                         const std::string& text) { _loadInfo(panel, text); }},
        {"link", [](PellWebViewManager&, const PellValue& json,
                    const std::string&) { Host::Links::open(json["url"].getText()); }},
        {"menu-state",
         [](PellWebViewManager& panel, const PellValue& json, const std::string&) {
             // Kept in the panel too, because the page may report its menu while hidden.
             // openPelloriaWindow() then copies it to the new controller.
             panel.mHasMenu = json["visible"].getBool();
             if (panel.mController)
                 panel.mController->hasMenu = panel.mHasMenu;
         }},
        {"fbconnect",
         [](PellWebViewManager& panel, const PellValue&, const std::string&) {
             // An empty token is sent as a null value, next to the result.
             panel.mFacebook.getToken([&panel](const std::string& token, const std::string& result) {
                 panel._send("fbconnect",
                             PellFields{{"token", token.empty() ? PellValue() : PellValue(token)},
                                        {"result", result}});
             });
         }},
        {"native-text-field",
         [](PellWebViewManager& panel, const PellValue& json, const std::string&) {
             // The field belongs to the controller, which exists while the panel is open or
             // sliding out.
             if (!panel.mController)
                 return;
             // Submitted first, so that the page gets the text as it was before this message's own
             // "value" replaces it.
             if (!json["submit"].isNull())
                 panel._submitText();
             panel.mController->field.handleUpdateMessage(json);
         }},
        {"notification-info",
         [](PellWebViewManager& panel, const PellValue& json, const std::string&) {
             if (const PellValue& data = json["data"]; data.isMap())
                 panel.mAccount->user.updateNotificationCount(int(data["count"].getInteger()),
                                                              data["type"].getText(),
                                                              data["params"]["category"].getText());
         }},
        {"panel-close-analytics-event",
         [](PellWebViewManager& panel, const PellValue& json, const std::string&) {
             panel.mAnalytics.updatePanelClosesEvent(json["data"]);
         }},
        {"request-character-token",
         [](PellWebViewManager& panel, const PellValue& json, const std::string&) {
             panel.mBase.storage.post(
                 [&user = panel.mAccount->user, token = json["invalid_token"].getText()] {
                     user.invalidateCharacterToken(token);
                 });
         }},
        {"panel-version",
         [](PellWebViewManager& panel, const PellValue& json, const std::string&) {
             // _tick() compares the two, and reloads the hidden page early if they differ.
             panel.mFingerprint = json["current"].getText();
             panel.mLatestFingerprint = json["latest"].getText();
         }},
        {"api-event",
         [](PellWebViewManager& panel, const PellValue& json, const std::string&) {
             // Unless the panel is already sliding out, this broadcasts its closing, so the game
             // hears of that before the page's own event.
             if (panel.isPelloriaWindowOpen())
                 panel.closePelloriaWindow();
             const PellValue& data = json["data"];
             panel.mBase.apiEvents.broadcast(json["name"].getText(), data.isNull() ? "" : data.print());
         }},
    };
    const auto found = kMessages.find(name);
    if (found == kMessages.end())
        return PellLog::debug("unhandled webviewMessage received %@", name);
    // A value that can't be parsed still reaches its handler, as an empty PellValue, because some
    // handlers use just the raw text.
    found->second(panel, PellValue::parse(value).value_or(PellValue()), value);
}

// The reload waits until the user is logged out, because it copies the cookies from the key store
// to the page again.
void PellPageMessages::_logout(PellWebViewManager& panel) {
    panel.mBase.storage.post([&panel] {
        panel.mAccount->user.logoutActiveUser([&panel] {
            panel.mBase.main.post([&panel] {
                // The page may have been destroyed while this task was waiting.
                if (panel.mPage)
                    panel.mPage->reload(true);
            });
            panel.mAnalytics.playerInfoEvent();
        });
    });
}

// If the page knows no player although one is logged in, their session has ended.
void PellPageMessages::_loadInfo(PellWebViewManager& panel, const std::string& value) {
    // Parsed before posting, so that the task owns its data.
    panel.mBase.storage.post([&panel, json = PellValue::parse(value).value_or(PellValue())] {
        PellActiveUser& user = panel.mAccount->user;
        // If the player here is 7, a page with id 7 updates the user, id 9 leads to a login after
        // the cookies are copied, and id 0 invalidates the session.
        const std::int64_t id = json["data"]["id"].getInteger();
        if (id == user.getId())
            return user.updateUser(json["data"], json["token"].getText());
        if (id != 0)   // the page may just have logged in, so its cookies are copied first
            return panel.mAccount->cookies.copyCookiesToKeyStore([&user, json, id] {
                // Compared again, since a "login" message may have changed the user while the
                // cookies were being copied.
                if (id == user.getId())
                    user.updateUser(json["data"], json["token"].getText());
                else
                    user.loginActiveUser(json);
            });
        // Read before the invalidation, because _notifyInvalidSession() needs an expired id above
        // 0, so the value must have changed by then.
        const bool isNews = user.getExpiredId() == 0;   // false: the page was told before
        user.invalidateActiveUser([&panel, isNews] {
            if (isNews)
                panel._notifyInvalidSession();
        });
    });
}
