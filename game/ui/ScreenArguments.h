#pragma once

#include "engine/core/Fields.h"
#include "game/data/levels/LevelChoice.h"
#include "game/ui/ScreenIds.h"

#include <optional>
#include <string>

// The arguments of each screen. Scripts and links that open screens use the same keys.
namespace Fluvo {

using Tessaro::fromProperties;
using Tessaro::toProperties;
using Tessaro::Vector2;

struct MapVisit {
    std::string location = {};          // empty: the player's current location
    std::optional<bool> isNight = {};   // empty: as on the last map, but by day when coming from the menu
    std::string transition = {};        // from the "main" menu, or from the map's "start" or "end"
    bool showsReached = false;          // scrolls to the next level, not to where the player left the map
    bool goesNext = false;              // opens the level after the one that was played last
    bool goesFirst = false;             // opens the level that was played last
    std::string nextScreen = {};        // for links: the screen to open next, like "MyDuckie"
    int duck = -1;                      // opens the dresser at this duck; -1: doesn't open it
    bool readsFile = true;              // false: reads the map from the tables, not from its file

    void list(auto&& field) {
        field("Location", location);
        field("IsPlatinumMode", isNight);
        field("DoTransition", transition);
        field("GoLastUnlockedLevel", showsReached);
        field("GoNext", goesNext);
        field("GoFirst", goesFirst);
        field("NextScreen", nextScreen);
        field("GoMyDuckieID", duck);
        field("ReadFromXML", readsFile);
    }
};

// A popup opens from `origin`, a point on the screen. Empty: from the middle of the screen.

struct LevelOffer {
    LevelChoice level;
    std::string film = {};   // shown before the level, but not before its challenge; like "location1_grumbo"
    std::optional<Vector2> origin = {};
    bool animatesDucks = false;

    void list(auto&& field) {
        field(level);
        field("VideoFileName", film);
        field("PresentationOrigin", origin);
        field("AnimateDucks", animatesDucks);
    }
};

struct PowerupOffer {
    LevelChoice level;
    bool isRetry = false;
    bool isPaid = false;   // false: the first stroke will cost a drop, even if this is another try

    void list(auto&& field) {
        field(level);
        field("isRetry", isRetry);
        field("isPaid", isPaid);
    }
};

// How the gameplay screen shows a level.
struct PlayOptions {
    bool hasPresentation = false;   // ducks appear one by one, and challenges are explained
    bool skipsIntro = false;        // not even the title is shown
    bool hasSeenEntrance = false;   // the player has seen the mystery duck appear, so a tap skips this scene
    bool offersPowerups = false;    // opens the popup with power-ups before the level
    bool isWatched = false;         // runs without a player, and is neither won nor lost
    bool isPerformanceTest = false;

    void list(auto&& field) {
        field("doPresentation", hasPresentation);
        field("SkipIntro", skipsIntro);
        field("HasSeenEntrance", hasSeenEntrance);
        field("goPreLevel", offersPowerups);
        field("JustWatching", isWatched);
        field("PerformanceTest", isPerformanceTest);
    }
};

// The results of a level that was won.
struct LevelResult {
    LevelChoice level;
    int ducks = 0;
    int timePoints = 0, duckPoints = 0, overflowPoints = 0;
    float seconds = 0;
    int secondsLeft = -1;   // what is left of the time in which speed earns points
    LevelType type = kNormalLevel;
    Character character = kGubbo;
    std::optional<Character> duckKind = {};   // whose ducks appear; empty: those of `character`
    bool areDucksAsleep = false;              // none was filled, since none might be
    std::optional<bool> isBigDuckWon = {};    // empty: there is none among the level's ducks
    int guest = 0;                            // in a mystery level: its duck, a StarSeed::Kind
    int collectible = -1;                     // the lost thing that was found; -1: none
    bool isBonus = false;

