/*
 * Shows a menu of actions on a player and runs the tapped one through a table that other features
 * fill. showPlayerMenyUI() first strikes out the actions that don't apply, asks for an unknown
 * level, and opens the panel; the answer comes back through tellPlayerMenu() and completes the
 * card. A tap closes the menu and then looks up the action. The table and the functions set from
 * outside are kept apart from the panel, so they can be set before a menu exists.
 */
#include "core/dialogs/PlayerMenuUI.h"

#include "core/Kept.h"
#include "core/dialogs/PlayerMenuCard.h"
#include "core/dialogs/Popup.h"
#include "core/ui/Button.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Pieces.h"
#include "core/utils/SharedTexts.h"

static constexpr float rowPitch = 68;

static int captionOf(PlayerMenu action) {
    switch (action) {
    case PlayerMenu::CheckInfo: return 50101031;      // 查看资料
    case PlayerMenu::PrivateChat: return 50101032;    // 私聊
    case PlayerMenu::AddFriend: return 50101033;      // 加为好友
    case PlayerMenu::BlackName: return 50101034;      // 加黑名单
    case PlayerMenu::PresentFlower: return 50101035;  // 赠送鲜花
    case PlayerMenu::CopyName: return 50101036;       // 复制名字
    case PlayerMenu::InviteGuild: return 50101037;    // 邀请入帮
    case PlayerMenu::GuildPosition: return 50101038;  // 任命职位
    case PlayerMenu::GuildKickOut: return 50101039;   // 请出帮派
    case PlayerMenu::FriendDel: return 50101040;      // 删除好友
    case PlayerMenu::Demise: return 50101041;         // 转让帮主
    }
    // Without a default above, compilers can warn of an enum value that lacks a caption; other
    // values fail here.
    fail("no caption for the menu action " + std::to_string(int(action)));
}

struct MenuAction {
    Call<void(const PlayerMenuData&)> run;
    Call<bool(PlayerId)> isDone;
};
using MenuActions = std::map<PlayerMenu, MenuAction>;
static MenuActions& actions() { return kept<MenuActions>(); }

void addPlayerMenuAction(PlayerMenu action, Call<void(const PlayerMenuData&)> run, Call<bool(PlayerId)> isDone) {
    // try_emplace() keeps the first handler, so a second registration fails and replaces nothing.
    bool isNew = actions().try_emplace(action, MenuAction{std::move(run), std::move(isDone)}).second;
    require(isNew, "two features handle the menu action " + std::to_string(int(action)));
}

bool isPlayerActionDone(PlayerMenu action, PlayerId player) {
    auto* known = findIn(actions(), action);
    // An action without a handler or without isDone counts as not done, so it stays in the menu.
    return known && known->isDone && known->isDone(player);
}

void runPlayerAction(PlayerMenu action, const PlayerMenuData& player) {
    auto* known = findIn(actions(), action);
    if (!known) refuse(texts::functionNotOpenYet);
    else known->run(player);
}

class PlayerMenuUI : public Panel {
public:
    using Panel::Panel;
    unsigned uiEffect() override { return UI_EFFECT_TOUCHCLOSE_TRANSPARENT; }

    void onShow(const PlayerMenuData& player) {
        player_ = player;
        showCard();
        fillButtons();
        // Must follow fillButtons(), which sets the height. The menu hangs from the given point:
        // at y = 560 and with a height of 400, its lower edge is at 160, unless the window's
        // limits move it.
        placeInWindow(*content, player.at - Vec2{0, content->getContentSize().height});
    }

    void tell(const PlayerMenuData& data) {
        // A late answer may belong to a player whose menu has since been replaced.
        if (data.playerId != player_.playerId) return;
        player_.playerLv = data.playerLv;
        player_.guildName = data.guildName;
        if (player_.headIcon.empty()) player_.headIcon = data.headIcon;
        showCard();
    }

    const PlayerMenuData& player() const { return player_; }

private:
    void build() override {
        level->setHAlign();
        closeBtn->onClick = [this] { closeUI(); };
        // Saved here, because fillButtons() removes these two buttons from the layout. The size
        // and position below are kept too, so that each filling starts from the layout's values
        // and the growth doesn't add up.
        for (const char* side : {"1", "2"}) models_.push_back(buttons->getChild(side)->getSkin());
        sizeOfOneRow_ = content->getContentSize();
        cardPosition_ = card->getPosition();
    }

    void showCard() {
        name->setString(player_.playerName);
        level->setString(player_.playerLv > 0 ? std::to_string(player_.playerLv) : "");
        levelSeal->setVisible(player_.playerLv > 0);
        constexpr int textGuild = 50101042, textNoGuild = 50101043;
        // At level 0 the guild stays blank, as it may just be unknown; a known level without a
        // guild name gives the text for having none.
        guild->setString(!player_.guildName.empty() ? lang(textGuild, player_.guildName)
                         : player_.playerLv         ? lang(textNoGuild)
                                                    : "");
        // A slash marks a picture file; other names are sprite frames.
        if (player_.headIcon.find('/') != std::string::npos) head->setTexture(player_.headIcon);
        else head->setSpriteFrameByName(player_.headIcon.empty() ? "icon.hero" : player_.headIcon);
    }

