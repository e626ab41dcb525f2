/*
 * Fills the popups around boss fights: the dice throw, the award pool, the choice after a death
 * and the notice that an elite boss is back. Each onShow writes its texts, and those with buttons
 * or a time limit bind them there too. Taps send requests to the server, and the result of a throw
 * comes back through updateDice. The best throw and the state of a boss are read from the shared
 * WorldBossInfo, not stored here.
 */
#include "modules/boss/world/ui/BossPopups.h"

#include "config/ActivityRow.h"
#include "config/AwardRow.h"
#include "config/BossRow.h"
#include "config/ItemDefine.h"
#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/ValidWhileSame.h"
#include "core/ui/Bounce.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/boss/BossHallInterface.h"
#include "modules/boss/world/WorldBossInfo.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/shop/Shop.h"
#include "protocol/BossProtocol.h"
#include "protocol/MapProtocol.h"
#include "qkgame/define/BattleDefine.h"

static constexpr int textBestThrow = 50109007, textNoThrowYet = 50109008, textDiceEndIn = 50109009;
static constexpr int textKilledBy = 50109010, textRisesIn = 50109011, textCostsPotion = 50109012;
static constexpr int textCostsGold = 50109013;

// Rounds to the nearest second: 4.6 is shown as 5.
static std::string wholeSeconds(double seconds) { return std::to_string(std::lround(seconds)); }

void WorldBossDiceUI::initLayout() {
    Panel::initLayout();
    ui->anchorToTop();
}

void WorldBossDiceUI::onShow(int awardId, int seconds, std::int64_t begun) {
    // seconds for which other screens have delayed this one
    std::int64_t late = begun > 0 ? gameClock().getServerTime().seconds - begun : 0;
    // With 30 seconds begun at 100 and the screen opened at 112, 12 are lost and 18 remain; from
    // 130 on it closes at once. If begun is 0, the full time counts from now.
    if (late >= seconds) return closeUI();
    Awards award = conf::awardsOf(awardId);
    if (!award.empty()) prize->show(award.front());
    txtPoint->setString("?");
    showBestThrow();
    enable(*btnShake);
    btnShake->onClick = [this] {
        // The button goes dark only if the request was sent, so the player can tap again after a
        // failed send.
        if (network().sendMsg(CS_SHAKE_DICE{})) disable(*btnShake);
    };
    btnClose->onClick = [this] { closeUI(); };
    countdown(*this, *txtTime, gameClock().getServerTime() + (seconds - late),
              {.text = wholeSeconds, .onEnd = [this] { closeUI(); }, .textWithTime = textDiceEndIn});
}

void WorldBossDiceUI::updateDice(int point, bool isBest) {
    txtPoint->setString(point);
    bubbleClick(*txtPoint);
    if (isBest) audioEngineManager().playEffect(Sound::OBTAIN);
}

void WorldBossDiceUI::showBestThrow() {
    const SC_BEST_DICE& best = kept<WorldBossInfo>().bestThrow;
    // A point of 0 means that no throw is known yet.
    txtBest->setString(best.point > 0 ? lang(textBestThrow, best.playerName, best.point) : lang(textNoThrowYet));
}

void WorldBossAwardPoolUI::onShow(std::int64_t pool, const std::string& topGuild, const std::string& topPlayer) {
    txtPool->setString(pool);
    txtGuild->setString(topGuild.empty() ? lang(texts::nobody) : topGuild);
    txtPlayer->setString(topPlayer.empty() ? lang(texts::nobody) : topPlayer);
}

void WorldBossTipsUI::onShow(const SC_PLAYER_DEAD& death) {
    requireReading(*this);
    txtKiller->setString(lang(textKilledBy, death.killerName));
    offerReviveHere();
    // Runs when the wait is over, so the player is revived at the entrance without a tap.
    auto revive = [] { network().sendMsg(CS_PLAYER_RELIVE{BattleDefine::RELIVE_AT_HOME}); };
    countdown(*this, *txtTime, bossReliveWait, {.text = wholeSeconds, .onEnd = revive, .textWithTime = textRisesIn});
    // The player may have been revived while the connection was lost.
    listen<Event::EnterGameEnd>([this](auto&) {
        if (master().attributes().hp > 0) closeUI();
    });
}

void WorldBossTipsUI::offerReviveHere() {
    // Potion and price are read once, when the screen opens, so the tap acts on what the text
    // offered. The gold is read at the tap itself.
    bool hasPotion = Bag::getCntByItemTId(ItemTId::Relive) > 0;
    std::int64_t price = Shop::getPrice(ItemTId::Relive).gold.value_or(0);
    txtCost->setString(hasPotion ? lang(textCostsPotion) : lang(textCostsGold, price));
    btnHere->onClick = [hasPotion, price] {
        // A potion makes the gold irrelevant. Without one, 49 gold against a price of 50 is
        // refused here and nothing is sent.
        if (!hasPotion && master().attributes().gold < price) return refuse(texts::noGold);
        network().sendMsg(CS_PLAYER_RELIVE{BattleDefine::RELIVE_IN_PLACE});
    };
}

void ActivityBossOpenUI::onShow(int bossId) {
    constexpr int textBossIsBack = 100774;
    // Used twice: for the check on opening and for the watch that closes the notice later.
    auto isBeaten = [bossId] { return kept<WorldBossInfo>().getBossState(bossId).killed == WORLD_BOSS_STATE_DEAD; };
    if (isBeaten()) return closeUI();  // killed by others while the player was in another fight
    closeOnceChanged(*this, isBeaten);
    present(conf::activity_all().at(ACTIVITY_ID::WORLD_BOSS1).bg_res_id,
            richLang(textBossIsBack, conf::worldboss().at(bossId).lev));
    btnClose->onClick = [this] { closeUI(); };
    btnGo->onClick = [this] {
        uiManager().openUI(Screen::BossHallUI, "eliteBoss");
        closeUI();
    };
}
