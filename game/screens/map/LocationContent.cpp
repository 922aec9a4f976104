/*
 * Reads what a location looks like, from an XML file or from the game database, into a
 * LocationContent. Both sources are first turned into property lists with the same keys, so the
 * same add functions serve both. On the way, stored fractions become pixels of the current screen,
 * so the content fits only the screen size at the time of reading. Levels, gates and sounds from a
 * file are passed on to their managers instead of being returned.
 */
#include "game/screens/map/LocationContent.h"

#include "engine/core/ScreenMetrics.h"
#include "engine/core/StringHelper.h"
#include "engine/data/DatabaseManager.h"
#include "engine/files/FileManager.h"
#include "engine/files/Xml.h"
#include "engine/sound/SoundManager.h"
#include "engine/ui/WidgetType.h"
#include "game/data/DataTableManager.h"
#include "game/data/Kinds.h"
#include "game/data/progress/Gates.h"
#include "game/data/settings/AudioSettings.h"
#include "game/objects/Band.h"

#include <algorithm>
#include <initializer_list>

namespace Fluvo {

using namespace Tessaro;

namespace {

// Stored positions are fractions: y of the screen's height, x of three quarters of that height.
Vector2 toPixels(Vector2 stored) {
    // Both axes depend on the height alone, so a layout keeps its proportions on wider or narrower
    // screens. At a height of 1024, the stored place (1, 0.5) becomes (768, 512).
    const float height = screenMetrics().size.y;
    return {stored.x * 0.75f * height, stored.y * height};
}

Vector2 placeOf(const PropertyList& p, const char* key = "Position") { return toPixels(p.getVector2(key)); }

// Stored sizes are fractions of the screen's size. The basis says whether the stored width or height is used.
// The other side follows from the aspect ratio.
Vector2 sizeOf(const PropertyList& p, const char* sizeKey, const char* basisKey, const char* ratioKey) {
    // On a screen of 768 x 1024, a stored size of (0.5, 0.5) with the ratio 2:1 becomes 384 x 192
    // by width, or 1024 x 512 by height. Any basis other than "height" means the width.
    const Vector2 size = p.getVector2(sizeKey) * screenMetrics().size;
    const Vector2 ratio = p.getVector2(ratioKey, {1, 1});
    // A ratio with a zero can't be divided by, so both stored sides are used as they are.
    if (ratio.x == 0 || ratio.y == 0)
        return size;
    if (p.getString(basisKey) == "height")
        return {size.y * ratio.x / ratio.y, size.y};
    return {size.x, size.x * ratio.y / ratio.x};
}

bool isYes(const PropertyList& p, const char* key) {
    // Case doesn't matter, but any other word means no, even "1". That is why readTables()
    // rewrites the flags of the database.
    const std::string word = StringHelper::toLowerCase(p.getString(key));
    return word == "true" || word == "yes";
}

// Limits layers, so that sums of them can't overflow.
int layerOf(const PropertyList& p) {
    constexpr int kFarthest = 10000;
    return std::clamp(p.getInt("Layer"), -kFarthest, kFarthest);
}

Vector2 waitOf(const PropertyList& p) {
    const std::vector<std::string> seconds = StringHelper::split(p.getString("WaitTime"), ',');
    if (seconds.empty())
        return {};
    // The index is false or true, that is 0 or 1: "2,5" gives 2 and 5, while a lone "3" is used
    // for both the shortest and the longest wait.
    return {Property(seconds.front()).asFloat(), Property(seconds[seconds.size() > 1]).asFloat()};
}

void addBackground(LocationContent& content, const PropertyList& p) {
    content.backgrounds.push_back(readBackground(p));
}

void addPicture(LocationContent& content, const PropertyList& p) {
    content.pictures.push_back(readPicture(p));
}

void addFlipBook(LocationContent& content, const PropertyList& p) {
    content.flipBooks.push_back({.file = p.getString("Sprite"),
                                 .animation = p.getString("Animation"),
                                 .layer = layerOf(p),
                                 .parallax = p.getVector2("ParallaxValue"),
                                 .place = placeOf(p),
                                 .scale = p.getVector2("Scale", {1, 1})});
}

// The area for taps has its own place and size, apart from those of the skeleton. Both places go
// through the same conversion to pixels.
void addArmature(LocationContent& content, const PropertyList& p) {
    content.armatures.push_back({.actor = p.getString("ActorID"),
                                 .skeletonFile = p.getString("SkeletonFile"),
                                 .animationFile = p.getString("XMLFile"),
                                 .layer = layerOf(p),
                                 .parallax = p.getVector2("ParallaxValue"),
                                 .place = placeOf(p),
                                 .scale = p.getVector2("Scale", {1, 1}),
                                 .type = p.getString("AnimationType"),
                                 .animations = StringHelper::split(p.getString("Animations"), ','),
                                 .idle = StringHelper::split(p.getString("IdleAnimations"), ','),
                                 .wait = waitOf(p),
                                 .tapCentre = placeOf(p, "WidgetPosition"),
                                 .tapSize = sizeOf(p, "WidgetSize", "WidgetAspectBasis", "WidgetAspectRatio"),
                                 .expertOnly = isYes(p, "IsForExpertModeOnly"),
                                 .dayOnly = isYes(p, "IsForDayOnly")});
}

// Levels are stored in the table, where the whole game looks them up.
void importLevel(LocationContent&, const PropertyList& p) {
    // Works on a copy, because the list that was passed in is constant. Converting the character
    // and the type to their enums and back gives the table one spelling of each, and the flag is
    // stored as 1 or 0.
    PropertyList values = p;
    values.setValueForKey("Character", characterToString(stringToCharacter(p.getString("Character"))));
    values.setValueForKey("LevelType", levelTypeToString(stringToLevelType(p.getString("LevelType"))));
    values.setValueForKey("HasLoginDuck", isYes(p, "HasLoginDuck") ? "1" : "0");
    DataTableManager::getInstance()->addLevelRow(values);
}

void addSound(LocationContent&, const PropertyList& p) {
    const bool isMusic = isYes(p, "IsMusic");
    const int group =
        GameSettings::getLocationSoundGroup(p.getString("Category"), isMusic, p.getInt("Location"));
    const std::string file = p.getString("FileName");
    SoundManager* sounds = SoundManager::getInstancePtr();
    // A negative group means that the sound isn't added. One that its group already has is
    // skipped, so reading the same file again doesn't add it twice.
    if (group >= 0 && !sounds->hasSound(group, file, isMusic))
        sounds->addSound(group, file, isYes(p, "Loop"), isYes(p, "LoadNow"), isMusic, p.getFloat("BaseVol"));
}

// Ties the name of a section in the file to the name of its entries and to the function that takes
// the values of one entry.
struct Section {
    const char* name;
    const char* entry;
    void (*add)(LocationContent& content, const PropertyList& values);
};
// A new kind of section needs only a row here, if its entries are plain lists of values. Gates and
// water paths aren't, so readLocationText() handles them itself. Both kinds of atlases name their
// entries "Atlas" and differ only by section.
const Section kSections[] = {
    {"Backgrounds", "Background", addBackground},
    {"Levels", "Level", importLevel},
    {"Widgets", "Widget", addPicture},
    {"Sprites", "Sprite", addFlipBook},
    {"Armatures", "Armature", addArmature},
    {"Audios", "Audio", addSound},
    {"Atlases", "Atlas",
     [](LocationContent& content, const PropertyList& p) {
         content.atlases.push_back(p.getString("FileName"));
     }},
    {"ExpertAtlases", "Atlas",
     [](LocationContent& content, const PropertyList& p) {
         content.expertAtlases.push_back(p.getString("FileName"));
     }},
    {"Standings", "Standing",
     [](LocationContent& content, const PropertyList& p) {
         // A second standing for the same level order replaces the first.
         content.standings[p.getInt("LevelOrder")] = placeOf(p);
     }},
};

PropertyList valuesOf(const XMLNodeIterator& entry, const std::string& location) {
    // Set before the entry's own values, so that a location named there replaces it.
    PropertyList values = {{"Location", location}};   // for levels that don't name their location
    // Each child node is one value: its name is the key, and its attribute "value" holds the text.
    for (auto value = entry.getChildIterator(); value; ++value)
        values.setValueForKey(value.getNodeName(), value.getAttribute("value"));
    return values;
}

// A gate counts as reached once the previous gate in the file is open.
void addGates(const XMLNodeIterator& section, const std::string& location) {
    // The first gate has no previous one, so it is added with null. Each later gate gets the one
    // before it, which makes the order in the file matter.
    const Gate* previous = nullptr;
    for (auto entry = section.getChildNamedIterator("Gate"); entry; ++entry) {
        DataTableRow& row = DataTableManager::getInstance()->addGateRow(location, valuesOf(entry, location));
        previous = GateManager::getInstancePtr()->addGate(row, previous);
    }
}

// The points of water paths are stored in pixels of a screen of 768 x 1024.
LocationContent::Path waterFrom(const std::string& text) {
    LocationContent::Path water;
    for (const Vector2 point : readPath(text))
        water.push_back(toPixels(point / Vector2(768, 1024)));
    return water;
}

// Each property is one path, however the properties are grouped. The paths are kept in the order
// of the file, since LevelNodes pairs them with its basins by index. An empty path must stay in
// the list, too, or the later ones would lead to the wrong levels.
void addWaterPaths(const XMLNodeIterator& section, LocationContent& content) {
    for (auto path = section.getChildNamedIterator("WaterPath"); path; ++path)
        for (auto list = path.getChildNamedIterator("Properties"); list; ++list)
            for (auto points = list.getChildNamedIterator("Property"); points; ++points)
                content.waterPaths.push_back(waterFrom(points.getAttribute("value").asString()));
}

// The button is an offset rather than a place, but it is scaled in the same way, since toPixels()
// only multiplies.
void addPlace(LocationContent& content, const PropertyList& p) {
    content.places.push_back({.location = p.getString("LocationName"),
                              .texture = p.getString("BackgroundTexture"),
                              .lockedTexture = p.getString("BackgroundLockedTexture"),
                              .layer = layerOf(p),
                              .parallax = p.getVector2("ParallaxValue"),
                              .centre = placeOf(p),
                              .size = sizeOf(p, "Size", "AspectBasis", "AspectRatio"),
                              .button = placeOf(p, "PlayButtonOffset"),
                              .water = waterFrom(p.getString("Water")),
                              .gate = placeOf(p, "GatePosition")});
}

// A query and the function that takes each of its rows.
struct Table {
    const char* query;
    void (*add)(LocationContent& content, const PropertyList& values);
};

// Runs the queries in the given order and turns each row into a property list with the column
// names as keys. The values in "of" fill the question marks of every query.
void readTables(LocationContent& content, std::initializer_list<Table> tables, const SqlValues& of) {
    for (const Table& table : tables)
        for (DatabaseIterator row(kGameDatabase, table.query, of); row.next();) {
            PropertyList values;
            for (int i = 0; i < row.getColumnCount(); ++i) {
                const std::string column = row.getColumnName(i);
                // A flag that is set becomes "true", the word that isYes() knows. Other values,
                // and flags that aren't set, keep their stored text.
                const bool isFlag = StringHelper::startsWith(column, "Is") || column == "FlipTexture";
                values.setValueForKey(column,
                                      isFlag && row.getBoolAtIndex(i) ? "true" : row.getStringAtIndex(i));
            }
            table.add(content, values);
        }
}

}

// The map ends where the nearest backgrounds end. These move fastest, and may move faster than the levels.
float LocationContent::getWidth() const {
    constexpr float kStill = 0.01f;   // slower backgrounds hardly move
    float end = 0, nearest = -1;
    for (const Background& ground : backgrounds) {
        // A faster background makes the ends of the slower ones irrelevant, so the search for the
        // end starts over. Of several equally fast ones, the one that reaches farthest to the
        // right counts.
        if (ground.parallax.x > nearest)
            end = 0;
        nearest = std::max(nearest, ground.parallax.x);
        if (ground.parallax.x == nearest)
            end = std::max(end, ground.corner.x + ground.size.x);
    }
    const float screen = screenMetrics().size.x;
    // The nearest background moves by its parallax for each pixel of scrolling. With a screen 768
    // wide, an end at 2304 and a parallax of 1.5, its end comes into view after (2304 - 768) / 1.5
    // = 1024 pixels, so the map is 1792 wide. The check also avoids a division by zero. Without
    // backgrounds, the width is 0.
    return nearest > kStill ? screen + (end - screen) / nearest : end;
}

// Only the height of the stored size counts, and the width follows from the ratio: a full height
// of 1024 with 2:1 is 2048 wide. If the ratio's second part is 0, the background is square. Its
// place is a corner, while that of a picture is the centre.
LocationContent::Background readBackground(const PropertyList& p) {
    const Vector2 ratio = p.getVector2("AspectRatio", {1, 1});
    const float height = p.getVector2("Size").y * screenMetrics().size.y;
    return {.texture = p.getString("Texture"),
            .expertTexture = p.getString("ExpertModeTexture"),
            .layer = layerOf(p),
            .parallax = p.getVector2("ParallaxValue"),
            .corner = placeOf(p),
            .size = {ratio.y != 0 ? height * ratio.x / ratio.y : height, height},
            .expertOnly = isYes(p, "IsForExpertModeOnly")};
}

LocationContent::Picture readPicture(const PropertyList& p) {
    return {.role = p.getString("GateType"),
            .texture = p.getString("Texture"),
            .expertTexture = p.getString("ExpertModeTexture"),
            .text = p.getString("Text"),
            .layer = layerOf(p),
            .parallax = p.getVector2("ParallaxValue"),
            .centre = placeOf(p),
            .size = sizeOf(p, "Size", "AspectBasis", "AspectRatio"),
            // "MovementVelocity" is in screens per second, "Velocity" in pixels per second.
            .velocity = p.getVector2("MovementVelocity") * screenMetrics().size + p.getVector2("Velocity"),
            .isButton = p.getString("WidgetType") == "WT_PUSH_BUTTON",
            .isFlipped = isYes(p, "FlipTexture"),
            .expertOnly = isYes(p, "IsForExpertModeOnly")};
}

LocationContent readLocationFile(const std::string& location) {
    const std::string path = "/Fluvo/Locations/" + location + ".xml";
    // The bytes are a temporary that lives until this statement ends. That is long enough, since
    // the content holds strings of its own and no views of the text.
    return readLocationText(location, FileManager::getInstancePtr()->readFile(path).bytes);
}

// Takes the sections in the order of the file and skips those with unknown names. Reading has
// effects beyond the result, because levels, gates and sounds are registered on the way.
LocationContent readLocationText(const std::string& location, std::string_view text) {
    LocationContent content;
    const XMLDocument document(text.data(), text.size(), "Location", location);
    for (auto section = document.getRootIterator().getChildIterator(); section; ++section) {
        const std::string name = section.getNodeName();
        if (name == "Gates")
            addGates(section, location);
        else if (name == "WaterPaths")
            addWaterPaths(section, content);
        else
            for (const Section& known : kSections)
                if (name == known.name)
                    for (auto entry = section.getChildNamedIterator(known.entry); entry; ++entry)
                        known.add(content, valuesOf(entry, location));
    }
    return content;
}

// Fills only backgrounds, pictures, flip books and armatures. The other lists stay empty, so a
// location read this way has no water paths or standings.
LocationContent readLocationTables(const std::string& location) {
    LocationContent content;
    readTables(content,
               {{"SELECT * FROM LocationBackgroundInfo WHERE Location = ?", addBackground},
                {"SELECT * FROM LocationWidgetInfo WHERE Location = ?", addPicture},
                {"SELECT * FROM LocationSpriteInfo WHERE Location = ?", addFlipBook},
                {"SELECT * FROM LocationArmatureInfo WHERE Location = ?", addArmature}},
               {location});
    return content;
}

LocationContent readOverworldTables() {
    LocationContent content;
    // The left join keeps locations that have no road. The order by id matters, because the water
    // of each place comes from the previous one.
    readTables(content,
               {{"SELECT * FROM OverWorldBackgroundInfo", addBackground},
                {"SELECT * FROM OverWorldWidgetInfo", addPicture},
                {"SELECT * FROM OverWorldSpriteInfo", addFlipBook},
                {"SELECT * FROM LocationArmatureInfo WHERE Location = 'overworld'", addArmature},
                {"SELECT * FROM OverworldMapInfo LEFT JOIN OverWorldRoadInfo USING (LocationName) ORDER BY "
                 "LocationID",
                 addPlace}},
               {});
    return content;
}

}
