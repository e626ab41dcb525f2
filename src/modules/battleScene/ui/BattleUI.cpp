#include "modules/battleScene/ui/BattleUI.h"

#include "core/Client.h"
#include "modules/master/Master.h"
#include "protocol/LoginProtocol.h"
#include "protocol/PlayerProtocol.h"

static constexpr double refreshSeconds = 0.5;

void BattleUI::build() { isClickThrough = true; }

void BattleUI::initLayout() {
    Panel::initLayout();
    hero->anchorToLeftTop();
    bottom->anchorToBottom();
}

void BattleUI::onShow() {
    refresh();
    every(refreshSeconds, [this] { refresh(); });
}

static std::string grouped(std::int64_t number) {       // 128,560
    std::string digits = std::to_string(number);
    for (int at = int(digits.size()) - 3; at > 0; at -= 3) digits.insert(std::size_t(at), ",");
    return digits;
}

static double percent(std::int64_t part, std::int64_t whole) {
    return whole > 0 ? 100.0 * double(part) / double(whole) : 0;
}

void BattleUI::refresh() {
    const PlayerData& player = master().attributes();
    man->setVisible(player.sex == SEX_MAN);
    woman->setVisible(player.sex != SEX_MAN);
    nameTxt->setString(player.playerName);
    fightTxt->setString("战力 " + grouped(player.fight));
    lvTxt->setString(std::to_string(player.level));
    hpTxt->setString(grouped(player.hp) + " / " + grouped(player.maxHp));
    hp->setPercent(percent(player.hp, player.maxHp));
    exp->setPercent(percent(player.exp, player.maxExp));
}
