/*
 * Shows how far the player has come in the guild's dungeon, and sends his requests to join, sweep,
 * cheer and claim gifts. The screen holds no progress of its own: refresh reads it from guildDup()
 * and turns it into cards, gifts and the best player's panel. onShow draws what is already known,
 * then asks the server for news, and two events cause a redraw. The flat award list is first
 * grouped into one list of tiers per wave. The gift cells are drawn from these groups, and a tap
 * on a gift that is still locked hands its tiers to GuildDupAwardTips.
 */
#include "modules/dupPages/waves/GuildDupUI.h"

#include "config/DupPageRow.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/ui/Motions.h"
#include "core/utils/Common.h"
#include "core/utils/SharedTexts.h"
#include "modules/master/EscortState.h"
#include "modules/settings/Settings.h"
#include "platform/base/Change.h"

static constexpr int textWaveNow = 13604, textLevelMissing = 70364, textLevelMet = 25018;
static constexpr int textMapNotOpen = 70157, textNothingToTake = 65026;
static constexpr int textTopName = 65037, textTopPasses = 65038, textTopBuff = 65039, textTopCheers = 65040;
static constexpr int textNotForOneself = 65035, textCheeredToday = 65036, textNobodyToCheer = 65041;
static constexpr int textNobodyYet = 50121002;
static constexpr int textTierTaken = 65030, textTierReady = 65031, textTierNeeds = 65029;
static constexpr int textGiftOfWave = 65018, textMembersPassed = 50121003;

namespace {

using Tiers = std::vector<GuildWaveAward>;

const GuildDupInfo& guildDup() { return dupInfo().guildDupInfo; }
int guildBlocks() { return int(conf::guild_duplicate().rows().size()); }

// Number of the block to fight in, counted from 1. With five waves to a block, wave 5 gives 4 / 5
// + 1 = 1 and wave 6 gives 5 / 5 + 1 = 2. A nextWave of 0 means that no wave is left, and then the
// last block counts as current.
int currentGuildBlock() {
    int wave = guildDup().nextWave;
    return wave > 0 ? (wave - 1) / DupDefine::wavesPerBlock + 1 : guildBlocks();
}

// The awards of each wave, sorted by how many members must have passed it.
std::vector<Tiers> tiersByWave(Tiers all) {
    // The grouping below compares a tier only with the group before it, so tiers of one wave must
    // be neighbours. The list came by value, so sorting it doesn't disturb the order in
    // guildDup().
    std::ranges::sort(all, {}, [](auto& tier) { return std::pair(tier.wave, tier.waveMaxPassNum); });
    std::vector<Tiers> waves;
    for (const GuildWaveAward& tier : all) {
        if (waves.empty() || waves.back().front().wave != tier.wave) waves.emplace_back();
        waves.back().push_back(tier);
    }
    return waves;
}

// One state for the whole gift. A tier that can be claimed outweighs the others, then one that is
// still locked. With tiers taken, ready and locked the gift is ready; with taken, taken and locked
// it is locked.
GuildDupAwardState stateOfWave(const Tiers& tiers) {
    using enum GuildDupAwardState;
    auto has = [&](GuildDupAwardState state) { return contains(tiers, state, &GuildWaveAward::awardState); };
    return has(enableGet) ? enableGet : has(disenableGet) ? disenableGet : alreadyGet;
}

void joinGuildDup() {
    if (EscortState::inConvoying() || EscortState::inGuarding()) refuse(texts::notWhileEscorting);
    else Dup::RequsetJoinDup(DupDefine::Guild_DupID);
}

struct GuildBlockCard : Bound {
    Child<Control> itemsize{this, "itemsize"}, dupInfoGroup{this, "dupInfoGroup"};
    Child<Image> picture{this, "itemsize/bg"}, boss{this, "itemsize/boss"};
    Child<DisplayObject> passed{this, "passed"};
    Child<Label> txtwave{this, "titleInfo/txtwave"}, todayPassNumTitle{this, "dupInfoGroup/todayPassNumTitle"};
    Child<Label> buffTitle{this, "dupInfoGroup/buffTitle"}, lvcontidion{this, "dupInfoGroup/lvcontidion"};
    Child<Label> crrentWareTitle{this, "dupInfoGroup/crrentWareTitle"};
    Child<Button> fight{this, "fight"};

