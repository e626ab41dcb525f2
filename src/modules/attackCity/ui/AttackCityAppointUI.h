#pragma once

#include "core/base/Panel.h"
#include "core/ui/Button.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "protocol/AttackCityProtocol.h"

// The master of the guild that holds the city chooses a member for one of two posts.
class AttackCityAppointUI : public Panel {
public:
    using Panel::Panel;
    void onShow(AttackCityDefine::Job job);
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    struct Member;
    void build() override;
    void showMembers();
    void choose(PlayerId id, const std::string& name);
    void ask();

    Child<ListView> memberList{this, "memberList"};
    Child<Button> appoint{this, "appoint"};
    AttackCityDefine::Job job_{};
    PlayerId chosen_{};
    std::string chosenName_;
};
