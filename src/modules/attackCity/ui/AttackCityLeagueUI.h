#pragma once

#include "core/base/Panel.h"
#include "core/ui/ListView.h"
#include "modules/guild/GuildInfo.h"
#include "protocol/AttackCityProtocol.h"

// A guild master asks other guilds for help in the siege. Guilds that were asked or have a side come first.
class AttackCityLeagueUI : public Panel {
public:
    using Panel::Panel;
    void onShow(AttackCityDefine::InviteType type);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

    void onApplyListUpdate(const std::vector<SiegeHelper>& list);
    void onApplySuccess(GuildId id, AttackCityDefine::InviteType type);
    void onCancelApplySuccess(GuildId id, AttackCityDefine::InviteType type);
    void onAssistStateUpdate(const SC_ATTACK_CITY_ASSIST_UPDATE& packet);

private:
    struct Row;
    void build() override;
    void refreshList();
    AttackCityDefine::Side stateOf(GuildId id) const;

    Child<ListView> lvLeague{this, "lvLeague"};
    AttackCityDefine::InviteType type_{};
    std::map<GuildId, AttackCityDefine::Side> states_;  // all other guilds are IDLE_APPLY
    bool hasPage_ = false;                              // the guild list has arrived since the screen opened
};
