#pragma once

// The messages that the game, its editors and the shell send each other through the BroadcastManager. The
// comments name their properties. Messages that move a camera are in game/play/VelocityCamera.h, and those
// about rows of tables in engine/data/DataTable.h. Message 0 reports the progress of an achievement.
namespace Fluvo::Messages {

enum Id {
    // The program and its device. The shell answers most of these in platform/MessageBridge.cpp.
    kAchievementsUnavailable = 2,
    kMemoryIsShort = 1016,
    kAskSignedIn = 1017,   // answered by kSignedIn
    kSignedIn = 1018,      // "loggedIn"
    kFocusLost = 1021,
    kFocusGained = 1022,
    kAskOtherGame = 1026,   // whether another game of the publisher is installed; answered by kOtherGame
    kOtherGame = 1027,      // "installed"
    kAskVersion = 1028,     // "verbose"; answered by kVersion
    kVersion = 1029,        // "version"
    kAskBuild = 1030,       // "verbose"; answered by kBuild
    kBuild = 1031,          // "buildInfo", "version"
    kSignInEnded = 1032,
    kOpenLink = 1035,        // "URLName", a Page
    kAskConnection = 1036,   // answered by kConnection
    kConnection = 1037,      // "IsConnected", "IsConnectedToWifi"
    kLevelPlayed = 1040,
    kShowAds = 1041,   // "ScreenName"
    kHideAds = 1042,
    kGameLoaded = 1043,
    kOpenGamePage = 1045,
    kNewFilesOffered = 1050,   // "isDownloadAvailable"
    kAskSharing = 1062,        // answered by kSharing
    kSharing = 1063,           // "isAvailable"
    kLanguageChanged = 1069,
    kOpenShop = 1070,         // "URLName"
    kAskFeature = 1071,       // answered by kFeature
    kFeature = 1072,          // "available"
    kCompareDevices = 1086,   // fetch what the player has earned on other devices
    kAskCloud = 1087,         // answered by kCloud
    kCloud = 1088,            // "iCloudAvailable"
    kSoundsReady = 1100,
    kForgetDevices = 1102,   // the player deletes their progress
    kMenusUnloaded = 1103,
    kAskBannerHeight = 1104,       // answered by kBannerHeight
    kBannerHeight = 1105,          // "height" of an advertisement, in pixels
    kAskAchievementsPage = 1108,   // answered by kAchievementsPage
    kAchievementsPage = 1109,      // "hasAchievementsUI"
    kVoicesDownload = 1125,
    kAskService = 1184,    // answered by kService
    kService = 1185,       // "isAvailable"
    kStartUpEnds = 1199,   // also sent after a login; the shell then sends the lists of friends
    kMailIsMissing = 1210,
    kSupportAnswered = 1211,
    kPlayMovie = 1217,   // "MovieURL", "Mute", "Rect", "Loop"
    kStopMovie = 1218,
    kShrinkMovie = 1219,   // "ShrinkHeight"
    kMovieGoesOn = 1220,
    kMovieEnded = 1222,   // its last frames repeat from now on
    kClearBadge = 1241,
    kWriteToSupport = 1242,    // "BodyText"
    kInstallDownload = 1261,   // "AssetName"
    kLinkInLevel = 1262,       // "PauseMenuDeepLinkingURL"
    kStartUpBegins = 1271,
    kShowLicences = 1289,
    kPrepareVideo = 1292,

    // The player's answers to questions. "ID" is the id of the question.
    kYes = 1023,
    kNo = 1024,
    kLater = 1025,     // also sent when a notice was read
    kShare = 1068,     // "message"
    kRefused = 1238,   // sent after kNo by Screen_SimplePopup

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

    // Advertisements on the menu look like small signs, numbered by "tile", 0 to 3. "pos" and "size" are in
    // pixels.
    kFindOffers = 1267,
    kOfferFound = 1272,   // "hasAd"
    kFindOffer = 1273,
    kOfferTapped = 1274,
    kShowOffer = 1275,
    kHideOffer = 1276,
    kPlaceOffer = 1277,
    kOffersChanged = 1288,

    // Films that are watched for a reward. "internalID" is the reward, see VideoReward.h.
    kShowVideo = 1293,      // "placement"
    kVideoWatched = 1294,   // to its end
    kVideoFailed = 1295,
    kVideoCanceled = 1296,
    kVideoRewarded = 1297,    // the reward has been given
    kAskVideo = 1298,         // answered by kVideo
    kVideo = 1299,            // "available"
    kVideoAvailable = 1300,   // "available"; its category is kGateMessages

