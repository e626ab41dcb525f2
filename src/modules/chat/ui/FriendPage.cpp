/*
 * Fills three lists from the data behind friendInfo(): friends, requests to become one, and
 * blocked players. show() opens the friends view, fills all three lists and listens for the events
 * that fill them again, so the buttons to the other two views need only switch what is visible.
 * Every row is drawn by PersonRow::show(), after which its list sets the handlers of its own
 * buttons. Answering and unblocking send a request first and change the local data only if it was
 * sent.
 */
#include "modules/chat/ui/FriendPage.h"

#include "core/base/TapMeaning.h"
#include "core/utils/SharedTexts.h"
#include "modules/chat/ui/ChatUI.h"
#include "modules/chat/util/ChatLinks.h"
#include "modules/friend/FriendInterface.h"
#include "modules/presentFlower/PresentFlowerInterface.h"

static constexpr int textNoRequests = 86600, textHisGuild = 86601, textRequests = 86602, textBlackList = 86603;
static constexpr int textIntimacy = 86608, textFriendCount = 86609;
static constexpr Color personNameColor{0xf8, 0xec, 0xd4}, personFactColor{0xb6, 0xa2, 0x85};

// The common parts of rows in all three lists.
struct PersonRow : Bound {
    Child<Control> row{this, "."}, head{this, "head"};
    Child<Image> headicon{this, "head/headicon"};
    Child<Label> lvlval{this, "head/lvlval"}, nametxt{this, "nametxt"};
    Child<Label> closetxt{this, "closetxt"}, grouptxt{this, "grouptxt"};  // closetxt: the intimacy
    Child<DisplayObject> vip{this, "vip"};

    // For buttons that belong to one kind of list, such as "gift" or "bringback". The name must
    // exist in that list's row.
    Button& button(const char* name) const { return *row->getChild<Button>(name); }

    void show(const FriendVo& person, bool isGrey = false) {
        // "s1.Ann" gives "Ann". Without a dot, find() returns npos and npos + 1 wraps to 0, so the
        // whole name stays.
        nametxt->setString(person.role_name.substr(person.role_name.find('.') + 1));  // without the server's name
        vip->setVisible(person.vip > 0);
        // Depends on the name's text, so it has to come after setString().
        placeRightOf(*vip, *nametxt);
        closetxt->setString(lang(textIntimacy) + std::to_string(person.intimate));
        grouptxt->setString(lang(textHisGuild) + (person.guild_name.empty() ? lang(texts::none) : person.guild_name));
        lvlval->setString(person.level);
        changeHead(*headicon, person.headIcon, person.sex);
        headicon->shader(isGrey ? Shader::SHADER_TYPE_GRAY : "");
        for (Label* label : {nametxt.get(), lvlval.get()}) label->setFontColor(isGrey ? Color::GRAY : personNameColor);
        for (Label* label : {closetxt.get(), grouptxt.get()})
            label->setFontColor(isGrey ? Color::GRAY : personFactColor);

        // A copy for the tap handler, which runs when `person` may no longer exist. Its name keeps
        // the server's part.
        ChatSender shown{.id = person.role_id,
                         .name = person.role_name,
                         .lv = person.level,
                         .guildName = person.guild_name,
                         .sex = person.sex,
                         .headIcon = person.headIcon};
        onTap(*head, [this, shown] {
            // Looked up at the tap, as the friendship may have changed since the row was filled.
            bool isFriend = FriendInterface::getFriendById(shown.id);
            ChatUtil::showSpeakerMenu(shown, head->convertToWorldSpace(head->centerInner()), isFriend);
        });
    }
};

// With nobody to list, the "detail" caption shows instead. Events refill the lists while the
// player may be looking at them, so the scroll position is kept.
template <class Show> static void fillPersons(ListView& list, const std::vector<FriendVo>& persons, Show show) {
    list.getChild("detail")->setVisible(persons.empty());
    fill(list, persons, show, {.jumpToTop = false});
}