    // Returns whether the player has the level for it.
    bool showWave(int wave) {
        // A wave without a row in the limit table is open from level 1.
        const GuildWaveLimitRow* limit = conf::guild_exp_monster_limit().find(wave);
        int level = limit ? limit->min_lv : 1;
        bool hasLevel = master().attributes().level >= level;
        todayPassNumTitle->setString(lang(DupText::passedToday, guildDup().passedNum));
        // The buff comes in hundredths of a percent, so 600 is shown as 6.
        buffTitle->setString(lang(DupText::buff, std::abs(guildDup().buff / 100.0)));
        crrentWareTitle->setString(lang(textWaveNow) + std::to_string(wave));
        lvcontidion->setString(lang(hasLevel ? textLevelMet : textLevelMissing, level));
        lvcontidion->setFontColor(hasLevel ? Color::WHITE : Color::RED);
        return hasLevel;
    }
};

struct GuildGiftCell : Bound {
    Child<Control> self{this, "."};
    Child<Label> wareText{this, "wareText"};
    Child<DisplayObject> available{this, "available"}, alreadyGet{this, "alreadyGet"}, norGet{this, "norGet"};

    // Needs at least one tier, since the wave number is read from the first. The tiers must be
    // sorted by the members they require, because their position decides which marker lights up.
    void show(const Tiers& tiers) {
        GuildDupAwardState state = stateOfWave(tiers);
        wareText->setString(lang(DupText::wave, tiers.front().wave));
        available->setVisible(state == GuildDupAwardState::enableGet);
        rotate(*available, 1);
        norGet->setVisible(state == GuildDupAwardState::disenableGet);
        alreadyGet->setVisible(state == GuildDupAwardState::alreadyGet);

        auto ready = std::ranges::find(tiers, GuildDupAwardState::enableGet, &GuildWaveAward::awardState);
        // Lights the marker of the first tier that can be claimed. If that is the second, ready -
        // begin is 1: it differs from 0 for GetFirst, equals 1 for GetSecond and differs from 2
        // for GetThird. Without a ready tier the three markers stay hidden.
        int tier = 0;
        for (const char* marker : {"GetFirst", "GetSecond", "GetThird"}) {
            self->getChild(marker)->setVisible(ready != tiers.end() && ready - tiers.begin() == tier++);
        }
        // The tiers are captured by copy, because updateAward builds them in a local vector that
        // is gone when the tap comes.
        onTap(*self, [tiers] { onTapped(tiers); });
    }

    // The claim names just the wave, and the server then takes each tier of it that is ready. A
    // locked gift opens the list of its tiers instead.
    static void onTapped(const Tiers& tiers) {
        switch (stateOfWave(tiers)) {
        case GuildDupAwardState::enableGet:
            return void(network().sendMsg(CS_GUILD_EXP_GET_AWARD{DupDefine::Guild_DupID, tiers.front().wave}));
        case GuildDupAwardState::disenableGet: return void(uiManager().openUI(Screen::GuildDupAwardTips, tiers));
        case GuildDupAwardState::alreadyGet: return refuse(DupText::alreadyTaken);
        }
    }
};

}

void GuildDupUI::build() {
    paintBehind(*bg, "ui/qk/qkjpg/qk.jpg.union01.jpg");
    auto drawCard = [this](Control& card, int number) { updateDupItem(card, number); };
    dupPage_ = ExpDupPage::createPage(*guildDupList, guildBlocks(), drawCard);
    followWithArrows(*dupPage_, *arrowLeft, *arrowRight);
    awardList->setDirectionHorizontal();
    awardList->setItemInterval(0);
    addBtnEffect(*sweep, DupDefine::GuildDupSweepEffectID)->setName("light");
    cheer->onClick = [] { network().sendMsg(CS_DUP_GUILD_EXP_ADD_SUPPORT{}); };
    getAwardOneKey->onClick = [] { network().sendMsg(CS_GUILD_DUP_GET_ALL{}); };
    sweep->onClick = [] { network().sendMsg(CS_GUILD_EXP_SWEEP{}); };
}

