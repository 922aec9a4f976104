/*
 * Writes the player's card to the shared folder and turns the cards of others into lists sorted by
 * a value. open() comes first, then update() does the regular work: it writes the card about every
 * two seconds, reads the cards again when the folder has changed, and sends a list of all friends.
 * sendList() uses the cards that were read last, without looking into the files. Cards are kept as
 * text and searched whenever a value is needed.
 */
#include "platform/FriendsFolder.h"

#include "engine/core/Message.h"
#include "engine/core/StringHelper.h"
#include "game/data/DataTableManager.h"
#include "game/data/Messages.h"
#include "game/data/progress/LevelProgress.h"
#include "game/data/settings/PlayerSettings.h"
#include "host/Clock.h"
#include "host/CloudStore.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

// In bytes. Everything in a card except the levels is within the first kHead bytes.
constexpr std::size_t kLargestCard = 16 << 10, kHead = 1 << 10;
constexpr std::size_t kMostCards = 64;
constexpr int kLongestValue = 64;   // characters
constexpr double kWriteEvery = 2;   // seconds

constexpr const char* kName = "name";
constexpr const char* kPlayer = "player";
constexpr const char* kDucks = "PlayerData__NumDucksCollected";
constexpr const char* kFields[] = {kDucks, "PlayerData__HighestLevelID", "PlayerData__MyDuckieID"};
const std::string kLevels = "LevelInfo__";

void send(int message, const PropertyList& properties = {}) {
    BroadcastManager::getInstancePtr()->messageTx(kGameMessages, message, properties);
}

// Keeps only valid characters, without control characters such as line breaks.
std::string clean(std::string_view text, int longest) {
    // Dropped characters don't count towards the length: "AN", a line break and "NA" with a limit
    // of 4 give "ANNA".
    constexpr std::uint32_t kFirstLetter = 0x20, kDelete = 0x7f, kLastControl = 0x9f, kBroken = 0xfffd;
    std::string line;
    for (int letters = 0; !text.empty() && letters < longest;) {
        const std::string_view before = text;
        const std::uint32_t letter = StringHelper::takeCharacter(text);
        if (letter < kFirstLetter || (letter >= kDelete && letter <= kLastControl) || letter == kBroken)
            continue;
        // takeCharacter() shortens the text, so the difference in size is the number of bytes of
        // this character.
        line += before.substr(0, before.size() - text.size());
        letters++;
    }
    return line;
}

}

std::string FriendsFolder::Card::get(const std::string& name) const {
    // The line break and the space make only whole names match, so "name" isn't found in
    // "nickname". That is why even the first entry of a card must follow a line break.
    const std::string start = "\n" + name + " ";
    // -1 becomes the largest size, so levels are looked up in the whole card.
    const std::string_view part = std::string_view(text).substr(0, name.starts_with(kLevels) ? -1 : kHead);
    const std::size_t line = part.find(start);
    if (line == part.npos)
        return {};
    const std::string_view value = part.substr(line + start.size());
    return clean(value.substr(0, value.find('\n')), kLongestValue);
}

long FriendsFolder::Card::getNumber(const std::string& name) const {
    constexpr long kMost = 99999;
    // Text without a number gives 0, "-5" gives 0 and "1000000" gives 99999, so sendList() can
    // negate the result without overflow.
    return std::clamp(std::strtol(get(name).c_str(), nullptr, 10), 0L, kMost);
}

void FriendsFolder::open(const std::string& folder) {
    // Dropped first, so that an empty folder also ends the use of the old one.
    mFolder.reset();
    mCards.clear();
    if (!folder.empty())
        mFolder.emplace(folder, Host::CloudStore::getDevice(), ".friend", kLargestCard, kMostCards);
}

bool FriendsFolder::isAvailable() const { return mFolder && GameSettings::isAgeOver12(); }

void FriendsFolder::update() {
    if (!isAvailable())
        return;
    if (const double now = Host::Clock::seconds(); now >= mNextWrite) {
        mNextWrite = now + kWriteEvery;
        mFolder->write(_writeCard());
    }
    if (mFolder->hasChanged()) {
        _readCards();
        // Without this check, sendList() would report that friends are out of reach although
        // nobody asked.
        if (mFolder->isWithinReach())
            sendAll();
    }
}