void FriendPage::build() {
    constexpr int textAcceptAll = 132214, textNoFriends = 132208, textNobodyHere = 132217;
    window.setCaption("input/friendapplication/allconsent/label", textAcceptAll);
    window.setCaption("conent/friendlist/detail", textNoFriends);
    window.setCaption("conent/friendapplication/detail", textNobodyHere);
    window.setCaption("conent/blacklist/detail", textNobodyHere);
    application->onClick = [this] { showFriendApplyListView(); };
    blacklist->onClick = [this] { showFriendBlackListView(); };
    allconsent->onClick = [this] { answerAll(true); };
    allrefuse->onClick = [this] { answerAll(false); };
}

void FriendPage::show() {
    using namespace Event;
    window.showView(*friends, friendBar.get());
    refreshFriendList();
    // Needed even while the request view is hidden, because it also sets the badge on the friends
    // bar.
    refreshFriendApplyList();
    refreshFriendBlackList();
    listen<FriendListInit, FriendAdd, FriendDataChange, FriendRemove>(&FriendPage::refreshFriendList);
    listen<FriendListInit, FriendApplyAdd, FriendApplyRemove>(&FriendPage::refreshFriendApplyList);
    listen<BlackListInit, BlackAdd, BlackDataChange, BlackRemove>(&FriendPage::refreshFriendBlackList);
}

// Only switches the view; the rows come from show() and its listeners.
void FriendPage::showFriendApplyListView() { window.showView(*requests, requestBar.get(), lang(textRequests)); }
// This view has no input bar, hence the nullptr.
void FriendPage::showFriendBlackListView() { window.showView(*blockedPlayers, nullptr, lang(textBlackList)); }

void FriendPage::refreshFriendList() {
    const std::vector<FriendVo>& all = friendInfo().getFriendList();
    friendnumber->setString(lang(textFriendCount, all.size()));
    fillPersons(*friends, all, [this](PersonRow& row, const FriendVo& person, int) {
        ChatPartner partner{person.role_id, person.role_name};
        row.show(person, !person.isOnLine);
        row.button("chat").onClick = [this, partner] { window.forceChangeChannel(ChannelType::PRIVATE, partner); };
        row.button("gift").onClick = [partner] { PresentFlowerInterface::openPresentFlowerUI(partner.id); };
    });
}

// The request leaves the local list only if the answer was sent. Otherwise it stays and can be
// answered again.
static void answerRequest(PlayerId asker, int answer) {
    bool isSent = friendInfo().reqRespondAddFriend(asker, answer);
    if (isSent) friendInfo().removeApply(asker);
}

void FriendPage::refreshFriendApplyList() {
    const std::vector<FriendVo>& all = friendInfo().getApplyList();
    showCountBadge(*friendapplyredpt, std::ssize(all));
    fillPersons(*requests, all, [](PersonRow& row, const FriendVo& person, int) {
        row.show(person);
        row.button("consent").onClick = [id = person.role_id] { answerRequest(id, FRIEND_ACCEPT); };
        setHarmless(row.button("consent"));  // a friend can be removed again
        row.button("refuse").onClick = [id = person.role_id] { answerRequest(id, FRIEND_REFUSE); };
    });
}

void FriendPage::answerAll(bool accepts) {
    // A copy, because answerRequest() removes requests while the loop runs, which would invalidate
    // iterators into the list itself.
    std::vector<FriendVo> all = friendInfo().getApplyList();
    if (all.empty()) refuse(textNoRequests);
    for (const FriendVo& person : all) answerRequest(person.role_id, accepts);
    // Leaves the request view even if some answers could not be sent; those requests remain in the
    // list.
    window.forceChangeChannel(ChannelType::FRIEND);
}

// Like answerRequest(): a player whose unblocking could not be sent stays in the list.
static void unblock(PlayerId id) {
    if (friendInfo().reqDelBlack(id)) friendInfo().delBlack(id);
}

void FriendPage::refreshFriendBlackList() {
    fillPersons(*blockedPlayers, friendInfo().getBlackList(), [](PersonRow& row, const FriendVo& person, int) {
        row.show(person);
        row.button("bringback").onClick = [id = person.role_id] { unblock(id); };
    });
}