void GuildDupUI::onShow() {
    // Positions in the list count from 1, so 0 matches none of them and the list scrolls to its
    // target again after the panel is reopened.
    scrolledTo_ = 0;
    listen<Event::GuildRedDot>(&GuildDupUI::refresh);
    listen<Event::GuildDupTopRefresh>(&GuildDupUI::updateLastPlayerInfo);
    // Draws from the data at hand first, so that the panel isn't blank while the three answers are
    // on their way.
    refresh();
    network().sendMsg(CS_GUILD_EXP_INFO{});
    network().sendMsg(CS_GUILD_TOP_PLAYER_INFO{});
    network().sendMsg(CS_GUILD_EXP_AWARD_INFO{DupDefine::Guild_DupID});
}

void GuildDupUI::refresh() {
    updateDupInfo();
    updateAward();
    updateLastPlayerInfo();
}

// ---- the waves

void GuildDupUI::updateDupInfo() {
    if (guildDup().isSweep()) enable(*sweep);
    else disable(*sweep, [] { refuse(DupText::nothingToSweep); });
    sweep->getChild("light")->setVisible(guildDup().isSweep());
    int next = guildDup().nextWave;
    // The wave before the next one is the last that was passed: next 8 gives 7. With next 0 the
    // whole dungeon is done, so the count is blocks times waves per block.
    int passed = next > 0 ? next - 1 : guildBlocks() * DupDefine::wavesPerBlock;
    passNum->setString(passed > 0 ? lang(DupText::passedWave, passed) : "");
    dupPage_->jumpItem(currentGuildBlock());
}

// Draws the card of one block; number counts from 1, the rows from 0. When no wave is left, the
// last block is both current and passed: it keeps its info group but is grey like the others.
void GuildDupUI::updateDupItem(Control& node, int number) {
    GuildBlockCard& card = rowOf<GuildBlockCard>(node);
    const DupBlockRow& block = conf::guild_duplicate().rows()[std::size_t(number - 1)];
    int next = guildDup().nextWave;
    bool isCurrent = number == currentGuildBlock(), isPassed = number < currentGuildBlock() || next == 0;

    card.picture->setTextureAsync("ui/icon/dup/guild_dup/" + std::to_string(block.dup_icon_id) + ".jpg");
    card.boss->setTextureAsync(portraitOfBlock(block));
    setGrey(*card.itemsize, !isCurrent || isPassed);
    // A block's no is its last wave, so a block with no 10 covers waves 6 to 10.
    card.txtwave->setString(lang(DupText::wavesFromTo, block.no - DupDefine::wavesPerBlock + 1, block.no));
    card.passed->setVisible(isPassed);
    card.dupInfoGroup->setVisible(isCurrent);

    int refusal = isPassed ? DupText::alreadyPassed : isCurrent ? 0 : DupText::passEarlierFirst;
    // showWave also fills the labels of the current card, so it has to run even if the block is
    // passed. It then gets the block's last wave in place of 0. A missing level replaces the
    // refusal chosen above.
    if (isCurrent && !card.showWave(next != 0 ? next : block.no)) refusal = textMapNotOpen;
    card.fight->onClick = joinGuildDup;
    if (refusal == 0) enable(*card.fight);
    else disable(*card.fight, [refusal] { refuse(refusal); });
}

// ---- gifts and the best player

void GuildDupUI::updateAward() {
    std::vector<Tiers> waves = tiersByWave(guildDup().awardList);
    if (!waves.empty()) awardList->setItemNum(int(waves.size()));  // keeps the old list until the new one arrives
    for (std::size_t i = 0; i < waves.size(); ++i) rowOf<GuildGiftCell>(*awardList->getItems()[i]).show(waves[i]);

    // The list scrolls to the first gift that can be claimed, or else to the first locked one. If
    // every gift is taken it stays where it is.
    auto next = std::ranges::find(waves, GuildDupAwardState::enableGet, stateOfWave);
    if (next == waves.end()) next = std::ranges::find(waves, GuildDupAwardState::disenableGet, stateOfWave);
    int toShow = int(next - waves.begin()) + 1;
    // The end check comes first, so that the position past the end isn't stored. Comparing with
    // scrolledTo_ keeps a refresh with an unchanged target from pulling the list away from where
    // the player has moved it.
    if (next != waves.end() && changeTo(scrolledTo_, toShow)) awardList->jumpToItemOffsetTop(toShow);

    if (guildDup().hasAward()) enable(*getAwardOneKey);
    else disable(*getAwardOneKey, [] { refuse(textNothingToTake); });
    commonUI().setRedDot(*getAwardOneKey, guildDup().hasAward());
}

