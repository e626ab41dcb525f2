/*
 * Shows one page of players and carries out what is tapped on it: friends, requests, recent
 * partners or the black list, told apart by kind_. build has to run first, as it sets the kind and
 * the controls that the other methods use. refresh then fills the rows from the matching list of
 * friendInfo. Buttons act on their row's player, while a tap on the row itself marks him and opens
 * the menu.
 */
#include "modules/friend/ui/FriendListPage.h"

#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "core/game/Chat.h"
#include "core/ui/Button.h"
#include "core/ui/Fill.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Label.h"
#include "core/ui/ListView.h"
#include "core/utils/SharedTexts.h"
#include "modules/settings/Settings.h"

static constexpr Color onlineColor{0, 255, 0}, offlineColor{77, 78, 83};

struct FriendListPage::Row : Bound {
    Child<Control> row{this, "."};
    Child<Image> headicon{this, "headicon"};
    Child<Label> txtname{this, "txtname"}, txtguildname{this, "txtguildname"};
    Child<Label> txtlvl{this, "txtlvl"}, txtintimate{this, "txtintimate"};
    Child<DisplayObject> vipflag{this, "vipflag"};

    // The player shown at the moment. The tap handler is bound once and reads this field, so it
    // follows when the row gets another player.
    FriendVo vo;
    bool hearsTaps = false;

    void setGray(bool gray) {
        headicon->shader(gray ? Shader::SHADER_TYPE_GRAY : "");
        for (Label* label : {txtname.get(), txtintimate.get(), txtguildname.get()}) {
            label->setFontColor(gray ? offlineColor : onlineColor);
        }
    }
};

void FriendListPage::build(FriendDefine::TabBar kind, DisplayObject& page, const char* emptyTip) {
    kind_ = kind;
    page_ = &dynamic_cast<Control&>(page);
    // The pointers lead into the page and don't own its controls, so the page has to outlive them.
    list_ = &*page_->getChild<ListView>("list");
    emptyTip_ = &*page_->getChild(emptyTip);
}

const FriendInfo::List& FriendListPage::players() const {
    switch (kind_) {
    case FriendDefine::FRIEND: return friendInfo().getFriendList();
    case FriendDefine::APPLY: return friendInfo().getApplyList();
    case FriendDefine::RECENT: return friendInfo().getRecentList();
    default: return friendInfo().getBlackList();
    }
}

// ---- rows

void FriendListPage::refresh() {
    emptyTip_->setVisible(players().empty());
    // Without jumpToTop, a refresh leaves the list where it was scrolled, for example when a row
    // is tapped.
    fill(*list_, players(), [this](Row& row, const FriendVo& player, int) { showRow(row, player); },
         {.jumpToTop = false});
}

void FriendListPage::showRow(Row& row, const FriendVo& player) {
    row.vo = player;
    row.vipflag->setVisible(player.vip > 0);
    showShortened(*row.txtname, player.role_name);
    row.txtguildname->setString(player.guild_name.empty() ? lang(texts::nobody) : player.guild_name);
    row.txtintimate->setString(player.intimate);
    row.txtlvl->setString(player.level);
    row.headicon->setTexture(Settings::getAvatarTextureUrl(player.headIcon, player.sex));
    wireButtons(*row.row, player);
    // Requests end here: their rows aren't grayed or marked as chosen, and a tap beside the
    // buttons does nothing.
    if (kind_ == FriendDefine::APPLY) return;

    row.setGray(!player.isOnLine);
    row.row->getChild("itembg")->setVisible(player.role_id == chosen_);
    // showRow runs again for the same row at each refresh, so the flag keeps the handler from
    // being bound repeatedly.
    if (!row.hearsTaps) {
        row.hearsTaps = true;
        // Passes a copy, because choose calls refresh, which overwrites row.vo while choose is
        // still using its player.
        bindClickEvent(*row.row, [this, &row](const TouchRecord& touch) { choose(FriendVo(row.vo), touch.p); });
    }
}

// The rows of each page have some of these buttons.
void FriendListPage::wireButtons(Control& row, const FriendVo& player) const {
    auto wire = [&](const char* name, Call<void()> run) {
        auto button = row.getChild<Button>(name);
        // A button that this page's rows lack is skipped, so one set of calls serves all the
        // kinds.
        if (!button) return;
        button->touchParent = false;
        // Replaced each time the row is shown, so the id held by the handler belongs to the player
        // now in the row.
        button->onClick = std::move(run);
    };
    PlayerId id = player.role_id;
    wire("check", [id] { runPlayerAction(PlayerMenu::CheckInfo, {.playerId = id}); });
    wire("privatechat",
         [id, name = player.role_name] { eventBus().dispatch(Event::OpenChatUI{ChannelType::PRIVATE, {id, name}}); });
    wire("agree", [id] { answer(id, FRIEND_ACCEPT); });
    if (DisplayObject* agree = row.getChild("agree")) setHarmless(*agree);  // can be undone by removing the friend
    wire("refuse", [id] { answer(id, FRIEND_REFUSE); });
    wire("remove", [this, id] { remove(id); });

    if (kind_ == FriendDefine::FRIEND && client().config.IsBanshu) {
        row.getChild("check")->setVisible(false);
        row.getChild("checklabel")->setVisible(false);
    }
}

// ---- actions

static std::vector<PlayerMenu> menuOf(FriendDefine::TabBar page) {
    using enum PlayerMenu;
    if (page == FriendDefine::FRIEND) return {PresentFlower, BlackName, FriendDel, CopyName};
    if (page == FriendDefine::RECENT) return {BlackName, FriendDel, CopyName, PresentFlower};
    return {BlackName, FriendDel, CopyName};
}

void FriendListPage::choose(const FriendVo& player, Vec2 at) {
    // Set before the refresh, because showRow compares each row with it to move the mark.
    chosen_ = player.role_id;
    refresh();
    showPlayerMenyUI({.at = at,
                      .playerId = player.role_id,
                      .playerName = player.role_name,
                      .btnList = menuOf(kind_),
                      .playerLv = player.level,
                      .guildName = player.guild_name,
                      .headIcon = Settings::getSmallAvatarTextureUrl(player.headIcon, player.sex)});
}

// Null if nobody is chosen or the chosen player has left the list since; chosen_ itself isn't
// reset then.
const FriendVo* FriendListPage::chosen() const { return findIn(players(), chosen_, &FriendVo::role_id); }

void FriendListPage::remove(PlayerId id) const {
    if (kind_ == FriendDefine::FRIEND) {
        // The entry goes from the client's list only if the request reports success, so offline
        // the friend stays visible. The black list works alike, while recent partners are known to
        // the client alone and need no request.
        if (friendInfo().reqDelFriend(id)) friendInfo().delFriend(id);
    } else if (kind_ == FriendDefine::RECENT) {
        friendInfo().delRecentChat(id);
    } else if (kind_ == FriendDefine::BLACK) {
        if (friendInfo().reqDelBlack(id)) friendInfo().delBlack(id);
    }
}

void FriendListPage::answer(PlayerId asker, int answer) {
    // If the answer can't be given, the request stays in the list and can be answered later.
    if (friendInfo().reqRespondAddFriend(asker, answer)) friendInfo().removeApply(asker);
}