    void list(auto&& field) {
        field(level);
        field("Stars", ducks);
        field("ScoreTime", timePoints);
        field("ScoreStars", duckPoints);
        field("ScoreOverflow", overflowPoints);
        field("LevelTime", seconds);
        field("BonusTime", secondsLeft);
        field("LevelType", type);
        field("Storyline", character);
        field("SwappedDucksFor", duckKind);
        field("DucksAsleep", areDucksAsleep);
        field("BigDuck", isBigDuckWon);
        field("StarType", guest);
        field("CollectibleID", collectible);
        field("IsBonus", isBonus);
    }
};

// The popup for players who have run out of energy. When they get some, it carries out `next`.
struct EnergyRequest {
    enum Next { kNothing, kStart, kRetry, kRetryFromResults };

    Next next = kNothing;
    LevelChoice level = {};   // for kStart
    std::optional<Vector2> origin = {};

    void list(auto&& field) {
        field("NextAction", next);
        field(level);
        field("PresentationOrigin", origin);
    }
};

struct GateNotice {
    int gate = -1;   // id of the gate
    std::optional<Vector2> origin = {};
    std::string gifts = {};   // what the gate gives the player, like "wallet:2,visual:1"

    void list(auto&& field) {
        field("gateID", gate);
        field("gifts", gifts);
        field("PresentationOrigin", origin);
    }
};

// A question or a notice, in the player's language. It is answered by Messages::kYes, kNo, kLater or kShare,
// with the same id.
struct Dialogue {
    enum Type { kNotice, kYesOrNo, kYesNoOrLater, kShare, kSettings };

    int id = -1;
    Type type = kNotice;
    std::string heading = {}, words = {};
    std::string yes = {}, no = {};   // in place of "Yes" and "No"
    std::string picture = {};        // its path
    bool turnsPicture = false;   // the bottom button sends kCardClosed; the gallery then changes a picture
    bool isVexo = false;         // with the look of the second story
    bool hidesShareButton = false;
    int duck = -1;   // for the card of a duck, its id; "Yes" then takes it along on the map

    void list(auto&& field) {
        field("ID", id);
        field("DialogueType", type);
        field("Header", heading);
        field("Body", words);
        field("YesText", yes);
        field("NoText", no);
        field("Image", picture);
        field("ChangeTexture", turnsPicture);
        field("VexoUI", isVexo);
        field("NoTwitter", hidesShareButton);
        field("MyDuckieID", duck);
    }
};

// The contents of a Screen_SimplePopup. It is answered by Messages::kYes or kNo, with the same id.
struct News {
    enum Type : int { kOneButton, kOneButtonAndClose, kYesAndNo };   // any other: no buttons

    int id = -1;
    Type type = kOneButton;
    std::string heading = {}, words = {};
    std::string button = {}, yes = {}, no = {};   // texts of the buttons
    std::string picture = {};                     // its path
    Vector2 pictureScale = {1, 1};
    Tessaro::Color buttonOutline = {0, 0, 0, 0};   // around the texts of the buttons

    void list(auto&& field) {
        field("ID", id);
        field("type", type);
        field("header", heading);
        field("text", words);
        field("buttonText", button);
        field("yesButtonText", yes);
        field("noButtonText", no);
        field("imageTexture", picture);
        field("imageSize", pictureScale);
        field("buttonTextOutlineColor", buttonOutline);
    }
};

// The dresser. Its pages show lost things, ducks or achievements.
struct DresserVisit {
    int page = kScreenMyDuckies;    // id of the screen to show
    int screen = -1, widget = -1;   // the page slides out of this widget of this screen; -1: from below
    std::optional<int> tab = {};
    int duck = -1;             // scrolls to this duck
    std::string drawer = {};   // opens the drawer that holds this level

    void list(auto&& field) {
        field("NextScreen", page);
        field("CurrentScreen", screen);
        field("WidgetPressed", widget);
        field("CurrentTabValue", tab);
        field("SelectDuckieID", duck);
        field("Drawer", drawer);
    }
};

// A film, and what comes after it.
struct Film {
    enum Next {
        kMap,
        kChosenLevel,   // the one chosen in the level popup, which stays open below the film
        kFirstLevel     // for a new player
    };

    std::string file = {};   // its path
    Next next = kMap;
    std::string location = {};   // of the map; empty: the player's current location
    std::string level = {};      // the level whose film this is, to remember that it was shown; empty: none

    void list(auto&& field) {
        field("MovieURL", file);
        field("Next", next);
        field("Location", location);
        field("levelID", level);
    }
};

}
