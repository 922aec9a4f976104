/*
 * Decides whether a player must be asked to accept the policy, and stores the answer under keys
 * that end in the player's id. A check either asks at once or leaves a note in the stored
 * defaults, which a later trigger takes up. Both ways lead to the same question on the main
 * thread, and only the press of its button writes a version and a date.
 */
#include "publisher/account/PellConsent.h"

#include "publisher/base/PellDates.h"
#include "publisher/base/PellLog.h"

namespace {

constexpr const char* kOwed = "show_alert";
constexpr const char* kVersion = "accepted_policy_version";
constexpr const char* kDate = "accepted_at";
constexpr const char* kTitle = "IMPORTANT INFORMATION";

}

std::int64_t PellConsent::getAcceptedVersion(std::int64_t user) const {
    return mBase.consentDefaults.get(_key(kVersion, user)).getInteger();
}

PellValue PellConsent::getAcceptedAt(std::int64_t user) const {
    return mBase.consentDefaults.get(_key(kDate, user));
}

void PellConsent::check(const User& user) {
    const PellUserDefaults& remote = mBase.remoteConfig;
    if (!mBase.settings["test.gdpr_alert"].getBool()) {
        // Drops the note of an earlier check, so that a question which is no longer due isn't
        // asked by a later trigger().
        mBase.consentDefaults.set(_key(kOwed, user.id), false);
        const bool isMeant =
            remote.get(user.id == 0 ? "gdpr_target_guests" : "gdpr_target_registered").getBool();
        const std::int64_t current = remote.get("gdpr_policy_version").getInteger();
        PellLog::debug("GDPR Check: checking local GDPR: accepted_version=%@, current_policy_version=%@",
                       user.acceptedVersion, current);
        // With a current version of 3, a targeted player with id 7 who accepted 2 goes on to the
        // question, unless the site has their consent. One who accepted 3 is done.
        if (!isMeant || (user.id != 0 && user.hasAccepted) || user.acceptedVersion >= current)
            return;
    }
    if (mBase.settings["defer_gdpr_check"].getBool())
        mBase.consentDefaults.set(_key(kOwed, user.id), true);
    else
        _ask(user);
}

void PellConsent::trigger(const User& user) {
    if (!mBase.consentDefaults.get(_key(kOwed, user.id)).getBool())
        return;
    // Cleared before the question appears, so one note leads to one question even if trigger() is
    // called again.
    mBase.consentDefaults.set(_key(kOwed, user.id), false);
    _ask(user);
}

void PellConsent::_ask(const User& user) {
    if (user.hasAccepted)
        return PellLog::debug("GDPR show alert: user already accepted");
    const std::string site = PellSettings::addressOf(mBase.settings["website_domain"].getText());
    const PellAlert forParents = {
        kTitle, "Your parent or guardian must accept our privacy policy to continue.", "VIEW POLICY", {}};
    const PellAlert forAdults = {
        kTitle,
        "By choosing \"ACCEPT\", I acknowledge that I have read and agree to the User Agreement, "
        "Privacy Policy and Cookie Policy.",
        "ACCEPT",
        {{"User Agreement", site + "/user-agreement"},
         {"Privacy Policy", site + "/privacy"},
         {"Cookie Policy.", site + "/cookie-policy"}}};
    mBase.main.run([this, user, alert = user.needsParents ? forParents : forAdults] {
        if (!mPresenter)
            return PellLog::warning(
                "The game hasn't set an alert presenter, so the player can't be asked for consent");
        mPresenter(alert, [this, user, life = std::weak_ptr(mLife)] {
            if (life.expired())
                return;
            // For these players the press only leads to the panel, and no version or date is
            // recorded.
            if (user.needsParents)
                return openPanel();
            // Reads the version at the time of the press, which may be newer than the one that
            // check() compared.
            mBase.consentDefaults.set(_key(kVersion, user.id),
                                      mBase.remoteConfig.get("gdpr_policy_version").getInteger());
            mBase.consentDefaults.set(_key(kDate, user.id), PellUtils::now());
        });
    });
}
