#pragma once
// For who has no guild yet: the list of all guilds with its menu, founding one, and the invitations that he has got.

#include "core/frames/WindowUI.h"
#include "core/ui/RankLine.h"
#include "modules/guild/Guild.h"
#include "modules/guild/GuildInfo.h"
#include "modules/guild/GuildScreens.h"

class GuildNoJoinWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;
    void onShow() { WindowUI::onShow(); }

private:
    WindowData getWindowData() override;
    void addEvents() override;
    void clearChild() override;
};

// Its page. A tap on a guild shows its bulletin, and a menu to apply or to write to the master.
class GuildNoJoinUI : public Panel {
public:
    using Panel::Panel;
    void onShow();

private:
    void build() override;
    void refreshList();
    void select(const GuildVo& guild);
    void showBulletin();
    void followApplication(const Event::GuildSelfApplyChange& change);
    void showGuide();

    Child<ListView> list{this, "list"};
    Child<Label> empty{this, "empty"}, guildName{this, "right/guildName"}, bulletin{this, "right/bulletin"};
    Child<Button> create{this, "right/create"}, join{this, "right/join"};
    GuildId chosen_{};
    bool isFirstPage_ = true;  // of this showing: its lines come one by one
};

class GuildControlUI : public Panel {
public:
    using Panel::Panel;
    void onShow(const GuildChoice& choice);
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

private:
    Child<Control> ui{this, "ui"};
    Child<Label> guildName{this, "ui/guildName"};
    Child<Button> apply{this, "ui/apply"}, contact{this, "ui/contact"};
};

// Two cards, for bound gold and for gold, and a name to type.
class GuildCreateUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_MASK; }

private:
    struct Offer : Bound {
        Child<Control> card{this, "."};
        Child<DisplayObject> select{this, "select"};
        Child<Label> price{this, "price"}, att{this, "att"}, def{this, "def"}, hp{this, "hp"}, num{this, "num"};
    };
    void build() override;
    void choose(CS_CREATE_GUILD::CostType type);
    void found();

    Child<Control> grade1{this, "grade1"}, grade2{this, "grade2"};
    Child<Label> limit{this, "grade1/limit"}, input{this, "input"};
    Child<Button> create{this, "create"};
    Ref<EditBox> edit_;
    CS_CREATE_GUILD::CostType costType_ = CS_CREATE_GUILD::YB;
};

class GuildInvitationListUI : public Panel {
public:
    using Panel::Panel;
    void onShow();
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE; }

private:
    void build() override;
    void refreshList();
    Child<ListView> list{this, "list"};
    Child<Button> refuseAll{this, "refuseAll"};
};