std::string FriendsFolder::_writeCard() {
    std::string card;
    const auto add = [&card](const std::string& name, const std::string& value) {
        card += "\n" + name + " " + value;
    };
    // The levels come last, since get() finds other names only in the first kHead bytes. The
    // nickname is cleaned because a line break in it would start another entry.
    add(kName, clean(GameSettings::getPlayerText("NickName"), GameSettings::kLongestNickname));
    add(kPlayer, clean(Host::CloudStore::getPlayer(), kLongestValue));
    add(kFields[0], std::to_string(DataTableManager::getInstance()->getTotalDucksCollected()));
    add(kFields[1], GameSettings::getPlayerText("HighestLevelID"));
    add(kFields[2], std::to_string(GameSettings::getPlayerValue("MyDuckieID").asInt()));
    for (const DataTableRow* level : DataTableManager::getInstance()->getCompletedLevelProgressRows())
        add(kLevels + level->getKey().asString(), std::to_string(LevelProgress::of(*level).ducks));
    return card + "\n";
}

// Skips the player's own devices. A friend with several devices has one card: that of the device with the
// most ducks.
void FriendsFolder::_readCards() {
    const std::string self = clean(Host::CloudStore::getPlayer(), kLongestValue);
    std::map<std::string, Card> cards;   // the key is the player's id
    for (const auto& [id, text] : mFolder->getTexts()) {
        Card card = {id, text};
        const std::string player = card.get(kPlayer);
        if (text.empty() || player == self || id == Host::CloudStore::getDevice())
            continue;
        // A card without a player's id is kept under its own id, or such cards would all count as
        // one player. If one player has cards with 12 and 15 ducks, the one with 15 stays; if the
        // numbers are equal, the first one stays.
        const auto [other, isNew] = cards.try_emplace(player.empty() ? id : player, card);
        if (!isNew && other->second.getNumber(kDucks) < card.getNumber(kDucks))
            other->second = std::move(card);
    }
    mCards.clear();
    for (auto& [player, card] : cards)
        mCards.push_back(std::move(card));
}

void FriendsFolder::sendAll() const {
    const std::string fields = kFields[0] + std::string(",") + kFields[1] + "," + kFields[2];
    sendList({{"FieldNames", fields}, {"NumEntries", int(kMostCards)}, {"SortField", kDucks}});
}

void FriendsFolder::sendList(const PropertyList& question) const {
    // Without a folder, or for children, the question gets no answer at all.
    if (!isAvailable())
        return;
    if (!mFolder->isWithinReach())
        return send(Messages::kFriendsOutOfReach);
    const std::string fields = question.getString("FieldNames"), sortField = question.getString("SortField");
    const bool isRising = question.getString("SortOrder", "Descending") != "Descending";
    // The map sorts by rising key, so a descending order negates the numbers: 12 and 5 become -12
    // and -5, and 12 comes first. Equal numbers keep the order of mCards. The pointers stay valid
    // because mCards doesn't change here.
    std::multimap<long, const Card*> order;
    for (const Card& card : mCards)
        order.emplace(card.getNumber(sortField) * (isRising ? 1 : -1), &card);

    PropertyList list = {{"FieldNames", fields}};
    int count = 0;
    for (const auto& [rank, card] : order) {
        // A limit of 0 still gives an answer, with an empty list. A negative limit is never met,
        // so all friends are listed.
        if (count == question.getInt("NumEntries"))
            break;
        const std::string place = std::to_string(count++) + ".";
        list.setValueForKey(place + "id", card->id);
        list.setValueForKey(place + kName, clean(card->get(kName), GameSettings::kLongestNickname));
        for (const std::string& field : StringHelper::split(fields, ','))
            if (const std::string value = card->get(field); !value.empty())
                list.setValueForKey(place + field, value);
    }
    list.setValueForKey("numFriends", count);
    send(Messages::kFriendsListed, list);
}

}
