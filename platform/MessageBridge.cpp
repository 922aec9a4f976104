/*
 * Routes the game's messages to the device and to the controller's services by means of tables.
 * handle() looks first in kQuestions, whose rows are answered with one value, then in kEntries,
 * whose functions get the controller and the message's properties, and last in two lists of ids
 * that need no action. Replies go out through answer() as messages of their own in the same
 * category. The bool that a handler returns doesn't tell whether it succeeded, but whether the
 * message is used up: with false, the other receivers get it, too.
 */
#include "platform/MessageBridge.h"

#include "engine/core/Logger.h"
#include "engine/core/Message.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/scene/MoviePlayer.h"
#include "engine/scene/SpriteManager.h"
#include "engine/ui/GameScreen.h"
#include "engine/ui/ScreenManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/Fonts.h"
#include "game/data/Messages.h"
#include "game/data/advertising/VideoReward.h"
#include "game/data/settings/Languages.h"
#include "game/data/settings/PlayerSettings.h"
#include "game/flow/Navigation.h"
#include "game/flow/NotificationSingleton.h"
#include "game/flow/VideoAdsHandler.h"
#include "game/ui/ScreenIds.h"
#include "host/CloudStore.h"
#include "host/Device.h"
#include "host/Folders.h"
#include "host/GameService.h"
#include "host/Links.h"
#include "host/Notices.h"
#include "host/Sharing.h"
#include "platform/DeveloperFiles.h"
#include "platform/Downloads.h"
#include "platform/OdwinGameViewController.h"
#include "platform/Version.h"

#include <algorithm>
#include <iterator>

using namespace Tessaro;

