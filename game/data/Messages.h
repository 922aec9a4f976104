#pragma once

// What screens, the player's data and the shell tell each other through the BroadcastManager, by number.
// After a number stand its properties. Rows of tables have messages of their own (engine/data/DataTable.h),
// and so have questions that only the shell answers (platform/MessageBridge.cpp).
namespace Fluvo::Messages {

enum Id {
    // The program and its device.
    kFilesListed = 1008,    // "count", "0", "1" ...
    kStrokesSaved = 1015,   // "path"
    kAskSignedIn = 1017,
    kFocusLost = 1021,
    kFocusGained = 1022,
    kAskVersion = 1028,   // "verbose"; answered by the next one
    kVersion = 1029,      // "version"
    kSignInEnded = 1032,
    kOpenLink = 1035,          // "URLName", a Page
    kAskConnection = 1036,     // answered by the next one
    kConnection = 1037,        // "IsConnected", "IsConnectedToWifi"
    kNewFilesOffered = 1050,   // "isDownloadAvailable"
    kLanguageChanged = 1069,
    kGameLoaded = 1043,
    kCompareDevices = 1086,        // what the player's other devices have earned
    kAskAchievementsPage = 1108,   // of the game service; answered by the next one
    kAchievementsPage = 1109,      // "hasAchievementsUI"
    kForgetDevices = 1102,         // a new beginning
    kSoundsReady = 1100,
    kAskBannerHeight = 1104,   // answered by the next one
    kMenusUnloaded = 1103,
    kBannerHeight = 1105,   // "height", pixels that an advertisement has
    kVoicesDownload = 1125,
    kStartUpEnds = 1199,   // also after kFriendsOpened: whoever has a list of friends sends it
    kSupportAnswered = 1211,
    kPlayMovie = 1217,   // "MovieURL", "Mute", "Rect", "Loop"
    kStopMovie = 1218,
    kShrinkMovie = 1219,   // "ShrinkHeight"
    kMovieGoesOn = 1220,
    kMovieEnded = 1222,       // its last pictures repeat from now on
    kWriteToSupport = 1242,   // "BodyText"
    kLinkInLevel = 1262,      // "PauseMenuDeepLinkingURL"
    kStartUpBegins = 1271,
    kShowLicences = 1289,
    kPrepareVideo = 1292,

    // What the player answers to a question. "ID" is that of whoever asked.
    kYes = 1023,
    kNo = 1024,
    kLater = 1025,     // or read
    kShare = 1068,     // "message"
    kRefused = 1238,   // after a no to a simple popup

    // The menu and its popups.
    kCardClosed = 1124,
    kPlayPressed = 1126,
    kNicknameChosen = 1231,   // "NickName", "FabricateID"
    kButtonsThere = 1244,
    kAskForNotices = 1245,
    kProfileClosed = 1263,
    kPackGranted = 1266,    // "currency"
    kLevelOffered = 1268,   // "level", and a LevelChoice
    kNoticesForAdults = 1285,
    kNoticesForChildren = 1286,

    // The level that is played.
    kLevelStarted = 1046,
    kBonusAccepted = 1127,
    kMagnetWorks = 1133,   // these three in the order of PowerupType
    kDropWorks,
    kAdapterWorks,
    kShowTextHint = 1136,
    kShowHint = 1137,
    kHideHint = 1138,
    kPowerupTip = 1139,     // "showSmartPowerupTip"
    kPreLevelLeft = 1142,   // "fromScreen"
    kEnergyRestored = 1143,
    kDucksShown = 1144,
    kRewardComes = 1278,       // soon
    kRewardTakesLong = 1279,   // but it comes
    kOfferPowerups = 1280,
    kLeaveResults = 1283,
    kSkipResults = 1284,

    // Friends. What a list of them holds: platform/FriendsFolder.h.
    kAskFriends = 1156,       // whether the player has any; answered by the next one
    kFriendsState = 1157,     // "isLoggedIn"
    kRequestRemoved = 1176,   // "requestId"
    kFriendsOpened = 1197,    // from now on there may be some
    // "FieldNames", "NumEntries", "SortField", "SortOrder"; the next one, or kFriendsOutOfReach, answers.
    kAskFriendsList = 1205,
    kFriendsListed = 1206,
    kFriendsListKept = 1207,   // one that counts when the next one comes
    kFriendsOutOfReach = 1208,
    kFriendsChanged = 1213,   // "updatedProgression", "updatedRequests"

    // The map and its popups.
    kLevelPopupReady = 1148,
    kShowAchievements = 1151,
    kRequestTickets = 1170,     // "requestID", "to"
    kTicketsRequested = 1171,   // "requestID", "didSend"
    kFriendsChosen = 1212,      // "id", "didSelectFriends", "ids"
    kDucksChanged = 1214,       // this one and the next two have the category of gates
    kGiftArrived = 1215,        // "senderID"
    kGateOpened = 1216,         // "gateID"
    kAchievementRead = 1234,
    kGateNoticeRead = 1235,
    kMysteryDuckRead = 1236,
    kDuckChosen = 1237,   // to come along
    kExpertModeRead = 1239,
    kEnergyRemovalRead = 1240,
    kStartChosenLevel = 1251,
    kNodeUncovered = 1252,
    kNodeArrives = 1253,
    kLevelPopupClosed = 1264
};

// The "ID" of questions whose answer somebody waits for.
enum Question {
    kResetQuestion = 0,   // whether to begin anew
    kResetNotice = 1,
    kRatingQuestion = 4,   // what the player thinks of the game
    kQuitQuestion = 7,
    kBonusQuestion = 11,   // whether the player takes on a challenge
    kOfflineNotice = 16,
    kCloudQuestion = 17,   // whether his devices share his progress
    kEnergyNotice = 25,    // energy or power-ups came
    kTextHintQuestion = 26,
    kDownloadNotice = 35,
    kGiftQuestion = 36,   // whether the player wants a level that came as a gift
    kVideoQuestion = 38,
    kDuckQuestion = 42   // whether a duck comes along
};

// What kOpenLink opens.
enum Page { kSupportPage = 0, kStorePage = 3, kTermsPage = 4, kPrivacyPage = 5, kHelpPage = 7 };

}