    // The window grows with the buttons; the card stays at its top.
    void fillButtons() {
        buttons->removeAllChildren();
        // Two buttons share a row: 5 buttons need (5 + 1) / 2 = 3 rows, which is 2 * 68 = 136 more
        // height. An empty list still keeps one row.
        int count = int(player_.btnList.size()), rows = std::max(1, (count + 1) / 2);
        float more = rowPitch * float(rows - 1);
        for (int i = 0; i < count; ++i) {
            auto button = create<Button>(models_[std::size_t(i % 2)]);
            button->setName(std::to_string(i + 1));
            buttons->addChild(button);
            // Rows are filled from the top: with 136 more, buttons 0 and 1 go up by 136, and
            // button 4 stays at its model's height.
            button->setPositionDelta(0, more - rowPitch * float(i / 2));
            PlayerMenu action = player_.btnList[std::size_t(i)];
            button->setString(lang(captionOf(action)));
            button->label()->setHAlign();
            button->onClick = [this, action] { act(action); };
        }
        content->setContentSize({sizeOfOneRow_.width, sizeOfOneRow_.height + more});
        fitBackground(*background, content->getContentSize());
        card->setPosition(cardPosition_ + Vec2{0, more});
        buttons->setContentSize({buttons->getSkin()->width, buttons->getSkin()->height + more});
    }

    // Closes the menu first, as the action may open another screen.
    void act(PlayerMenu action) {
        // A copy, so that nothing of the panel is needed once it is closed.
        PlayerMenuData player = player_;
        closeUI();
        runPlayerAction(action, player);
    }

    Child<Control> content{this, "content"}, card{this, "content/infoCon"}, buttons{this, "content/btnCon"};
    Child<Image9> background{this, "content/qk.bg06"};
    Child<Button> closeBtn{this, "content/infoCon/closeBtn"};
    Child<Image> head{this, "content/infoCon/headImg"}, levelSeal{this, "content/infoCon/qk.img.grade03"};
    Child<Label> name{this, "content/infoCon/nameTxt"}, guild{this, "content/infoCon/guildTxt"};
    Child<Label> level{this, "content/infoCon/lvTxt"};

    PlayerMenuData player_;
    std::vector<Skin> models_;
    Size sizeOfOneRow_;
    Vec2 cardPosition_;
};

namespace {
struct OwnId {
    Call<PlayerId()> id;
};
struct UnknownPlayer {
    Call<void(PlayerId)> ask;
};
}

void setOwnPlayerId(Call<PlayerId()> id) { kept<OwnId>().id = std::move(id); }

void setPlayerLevelRequest(Call<void(PlayerId)> ask) { kept<UnknownPlayer>().ask = std::move(ask); }

void tellPlayerMenu(const PlayerMenuData& data) {
    // The cast relies on addPlayerMenuUI(), which registers this class for the screen. Without an
    // open menu the answer is dropped.
    if (auto* menu = static_cast<PlayerMenuUI*>(uiManager().getOpenedUI(Screen::PlayerMenuUI))) menu->tell(data);
}

static bool needsOtherPlayer(PlayerMenu action) {
    return action != PlayerMenu::CheckInfo && action != PlayerMenu::CopyName;
}

void showPlayerMenyUI(PlayerMenuData player) {
    const Call<PlayerId()>& himself = kept<OwnId>().id;
    // Until setOwnPlayerId() is called, nobody counts as the player himself, and this filter is
    // skipped.
    if (himself && player.playerId == himself()) std::erase_if(player.btnList, needsOtherPlayer);
    std::erase_if(player.btnList, [&](PlayerMenu action) { return isPlayerActionDone(action, player.playerId); });
    const Call<void(PlayerId)>& ask = kept<UnknownPlayer>().ask;
    // The answer has to come after the menu is opened below, as tellPlayerMenu() finds no menu for
    // it earlier.
    if (ask && player.playerLv == 0) ask(player.playerId);
    uiManager().openUI(Screen::PlayerMenuUI, std::move(player));
}

PlayerId getCurPlayerId() {
    auto* menu = static_cast<PlayerMenuUI*>(uiManager().getOpenedUI(Screen::PlayerMenuUI));
    return menu ? menu->player().playerId : PlayerId::None;
}

void addPlayerMenuUI(UIManager& manager) {
    using enum PlayerMenu;
    manager.add<PlayerMenuUI>(Screen::PlayerMenuUI, {.layout = "common/PlayerMenuUISkin"},
                              {.at = {420, 560},
                               .playerId = PlayerId(900001),
                               .playerName = "东方月初",
                               .btnList = {CheckInfo, PrivateChat, AddFriend, BlackName, CopyName, InviteGuild},
                               .playerLv = 86,
                               .guildName = "流云山庄"});
}
