/*
 * Shows the agents in one tab and swaps an agent's picture some time after its card was closed.
 * itemPressed remembers the niche and the new picture if the agent is new. The message about the
 * closed card starts a countdown, and update makes the swap when it runs out. Agents whose atlas
 * isn't on the device appear as shadows and don't react to taps.
 */
#include "game/screens/collection/Screen_VexoGallery.h"

#include "engine/files/FileManager.h"
#include "engine/files/TextManager.h"
#include "engine/render/TextureManager.h"
#include "engine/sound/SoundManager.h"
#include "game/data/FluvoGame.h"
#include "game/data/Messages.h"
#include "game/flow/Navigation.h"
#include "game/ui/ScreenIds.h"
#include "game/ui/StoryLayout.h"

#include <utility>

namespace Fluvo {

using namespace Tessaro;

namespace {

constexpr const char* kTextures = "/Fluvo/Textures/";
constexpr float kSecondsToTurn = 0.8f;
constexpr int kTurnSound = 148;
constexpr float kSlim = 0.58f;   // width of an evil agent's picture, as a fraction of its height

// Each agent has its own atlas, which may not have been downloaded yet.
bool hasPictures(const ShelfItem& agent) {
    // The atlas has to be loaded before its pictures are asked for. The check is repeated on each
    // tap, so an atlas that arrives while the screen is open is noticed.
    const std::string atlas = kTextures + ("vexo_minion_" + agent.key) + ".imagelist";
    if (!FileManager::getInstancePtr()->fileExists(atlas))
        return false;
    TextureManager::getManager()->loadAtlas(atlas);
    return true;
}

// A niche 200 high becomes 116 wide.
void makeSlim(Widget& niche) { niche.setSize({kSlim * niche.getSize().y, niche.getSize().y}); }

}

Screen_VexoGallery::Screen_VexoGallery() : ShelvesScreen(kScreenCollectibles) {}

void Screen_VexoGallery::enter() {
    FluvoGame::getInstancePtr()->logEvent("page_view", {{"location", "screen_collectibles"}});
    if (!openShelves(StoryLayout::find("/Fluvo/Data/SN_Collectibles.xml")))
        return;
    std::vector<ShelfItem> agents = ShelfItems::agents();
    for (ShelfItem& agent : agents)
        if (!hasPictures(agent)) {
            // An agent can count as owned before its pictures are there. It must not be new then,
            // or it would keep the wide niche that is meant for the normal picture.
            agent.icon = "minion_shadow_" + agent.key + ".png";
            agent.isNew = false;
        }
    // The move below empties agents, but the niches can be resized only after arrangeTabs, so a
    // copy is needed.
    const std::vector<ShelfItem> shown = agents;
    addTab("EVIL_AGENT_TITLE", std::move(agents));
    arrangeTabs(0);
    for (const ShelfItem& agent : shown)
        if (Widget* niche = nicheOf(0, agent.id); niche && !agent.isNew)
            makeSlim(*niche);
}

void Screen_VexoGallery::itemPressed(int tab, ShelfItem& agent, Widget& niche) {
    if (!agent.isOwned || !hasPictures(agent))
        return;
    const std::string card = kTextures + agent.card;
    if (std::exchange(agent.isNew, false)) {
        // This is stored at once, not after the swap. If the player leaves earlier, the next visit
        // shows the evil picture right away.
        ShelfItems::markAgentSeen(agent.id);
        removeNewMark(tab, agent);
        mTurning = &niche;
        mFace = card;
    }
    ScreenSettings::goDialogue({.heading = TextManager::getString(agent.name),
                                .words = TextManager::getString(agent.words),
                                .picture = card,
                                .turnsPicture = true,
                                .isVexo = true});
    FluvoGame::getInstancePtr()->logEvent("game_action",
                                          {{"action", "view_collectible"}, {"context", agent.card}});
}

bool Screen_VexoGallery::messageRx(Message& message) {
    // The swap waits for this message because the dialogue covers the niche until then.
    if (message.id == Messages::kCardClosed && mTurning)
        mSecondsToTurn = kSecondsToTurn;
    return false;
}

void Screen_VexoGallery::update(bool isTop, float dt) {
    ShelvesScreen::update(isTop, dt);
    // The countdown rests at 0 or below. With dt = 0.25, it goes from 0.8 to 0.55, 0.3, 0.05 and
    // -0.2, so the swap happens in the fourth update and not again in the fifth.
    if (mSecondsToTurn <= 0 || (mSecondsToTurn -= dt) > 0)
        return;
    SoundManager::getInstancePtr()->playSound(kTurnSound);
    mTurning->setTexture(0, TextureManager::getManager()->getTexture(mFace));
    // enter left this niche wide, because the agent was still new.
    makeSlim(*mTurning);
    // A niche's name is kNiche + 1000 * column + id: 2007 above kNiche means column 2 and id 7.
    // The veil over it is then found at 3 * kVeil + 7. Ids have to stay below 1000 for this.
    const int column = (mTurning->getWidgetNameAsInt() - kNiche) / 1000;
    const int id = mTurning->getWidgetNameAsInt() - kNiche - 1000 * column;
    mWidgets.removeWidget(mWidgets.getWidget(kVeil * (column + 1) + id));
}

}