namespace Fluvo {
namespace {

using Controller = OdwinGameViewController;
using Handler = bool (*)(Controller&, const PropertyList&);

// The reply is a broadcast of its own, so whoever asked must listen for its id; nothing comes back
// through the return value of the handler.
void answer(int id, const PropertyList& properties) {
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, id, properties);
}

// Tells the player to wait until the browser opens.
void showBusy() { NotificationSingleton::getInstancePtr()->showBusy(); }

void openLink(Controller& controller, const std::string& name) {
    // A name that isn't configured gives an empty string, which never reaches Links::open() and
    // ends in the warning below. The reference stays valid here because nothing changes the
    // configuration in between.
    const std::string& url = controller.getConfigValue(name);
    if (!url.empty() && Host::Links::open(url))
        showBusy();
    else
        Logger::printf("Odwin", Logger::Warn, "Can't open the address of %s: \"%s\"\n", name.c_str(),
                       url.c_str());
}

// Opens a page that ships with the game, in the player's language if it is translated.
void openShippedPage(const std::string& name) {
    const std::string page = Host::folders().bundle + "/Content/Fluvo/Pages/" + name;
    // If the language code is "de", the page "help" is tried as help-de.html and then as
    // help.html; || stops at the first that opens, and the warning is logged only if both fail.
    if (Host::Links::openFile(page + "-" + TextManager::getCurrentLanguageCode() + ".html") ||
        Host::Links::openFile(page + ".html"))
        showBusy();
    else
        Logger::printf("Odwin", Logger::Warn, "The page %s can't be opened\n", name.c_str());
}

// The player's config.txt may set addresses, as "link0" and so on. Without them, these pages of the game are
// shown.
bool openLinkByNumber(Controller& controller, const PropertyList& message) {
    // Two of the numbers share the page "help". A number that is missing here has no page to fall
    // back on.
    const std::pair<int, const char*> kShipped[] = {{Messages::kSupportPage, "help"},
                                                    {Messages::kTermsPage, "terms"},
                                                    {Messages::kPrivacyPage, "privacy"},
                                                    {Messages::kHelpPage, "help"}};
    const int number = message.getInt("URLName");
    // The age matters for the privacy page alone. If its number were 3, a player below kGrownUpAge
    // would get "link3children" and an older one "link3".
    const bool isForChildren =
        number == Messages::kPrivacyPage && GameSettings::loadAge() < GameSettings::kGrownUpAge;
    const std::string name = "link" + std::to_string(number) + (isForChildren ? "children" : "");
    // The shipped page is chosen by whether this exact name is set. A child for whom only the
    // adults' address is configured therefore sees the shipped privacy page, not the adults'
    // address. A number without a shipped page goes on to openLink(), which logs that it has no
    // address.
    if (controller.getConfigValue(name).empty())
        for (auto [page, file] : kShipped)
            if (page == number) {
                openShippedPage(file);
                return true;
            }
    openLink(controller, name);
    return true;
}

bool openShopPage(Controller&, const PropertyList& message) {
    const char* pages[] = {"URL_MERCH", "URL_CALENDAR_GIFT_IOS"};
    const int number = message.getInt("URLName");
    // The array has just these two entries, so the number must be checked before it is used as an
    // index. With other numbers nothing opens, but the message still counts as used up. The
    // entries are keys of texts, not addresses, so the address can depend on the language.
    if (number == 0 || number == 1)
        Host::Links::open(TextManager::getString(pages[number]));
    return true;
}

bool tellVersion(Controller&, const PropertyList& message) {
    const std::string version = kVersion;
    // Any value other than 1 gives the bare version, without the build number and date.
    const bool verbose = message.getInt("verbose") == 1;
    answer(Messages::kVersion,
           {{"version",
             verbose ? "v" + version + " BUILD " + kBuildNumber + " (" + kBuildDate + ")" : version}});
    return true;
}

bool tellBuild(Controller&, const PropertyList& message) {
    const std::string version = kVersion;
    const bool verbose = message.getInt("verbose") == 1;
    // buildInfo is sent in either case; verbose changes only the text under "version".
    answer(Messages::kBuild,
           {{"buildInfo", kBuildInfo},
            {"version",
             verbose ? "Version: " + version + " - PCL: " + kBuildNumber + "\n" + kBuildDate : version}});
    return true;
}

bool tellReachability(Controller&, const PropertyList&) {
    const Host::Device::Network network = Host::Device::network();
    // The two values differ for a network that isn't Fast: it gives IsConnected 1 and
    // IsConnectedToWifi 0. Without a network both are 0.
    answer(Messages::kConnection, {{"IsConnected", int(network != Host::Device::Network::None)},
                                   {"IsConnectedToWifi", int(network == Host::Device::Network::Fast)}});
    return true;
}

// One message carries the consent to all questions, and "ID" tells which of them was answered. A
// yes to the cloud or the video question is used up here; a yes to quitting or to a question
// unknown here also goes to the other receivers.
bool takeYes(Controller& controller, const PropertyList& message) {
    const int id = message.getInt("ID");
    if (id == Messages::kQuitQuestion)
        controller.quit();
    if (id == Messages::kCloudQuestion) {
        // The setting has an effect beyond this call: kCompareDevices checks it before it fetches
        // the data of other devices.
        GameSettings::setCloudSyncEnabled(true);
        controller.getCloud().initLocalPlayerData();
    }
    if (id == Messages::kVideoQuestion)
        VideoAdsHandler::getInstancePtr()->offerAccepted();
    return id == Messages::kCloudQuestion || id == Messages::kVideoQuestion;
}

bool takeNo(Controller&, const PropertyList& message) {
    // Only the cloud question needs something done after a no. Other refusals, such as that of a
    // video, are left to the other receivers.
    if (message.getInt("ID") != Messages::kCloudQuestion)
        return false;
    GameSettings::setCloudSyncEnabled(false);
    return true;
}

bool share(Controller&, const PropertyList& message) {
    // Where sharing isn't available, the request is skipped without a word to the player.
    // kAskSharing lets a screen find that out beforehand.
    if (Host::Sharing::isAvailable())
        Host::Sharing::share(message.getString("message"));
    return false;
}

// Only the page that asked gets the answer.
bool passToSupportPage(Controller&, const PropertyList& message) {
    // There may be no screen at all, or the player may have left the page before the answer came.
    // The answer is then dropped, but the message is used up all the same.
    GameScreen* top = ScreenManager::peekTop();
    if (top && top->getScreenId() == kScreenCustomerService)
        if (auto* receiver = dynamic_cast<MessageReceiver*>(top)) {
            // The local variable hides the function answer() here. The screen is called directly,
            // since a broadcast with this id could come back to this very entry.
            Message answer{kGameMessages, Messages::kSupportAnswered, message};
            receiver->messageRx(answer);
        }
    return true;
}

bool keepNickname(Controller&, const PropertyList& message) {
    GameSettings::setPlayerValue("NickName", 1, message.getString("NickName"));
    // The name is stored here, but other receivers may want to react to it as well.
    return false;
}

// Serves both as the handler of kMailIsMissing and as the second half of writeToSupport().
bool reportMissingMail(Controller&, const PropertyList&) {
    ScreenSettings::goErrorDialogue("ERROR_EMAIL_SETUP");
    return true;
}

bool writeToSupport(Controller& controller, const PropertyList& message) {
    // The right side of || runs only if the mail couldn't be written. As reportMissingMail()
    // returns true in any case, the message is used up whether or not there is a mail program.
    return Host::Sharing::writeMail(controller.getConfigValue("supportmail"),
                                    "Puddlefind " + std::string(kVersion), message.getString("BodyText")) ||
           reportMissingMail(controller, message);
}

// This message is also sent after a download, which may bring new texts and fonts.
bool reloadTexts(Controller&, const PropertyList&) {
    GameSettings::loadTexts();
    GameSettings::loadFonts();
    NotificationSingleton::getInstancePtr()->clearAll();   // the new font may lack their letters
    return true;
}

// A handler gets the properties but not the id of the message, and a plain function pointer can't
// carry extra data. The id is therefore a template argument, which makes a separate function for
// each of the offer messages.
template <int message> bool handleOffer(Controller& controller, const PropertyList& properties) {
    controller.getAds().handleOffer(message, properties);
    return true;
}

// Questions that are answered with one value. Unless `isUsedUp`, other receivers get the question, too.
struct Question {
    int id;
    // The id under which the reply is broadcast, with the value stored under `key`.
    int answer;
    const char* key;
    // Called each time that the question is asked, so the reply shows the state at that moment. A
    // lambda fits here only if it captures nothing.
    Property (*value)();
    bool isUsedUp = true;
};
// The first row with the id wins, and this table is searched before kEntries, so an entry for the
// same id there would never run. Some rows give a constant, such as 0 for kAskOtherGame, and don't
// consult the device.
const Question kQuestions[] = {
    {Messages::kAskSignedIn, Messages::kSignedIn, "loggedIn",
     [] { return Property(Host::GameService::isSignedIn()); }},
    {Messages::kAskOtherGame, Messages::kOtherGame, "installed",
     [] { return Property(0); }},   // the publisher's other game isn't on desktops
    {Messages::kAskSharing, Messages::kSharing, "isAvailable",
     [] { return Property(int(Host::Sharing::isAvailable())); }, false},
    {Messages::kAskFeature, Messages::kFeature, "available", [] { return Property(1); }},
    {Messages::kAskAchievementsPage, Messages::kAchievementsPage, "hasAchievementsUI",
     [] { return Property(int(Host::GameService::isSignedIn())); }, false},
    {Messages::kAskCloud, Messages::kCloud, "iCloudAvailable",
     [] { return Property(Host::CloudStore::isAvailable()); }},
    {Messages::kAskService, Messages::kService, "isAvailable", [] { return Property(1); }, false},
};

// Messages that need no answer, and that no other receiver may get.
constexpr int kTaken[] = {Messages::kLevelStarted, Messages::kSoundsReady, Messages::kPackGranted,
                          Messages::kNoticesForAdults, Messages::kNoticesForChildren};

// Messages with the functions that handle them. Messages in none of these tables go to the other receivers.
struct Entry {
    int id;
    // Its result becomes that of handle(): true keeps the message from the other receivers.
    Handler handle;
};
// The rows are searched from the top and the first match ends the search, so each id should appear
// once. The lambdas must not capture anything, or they couldn't be stored as a Handler; what they
// need comes through the controller and the properties.
const Entry kEntries[] = {
    {Messages::kListFiles, DeveloperFiles::listFolder},
    {Messages::kFetchLevel, DeveloperFiles::fetchLevel},
    {Messages::kUploadFile,
     [](Controller&, const PropertyList& message) {
         Logger::printf("Odwin", Logger::Info, "upload request, source:%s dest:%s\n",
                        message.getString("src").c_str(), message.getString("dest").c_str());
         return true;
     }},
    {Messages::kMemoryIsShort,
     [](Controller&, const PropertyList&) {
         // This is the game's own request. A warning from the system takes another path,
         // OdwinGameViewController::didReceiveMemoryWarning(), which passes 1 instead of 0 and
         // also frees sounds.
         SpriteManager::getInstancePtr()->releaseUnused();
         TextureManager::getManager()->memoryWarning(0);
         return false;
     }},
    {Messages::kYes, takeYes},
    {Messages::kNo, takeNo},
    {Messages::kAskVersion, tellVersion},
    {Messages::kAskBuild, tellBuild},
    {Messages::kOpenLink, openLinkByNumber},
    {Messages::kAskConnection, tellReachability},
    {Messages::kLevelPlayed,
     [](Controller& controller, const PropertyList&) {
         controller.getAds().requestPostInterstitial();
         return true;
     }},
    {Messages::kShowAds,
     [](Controller& controller, const PropertyList& message) {
         controller.getAds().showAds(message.getInt("ScreenName"));
         return true;
     }},
    {Messages::kHideAds,
     [](Controller& controller, const PropertyList&) {
         controller.getAds().hideAds();
         return true;
     }},
    {Messages::kAskBannerHeight,
     [](Controller& controller, const PropertyList&) {
         answer(Messages::kBannerHeight, {{"height", controller.getAds().getBannerHeight()}});
         return true;
     }},
    {Messages::kGameLoaded,
     [](Controller& controller, const PropertyList&) {
         // takeYes() makes the same call when the player allows the cloud, so it can run more than
         // once in a session.
         controller.getCloud().initLocalPlayerData();
         return true;
     }},
    {Messages::kCompareDevices,
     [](Controller& controller, const PropertyList&) {
         // Nothing is fetched unless the player has allowed syncing; the other receivers get the
         // message either way.
         if (GameSettings::isCloudSyncEnabled())
             controller.getCloud().getRemotePlayerData();
         return false;
     }},
    {Messages::kForgetDevices,
     [](Controller& controller, const PropertyList&) {
         controller.getCloud().clearCloudData();
         return false;
     }},
    {Messages::kAskFriends,
     [](Controller& controller, const PropertyList&) {
         // The question is answered and still passed on, so other receivers may react to it, too.
         answer(Messages::kFriendsState, {{"isLoggedIn", controller.getFriends().isAvailable()}});
         return false;
     }},
    {Messages::kStartUpEnds,
     [](Controller& controller, const PropertyList&) {
         controller.getFriends().sendAll();
         return false;
     }},
    {Messages::kAskFriendsList,
     [](Controller& controller, const PropertyList& message) {
         controller.getFriends().sendList(message);
         return true;
     }},
    {Messages::kOpenGamePage,
     [](Controller& controller, const PropertyList&) {
         // Unlike openLinkByNumber(), this has no shipped page to show instead, so without a
         // configured address only a warning is logged.
         openLink(controller, "linkgame");
         return true;
     }},
    {Messages::kShare, share},
    {Messages::kLanguageChanged, reloadTexts},
    {Messages::kOpenShop, openShopPage},
    {Messages::kMailIsMissing, reportMissingMail},
    {Messages::kSupportAnswered, passToSupportPage},
    {Messages::kPlayMovie,
     [](Controller&, const PropertyList& message) {
         // The end of the film isn't reported here, but by OdwinGameViewController::update(),
         // which broadcasts kMovieEnded.
         MoviePlayer::getInstancePtr()->play(message.getString("MovieURL"), message.getBool("Mute"));
         return false;
     }},
    {Messages::kStopMovie,
     [](Controller&, const PropertyList&) {
         MoviePlayer::getInstancePtr()->stop();
         return false;
     }},
    {Messages::kShrinkMovie,
     [](Controller&, const PropertyList& message) {
         MoviePlayer::getInstancePtr()->setShrink(message.getFloat("ShrinkHeight"));
         return false;
     }},
    {Messages::kMovieGoesOn,
     [](Controller&, const PropertyList&) { return false; }},   // films resume with the game
    {Messages::kNicknameChosen, keepNickname},
    {Messages::kClearBadge,
     [](Controller&, const PropertyList&) {
         Host::Notices::setBadge(0);
         return true;
     }},
    {Messages::kWriteToSupport, writeToSupport},
    {Messages::kInstallDownload,
     [](Controller&, const PropertyList& message) {
         Downloads::install(message.getString("AssetName"));
         return false;
     }},
    {Messages::kShowLicences,
     [](Controller&, const PropertyList&) {
         openShippedPage("licences");
         return true;
     }},
    {Messages::kPrepareVideo,
     [](Controller& controller, const PropertyList&) {
         controller.getAds().prepare();
         Logger::printf("Odwin", Logger::Info, "Initializing rewarded video\n");
         return true;
     }},
    {Messages::kShowVideo,
     [](Controller& controller, const PropertyList& message) {
         controller.getAds().showVideo(message.getString("internalID"), message.getString("placement"));
         return true;
     }},
    {Messages::kAskVideo,
     [](Controller& controller, const PropertyList& message) {
         // The id is sent back so that the screen can match the reply to its question. It plays no
         // part in the result, because isVideoAvailable() is asked about videos in general.
         answer(Messages::kVideo, {{"internalID", message.getString("internalID")},
                                   {"available", controller.getAds().isVideoAvailable()}});
         return true;
     }},
    {Messages::kFindOffers, handleOffer<Messages::kFindOffers>},
    {Messages::kFindOffer, handleOffer<Messages::kFindOffer>},
    {Messages::kShowOffer, handleOffer<Messages::kShowOffer>},
    {Messages::kHideOffer, handleOffer<Messages::kHideOffer>},
    {Messages::kPlaceOffer, handleOffer<Messages::kPlaceOffer>},
};

}

bool MessageBridge::handle(OdwinGameViewController& viewController, const Message& message) {
    // The ids below are meant for this category only, so a message of another category must be
    // turned away before its id is compared.
    if (message.category != kGameMessages)
        return false;
    for (const Question& question : kQuestions)
        if (question.id == message.id) {
            // The reply goes out before handle() returns, thus before the caller can pass the
            // question on to others.
            answer(question.answer, {{question.key, question.value()}});
            return question.isUsedUp;
        }
    for (const Entry& entry : kEntries)
        if (entry.id == message.id)
            return entry.handle(viewController, message.properties);
    // Generic, so that it accepts lists of different types. The reference matters: taken by value,
    // kTaken would decay to a pointer, which has no end to search up to.
    const auto contains = [&](const auto& ids) {
        return std::ranges::find(ids, message.id) != std::end(ids);
    };
    // For example, kSoundsReady is in neither table but in kTaken, so it ends here with true. An
    // id that is found nowhere gives false, which leaves a new message to the other receivers
    // until it is listed.
    return contains(kTaken) || contains(Messages::kWithoutEffect);
}

}
