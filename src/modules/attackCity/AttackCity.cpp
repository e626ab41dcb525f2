/*
 * Answers other features' questions about the siege and starts its actions. The state is read from
 * attackCityInfo(), guildInfo(), master() and other services at each call, and nothing is cached
 * here. Requests send a message and return without waiting for the answer; where conditions apply,
 * they are tested first and a refusal tells the player why.
 */
#include "modules/attackCity/AttackCity.h"

#include "config/CompanionRow.h"
#include "core/dialogs/TipsUI.h"
#include "core/net/Network.h"
#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/attackCity/AttackCityInfo.h"
#include "modules/attackCity/ExitCountdown.h"
#include "modules/attackCity/SiegeScreens.h"
#include "modules/master/EscortState.h"
#include "modules/master/Master.h"
#include "modules/playHall/PlayHall.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "protocol/PlayerProtocol.h"

using namespace AttackCityDefine;

namespace AttackCity {

// ---- for other features

void openAttackCityUI() {
    // An empty Refusal means unlocked; otherwise it holds the reason to show.
    if (PlayHall::Refusal refusal = PlayHall::whyNotUnlocked(ACTIVITY_ID::ATTACK_CITY)) return refuse(*refusal);
    uiManager().openUI(Screen::AttackCityUI);
}

void useChariotSkill() { sceneProxy().useChariotSkill(); }
bool checkParticipateAttackCity() { return attackCityInfo().getMyCamp() != NO_SIDE; }
bool isDefendCamp() { return isDefendSide(attackCityInfo().getMyCamp()); }

// No red dot while the siege's window can't be opened, such as below its level.
bool checkHasDailyAward() {
    return attackCityInfo().checkHaveDailyAward() && !PlayHall::whyNotUnlocked(ACTIVITY_ID::ATTACK_CITY);
}

bool checkHaveAttacker() { return attackCityInfo().checkHaveAttacker(); }
std::string getHoldGuildName() { return attackCityInfo().getHoldGuildName(); }

bool isFighting() {
    std::vector<GuildId> fighting = attackCityInfo().getAttackCityRelateGuildList();
    // Both parts are needed: the battle hours must be running, and the player's guild must be
    // among those involved.
    return attackCityInfo().checkInAttackTime() && contains(fighting, master().attributes().guildId);
}

bool checkIsNeedShowTitle(int titleId) {
    constexpr Job posts[] = {CASTELLAN, GENERAL, ARMYADVISER};
    return std::ranges::any_of(posts, [&](Job post) { return titleOf(post) == titleId; });
}

std::string battleTime(std::int64_t start) {
    // Month and day come from the start alone. A battle from 23:45 ends 1800 seconds later, shown
    // as 00:15 without the new date.
    engine::DateTime from = gameClock().dateTime(start), to = gameClock().dateTime(start + BATTLE_CONTINUE_TIME);
    // Gives two digits, so 5 minutes past reads 05.
    auto padded = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    return lang(ATTACK_TIME_FORMAT, from.month, from.day, padded(from.hour), padded(from.min), padded(to.hour),
                padded(to.min));
}

std::string getCarName(int worldLevel, int level) {
    const TransformationRow* car = carOf(worldLevel, level);
    return car ? car->name : "";
}

// ---- requests

void reqAttackCityEnter() {
    constexpr int textIsThere = 50106002;
    if (sceneProxy().getCurMapType() == BattleDefine::MAP_TYPE_CITY_BATTLE) return refuse(textIsThere);
    if (EscortState::inConvoyOrGuard()) return refuse(texts::notWhileEscorting);
    // Cleared only after both refusals, so a refused entry keeps the trace.
    attackCityInfo().clearTraceInfo();
    network().sendMsg(CS_ATTACK_CITY_ENTER{});
}

void exitAttackCity() {
    network().sendMsg(CS_ATTACK_CITY_EXIT{});
    uiManager().closeUI(Screen::AttackCityCDUI);
}

void openExchangeUI() {
    Side side = attackCityInfo().getMyCamp();
    // A side that passes neither test opens nothing.
    if (isAttackSide(side)) uiManager().openUI(Screen::AttackCityExhangeUI);
    if (isDefendSide(side)) uiManager().openUI(Screen::AttackCityArrowTowerUI);
}

void openInvite(const SiegeInvitation& invitation) {
    constexpr int textQuestion = 6159, textTitle = 6160, textAgree = 6161, textRefuse = 6162;
    // The type is an index into STR_INVITE_TYPE below, so other values must stop here.
    if (invitation.type != INVITE_DEFEND && invitation.type != INVITE_ATTACK) return;
    // Makes a handler for each answer. It copies the id, because the invitation is only a
    // reference and the dialog outlives this call.
    auto answers = [id = invitation.id](Answer answer) {
        return [id, answer] { network().sendMsg(CS_ATTACK_CITY_OPERATE_INVITE{id, answer}); };
    };
    // The dialog is tied to the invitation's id being in inviteList, so it doesn't depend on the
    // object passed in.
    showTips(uiManager().scope(),
             {.text = richLang(textQuestion, invitation.name, lang(STR_INVITE_TYPE[invitation.type])),
              .validWhileSame =
                  [id = invitation.id] { return contains(attackCityInfo().inviteList, id, &SiegeInvitation::id); },
              .title = lang(textTitle),
              .confirm = answers(AGREE),
              .cancel = answers(REFUSE),
              .yes = lang(textAgree),
              .no = lang(textRefuse)});
}

std::vector<Condition> getApplyConList() {
    constexpr int textMaster = 6146, textLevel = 6147, textReputation = 6148, textNotHolder = 6149;
    // Without a guild all four conditions are unmet, even the one about not holding the city, and
    // the guild's figures aren't read. With a guild, reaching a limit is enough: level 4 meets a
    // required 4.
    bool has = guildInfo().getHasGuild();
    return {{lang(textMaster), has && master().attributes().guildPosition == GUILD_POSITION_MAST},
            {lang(textLevel, monRow().level), has && guildInfo().getLvl() >= monRow().level},
            {lang(textReputation, monRow().expend), has && guildInfo().getReputationVal() >= monRow().expend},
            {lang(textNotHolder), has && attackCityInfo().getMyCamp() != HOLD}};
}

}