void GuildDupUI::updateLastPlayerInfo() {
    // Until the best player is known the panel stays hidden, and the cheer button isn't touched.
    const std::optional<GuildDupTopPlayer>& known = guildDup().TopPlayerInfo;
    passInfo->setVisible(known.has_value());
    if (!known) return;
    const GuildDupTopPlayer& top = *known;
    topName->setString(
        lang(textTopName, top.playerName.empty() ? lang(textNobodyYet) : Common::stripServerName(top.playerName)));
    topPasses->setString(lang(textTopPasses, top.passedNum));
    buffName->setString(lang(textTopBuff, top.buff / 100.0));
    cheerNumInfo->setString(lang(textTopCheers, top.cheerTimes));
    playeravater->setTextureAsync(Settings::getAvatarTextureUrl(top.playerIcon));

    CheerType state = guildDup().cheerState;
    // The player's own id is compared here as well, because the server's state for the best player
    // himself is the same as for a guild that has nobody to cheer for. This way he gets a text of
    // his own.
    bool isHimself = top.playerId == master().attributes().playerId;
    bool mayCheer = state == CheerType::enableCheer && !isHimself;
    int refusal = isHimself                          ? textNotForOneself
                  : state == CheerType::alreadyCheer ? textCheeredToday
                                                     : textNobodyToCheer;
    if (mayCheer) enable(*cheer);
    else disable(*cheer, [refusal] { refuse(refusal); });
    commonUI().setRedDot(*cheer, mayCheer);
}

// ---- the tiers of one gift

void GuildDupAwardTips::build() {
    isClickThrough = true;
    confirm->setString(lang(texts::confirm));
    confirm->onClick = [this] { closeUI(); };
    // A tap on root4 closes the panel, so touches on the button and on the rewards aren't to be
    // passed up to it.
    confirm->touchParent = reward->touchParent = false;
    onTap(*root4, [this] { closeUI(); });
}

static std::string textOfTier(const GuildWaveAward& tier) {
    if (tier.awardState == GuildDupAwardState::alreadyGet) return lang(textTierTaken);
    if (tier.awardState == GuildDupAwardState::enableGet) return lang(textTierReady);
    // A locked tier shows how many members have passed the wave and how many are needed, such as 3
    // of 5.
    return lang(textTierNeeds, tier.wavePassNum, tier.waveMaxPassNum);
}

void GuildDupAwardTips::onShow(const Tiers& tiers) {
    // The lines at the end read tiers.back(), which needs at least one tier.
    if (tiers.empty()) return closeUI();
    // Runs over the fixed places of the layout, not over the tiers, so that places left over from
    // a longer gift are emptied.
    for (std::size_t i = 0; i < DupDefine::GuildDupWaveAwardNum; ++i) {
        auto& text = *root4->getChild<Label>("awardtext" + std::to_string(i + 1));
        auto& cell = *reward->getChild<ItemGrid>("grid" + std::to_string(i + 1));
        text.setString(i < tiers.size() ? textOfTier(tiers[i]) : "");
        cell.setVisible(false);
        for (const GuildDupAwardRow& row : conf::dup_guild_award().rows()) {
            // The bounds check must stay in front, as it guards both reads of tiers[i].
            bool fits = i < tiers.size() && row.type == tiers[i].wave && row.num == tiers[i].waveMaxPassNum;
            // The cell was hidden just above, so being visible means that a matching row was
            // already found. The first row with an award wins, and its first item is shown.
            if (!fits || row.award.empty() || cell.isVisible()) continue;
            cell.setVisible(true);
            cell.show(row.award.front());
        }
    }
    // The server counts the members per wave, not per tier, so any tier of the gift would give the
    // same number.
    todayPassNum->setString(lang(textMembersPassed, tiers.back().wavePassNum));
    awardTitle->setString(lang(textGiftOfWave, tiers.back().wave));
}
