/*
 * Turns a list of properties into a LevelChoice and writes one back under the same keys. A choice
 * names a level by its id, carries a draft with its own ground and things, or both.
 */
#include "game/data/levels/LevelChoice.h"

#include <algorithm>

namespace Fluvo {

namespace {

constexpr const char *kId = "NormalLevelID", *kVersion = "LevelVersion", *kFrom = "LevelOrigin",
                     *kGift = "GiftPack", *kBonus = "BonusChallenge";
constexpr const char *kSoil = "Level", *kThings = "MetaFile", *kType = "LevelType", *kCharacter = "Storyline";

// Limits the number, since links and scripts may contain any.
template <class Kind> Kind readKind(const Tessaro::PropertyList& p, const char* key, Kind last) {
    // With a last value of 2, 7 becomes 2 and -3 becomes 0.
    return Kind(std::clamp(p.getInt(key), 0, int(last)));
}

}

LevelChoice LevelChoice::of(const Tessaro::PropertyList& p) {
    LevelChoice choice{.id = p.getString(kId, p.getString("levelID")),
                       .version = readKind(p, kVersion, LevelVersion::Mystery),
                       .from = readKind(p, kFrom, LevelOrigin::Editor),
                       .gift = p.getInt(kGift, -1),
                       .bonusChallenge = p.getInt(kBonus, -1)};
    // Without an id there must still be something to play, so even an empty list gives a draft, on
    // empty ground; an id alone gives none.
    if (p.keyExists(kSoil) || choice.id.empty())
        choice.draft = LevelDraft{.soil = p.getString(kSoil, LevelDraft::kEmptyGround),
                                  .things = p.getString(kThings),
                                  .type = readKind(p, kType, kDuckRush),
                                  .character = readKind(p, kCharacter, kFerra)};
    return choice;
}

void LevelChoice::writeTo(Tessaro::PropertyList& p) const {
    p.setValueForKey(kId, id);
    p.setValueForKey(kVersion, int(version));
    p.setValueForKey(kFrom, int(from));
    p.setValueForKey(kGift, gift);
    p.setValueForKey(kBonus, bonusChallenge);
    // Draft keys that p already holds stay in it, and of() would take them for a draft.
    if (!draft)
        return;
    p.setValueForKey(kSoil, draft->soil);
    p.setValueForKey(kThings, draft->things);
    p.setValueForKey(kType, int(draft->type));
    p.setValueForKey(kCharacter, int(draft->character));
}

}