    // The level that is played.
    kStrokesSaved = 1015,   // "path"
    kLevelStarted = 1046,
    kBonusAccepted = 1127,
    kMagnetWorks = 1133,   // these three are in the order of PowerupType
    kDropWorks,
    kAdapterWorks,
    kShowTextHint = 1136,
    kShowHint = 1137,
    kHideHint = 1138,
    kPowerupTip = 1139,     // "showSmartPowerupTip"
    kPreLevelLeft = 1142,   // "fromScreen"
    kEnergyRestored = 1143,
    kDucksShown = 1144,
    kRewardComes = 1278,
    kRewardTakesLong = 1279,
    kOfferPowerups = 1280,
    kLeaveResults = 1283,
    kSkipResults = 1284,

    // Friends. platform/FriendsFolder.h describes a list of them.
    kAskFriends = 1156,       // answered by kFriendsState
    kFriendsState = 1157,     // "isLoggedIn"
    kRequestRemoved = 1176,   // "requestId"
    kFriendsOpened = 1197,    // the player may have friends from now on
    // "FieldNames", "NumEntries", "SortField", "SortOrder"; answered by kFriendsListed or kFriendsOutOfReach.
    kAskFriendsList = 1205,
    kFriendsListed = 1206,
    kFriendsListKept = 1207,   // an earlier list, valid until kFriendsListed
    kFriendsOutOfReach = 1208,
    kFriendsChanged = 1213,   // "updatedProgression", "updatedRequests"

    // The map and its popups.
    kLevelPopupReady = 1148,
    kShowAchievements = 1151,
    kRequestTickets = 1170,     // "requestID", "to"
    kTicketsRequested = 1171,   // "requestID", "didSend"
    kFriendsChosen = 1212,      // "id", "didSelectFriends", "ids"
    kDucksChanged = 1214,       // the category of this one and the next two is kGateMessages
    kGiftArrived = 1215,        // "senderID"
    kGateOpened = 1216,         // "gateID"
    kAchievementRead = 1234,
    kGateNoticeRead = 1235,
    kMysteryDuckRead = 1236,
    kDuckChosen = 1237,   // the duck that accompanies the player
    kExpertModeRead = 1239,
    kEnergyRemovalRead = 1240,
    kStartChosenLevel = 1251,
    kNodeUncovered = 1252,
    kNodeArrives = 1253,
    kFindArrives = 1254,
    kNodeChosen = 1255,   // the map answers with a sound; the game itself doesn't send it
    kLevelPopupClosed = 1264,

    // The editors.
    kListFiles = 1004,      // "extension", "dir" or "FolderSize", "Folder0" ...; answered by kFilesListed
    kFetchLevel = 1005,     // "levelfile", "FolderSize", "Folder0" ...; answered by kLevelFetched
    kFilesListed = 1008,    // "count", "0", "1" ...
    kLevelFetched = 1009,   // "Level", "MetaFile"
    kUploadFile = 1011,     // "src", "dest"
    kShapeSaved = 1012,     // "src", "path", "fileName"
    kLevelSaved = 1013,     // "metafile"
    kLocationSaved = 1014   // "fileID", "fileName"
};

// Requests to services that a desktop doesn't have. The shell accepts them and does nothing.
constexpr int kWithoutEffect[] = {1019, 1020, 1033, 1044, 1047, 1048, 1049, 1051, 1055,
                                  1059, 1092, 1093, 1094, 1095, 1112, 1113, 1114, 1115,
                                  1116, 1119, 1226, 1227, 1228, 1265, 1290};

// The "ID" of questions and notices whose answer matters.
enum Question {
    kResetQuestion = 0,   // whether to delete all progress
    kResetNotice = 1,
    kRatingQuestion = 4,   // whether to rate the game
    kQuitQuestion = 7,
    kBonusQuestion = 11,   // whether to accept a challenge
    kOfflineNotice = 16,
    kCloudQuestion = 17,   // whether the player's devices share their progress
    kEnergyNotice = 25,    // the player has received energy or power-ups
    kTextHintQuestion = 26,
    kDownloadNotice = 35,
    kGiftQuestion = 36,   // whether to play a level that is a gift
    kVideoFailedNotice = 37,
    kVideoQuestion = 38,
    kNewDuckNotice = 42,   // a duck has come home
    kUnsavedWorkQuestion = 516
};

// What kOpenLink opens.
enum Page { kSupportPage = 0, kStorePage = 3, kTermsPage = 4, kPrivacyPage = 5, kHelpPage = 7 };

}
