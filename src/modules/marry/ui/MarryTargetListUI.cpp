/*
 * Lists the friends whom the player may ask and hands the chosen one to the marriage window.
 * askWhoIsSingle() sends a request for each friend of the other sex; recieveListInfo() rebuilds
 * the rows from what MarryInfo knows about them. onFriendDataChange() updates a row in place, and
 * a tap runs choose(), which passes the partner to ChooseTargetUI and closes the list.
 * lookForFriends() leads to the friends' chat instead.
 */
#include "modules/marry/ui/MarryTargetListUI.h"

#include "core/Client.h"
#include "core/game/Chat.h"
#include "core/ui/Fill.h"
#include "core/ui/Helpers.h"
#include "core/utils/Common.h"
#include "modules/marry/Marry.h"
#include "modules/marry/MarryInfo.h"
#include "modules/marry/ui/MarryMainUI.h"
#include "modules/master/Master.h"
#include "modules/presentFlower/PresentFlowerInterface.h"
#include "modules/settings/Settings.h"

static constexpr int textChooseTarget = 120305, textNobodyToAsk = 120304, textFindFriends = 100004;
static constexpr int textHisLevel = 100343, textHisIntimacy = 100344;
static constexpr int textNotCloseEnough = 100340, textTooYoung = 100341, textIsOffline = 100342, textIsGone = 86005;

struct MarryTargetListUI::Row : Bound {
    Child<Control> row{this, "."};
    Child<Image> head{this, "head"};
    Child<Label> name{this, "name"}, level{this, "level"}, fovar{this, "fovar"};
    Child<DisplayObject> selectimg{this, "selectimg"};
    Child<Button> flower{this, "flower"};

    // A copy, because the vector that showRow() reads from ends with recieveListInfo(), while taps
    // come later.
    FriendVo person;

    void setGray(bool gray) {
        head->shader(gray ? Shader::SHADER_TYPE_GRAY : "");
        for (Label* label : {name.get(), level.get(), fovar.get()})
            label->setFontColor(gray ? Color::GRAY : Color::WHITE);
    }
};

static bool isOfOtherSex(const FriendVo& person) { return person.sex != master().attributes().sex; }

static bool isCandidate(const FriendVo& person) {
    const MarryTargetInfo* known = MarryInfo::getInfo().getTargetInfoById(person.role_id);
    // A friend about whom nothing is known yet doesn't count as single, so he is left out until a
    // later call finds his data.
    bool isSingle = known && known->marryStatus != 1;
    // Intimacy and being online are not tested here: friends who fail in these are still listed,
    // but whyNotChosen() refuses them at the tap.
    return isSingle && isOfOtherSex(person) && person.level >= MarryDefine::MARRY_LEVEL_CONDITION();
}

// The text with the reason why that friend can't be chosen; 0: none.
static int whyNotChosen(const FriendVo& person) {
    // The first failing test decides: an offline friend with too little intimacy gets the text
    // about intimacy.
    if (person.intimate < MarryDefine::MARRY_FOVAR_CONDITION()) return textNotCloseEnough;
    if (person.level < MarryDefine::MARRY_LEVEL_CONDITION()) return textTooYoung;
    return person.isOnLine ? 0 : textIsOffline;
}

void MarryTargetListUI::build() {
    title->setString(lang(textChooseTarget));
    emptyText->setString(lang(textNobodyToAsk));
    find->setString(lang(textFindFriends));
    find->onClick = [this] { lookForFriends(); };
}

void MarryTargetListUI::onShow() {
    listen(&MarryTargetListUI::onFriendDataChange);
    listen<Event::FriendListInit>(&MarryTargetListUI::askWhoIsSingle);
    askWhoIsSingle();
}

void MarryTargetListUI::askWhoIsSingle() {
    bool hasAsked = false;
    for (const FriendVo& person : FriendInterface::getFriendList()) {
        if (!isOfOtherSex(person)) continue;
        network().sendMsg(CS_MARRY_ENGAGE{person.role_id});
        hasAsked = true;
    }
    // This tells only whether anyone was asked. recieveListInfo() decides again by the real
    // candidates.
    empty->setVisible(!hasAsked);
}

void MarryTargetListUI::recieveListInfo() {
    std::vector<FriendVo> candidates = FriendInterface::getFriendList();
    std::erase_if(candidates, std::not_fn(isCandidate));
    // Intimacy is negated to put the highest first. Ties are ordered by the id as text: with
    // intimacy 50, 80 and 50 for the ids 9, 7 and 10, the order is 7, 10, 9.
    std::ranges::sort(candidates, {}, [](const FriendVo& one) {
        return std::pair(-double(one.intimate), std::to_string(std::int64_t(one.role_id)));
    });
    empty->setVisible(candidates.empty());
    fill(*list, candidates, [this](Row& row, const FriendVo& person, int) { showRow(row, person); });
}

void MarryTargetListUI::showRow(Row& row, const FriendVo& person) {
    row.person = person;
    row.name->setString(Common::stripServerName(person.role_name));
    row.level->setString(lang(textHisLevel, person.level));
    row.fovar->setString(lang(textHisIntimacy, person.intimate));
    row.head->setTexture(Settings::getAvatarTextureUrl(person.headIcon, person.sex));
    row.selectimg->setVisible(false);
    row.setGray(!person.isOnLine);  // low intimacy greys it only in onFriendDataChange()

    // Keeps a tap on the flower from also choosing the friend in this row.
    row.flower->touchParent = false;
    row.flower->onClick = [id = person.role_id] { PresentFlowerInterface::openPresentFlowerUI(id); };
    // The row is captured by reference, so choose() sees the person as onFriendDataChange() last
    // stored him.
    onTap(*row.row, [this, &row] { choose(row); });
}

void MarryTargetListUI::onFriendDataChange(const Event::FriendDataChange& change) {
    const FriendVo* person = FriendInterface::getFriendById(change.data);
    if (!person) return;
    for (const Ref<DisplayObject>& item : list->getItems()) {
        Row& row = rowOf<Row>(*item);
        if (row.person.role_id != change.data) continue;
        row.person = *person;
        row.fovar->setString(lang(textHisIntimacy, person->intimate));
        row.setGray(whyNotChosen(*person) != 0);
    }
}

void MarryTargetListUI::choose(Row& chosen) {
    if (int why = whyNotChosen(chosen.person)) return refuse(why, MarryDefine::MARRY_FOVAR_CONDITION());
    for (const Ref<DisplayObject>& item : list->getItems()) {
        rowOf<Row>(*item).selectimg->setVisible(item.get() == chosen.row.get());
    }

    // Looked up anew, as the row's copy may be older than the friend list: he may have been
    // removed or have gone offline since.
    const FriendVo* person = FriendInterface::getFriendById(chosen.person.role_id);
    if (!person || !person->isOnLine) return refuse(textIsGone);
    auto* window = uiManager().opened<MarryMainUI>();
    if (!window) return;

    const MarryTargetInfo* known = MarryInfo::getInfo().getTargetInfoById(person->role_id);
    // A friend without data counts as having no ring; ChooseTargetUI then goes on asking.
    window->target.updateTargetInfo({person->role_id, person->role_name, person->headIcon}, known && known->ringLv > 0);
    closeUI();
}

void MarryTargetListUI::lookForFriends() {
    closeUI();
    uiManager().closeSilently(Screen::MarryMainUI);
    eventBus().dispatch(Event::OpenChatUI{ChannelType::FRIEND});
}
