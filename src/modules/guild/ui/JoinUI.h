#pragma once
// For players without a guild: the list of all guilds with a menu, the window to found one, and invitations.

#include "core/frames/WindowUI.h"
#include "core/ui/EditBox.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "core/ui/RankLine.h"
#include "modules/guild/Guild.h"
#include "modules/guild/GuildInfo.h"
#include "modules/guild/GuildScreens.h"

class GuildNoJoinWindowUI : public WindowUI {
public:
    using WindowUI::WindowUI;

private:
    WindowData getWindowData() override;
    void addEvents() override;
    void clearChild() override;
};

// The list of all guilds, with the bulletin of the selected one.
class GuildBrowser : public Panel {
public:
    explicit GuildBrowser(Skin skin, int flag) : Panel(std::move(skin)), flag_(flag) {}
    void onShow();

protected:
    void build() override;
    virtual void addTo(Control& /*line*/, const std::shared_ptr<GuildVo>&) {}  // further parts of a row
    virtual void refreshList();
    virtual void tapped(const std::shared_ptr<GuildVo>& guild, Vec2 at);
    void select(const GuildVo& guild);

    Child<ListView> list{this, "list"};

private:
    void showBulletin();

    Child<Label> guildName{this, "right/guildName"}, bulletin{this, "right/bulletin"};
    const int flag_;  // for CS_GUILD_LIST; 1: the player is in a guild
    GuildId chosen_{};
    bool isFirstPage_ = true;  // the rows of the first page appear one by one
};

// The list for players without a guild. A tap also opens the guild's menu.
class GuildNoJoinUI : public GuildBrowser {
public:
    explicit GuildNoJoinUI(Skin skin) : GuildBrowser(std::move(skin), 0) {}
    void onShow();

private:
    void build() override;
    void addTo(Control& line, const std::shared_ptr<GuildVo>& guild) override;
    void refreshList() override;
    void tapped(const std::shared_ptr<GuildVo>& guild, Vec2 at) override;
    void followApplication(const Event::GuildSelfApplyChange& change);

    Child<Label> empty{this, "empty"};
    Child<Button> create{this, "right/create"}, join{this, "right/join"};
};

// The menu of a guild: to apply, or to write to its master.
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
    void showPrices();
    void choose(CS_CREATE_GUILD::CostType type);
    void createGuild();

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
