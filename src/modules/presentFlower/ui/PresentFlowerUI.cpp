/*
 * Lets the player choose a flower, a friend and a count, and sends the gift to the server.
 * onShow() turns the FlowerChoice into a selection and fills the flowers and the list of friends,
 * which later events of the bag and the friends keep up to date. selectFlower_ and selectPlayer_
 * hold the selection, with 0 and PlayerId::None for nothing chosen. A change of the flower or of
 * its stock goes through resetCount(), so the count fits what the player owns when send() reads
 * it.
 */
#include "modules/presentFlower/ui/PresentFlowerUI.h"

#include "config/SocialRows.h"
#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/ui/Fill.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/utils/SharedTexts.h"
#include "modules/item/Item.h"
#include "modules/item/Tips.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Bag.h"
#include "modules/settings/Settings.h"
#include "modules/shop/Shop.h"

using namespace PresentFlowerDefine;

static constexpr int textIntimacy = 71701, textNoFriends = 71706, textGiveFlowers = 71707, textGive = 71708;
static constexpr int textChooseFlower = 120325, textIntimacyGiven = 120327, textMaximum = 120003;
static constexpr int textChooseFriend = 100420;
static constexpr Color noneOwnedColor{255, 30, 30};

struct PresentFlowerUI::Flower : Bound {
    Child<Control> card{this, "."};
    Child<ItemGrid> flowerIcon{this, "flowerIcon"};
    Child<Label> name{this, "name"}, intimacy{this, "intimacy"}, number{this, "number"};
    Child<DisplayObject> selectimg{this, "selectimg"};
};

struct PresentFlowerUI::FriendRow : Bound {
    Child<Control> row{this, "."};
    Child<Image> headsp{this, "headcon/headsp"};
    Child<Label> nametext{this, "nametext"}, leveltex{this, "leveltex"}, fovar{this, "fovar"};
    Child<DisplayObject> selectimg{this, "selectimg"};
};

void PresentFlowerUI::build() {
    title->setString(lang(textGiveFlowers));
    nofriendTips->setString(lang(textNoFriends));
    subhead->setString(lang(textChooseFlower));
    max->setString(lang(textMaximum));
    btnSend->setString(lang(textGive));

    // The item ids of the three flowers follow each other, which the loops in this screen rely on.
    for (int itemTId = Flower1ID; itemTId <= Flower3ID; ++itemTId) buildFlower(itemTId);
    count_.build(*minus, *add, *max, *txtinput);
    btnSend->onClick = [this] { send(); };
}

PresentFlowerUI::Flower& PresentFlowerUI::flower(int itemTId) const {
    // The cards are numbered from 1 like the kinds: 17010002 gives "flower2".
    return rowOf<Flower>(*getChild("flower" + std::to_string(numberOf(itemTId))));
}

void PresentFlowerUI::buildFlower(int itemTId) {
    Flower& shown = flower(itemTId);
    shown.flowerIcon->setIcon(itemTId);
    // The icon lets touches through to the card, so that a tap on it selects the flower like a tap
    // beside it.
    shown.flowerIcon->setTouchable(false);
    Item::showName(*shown.name, itemTId);
    shown.intimacy->setString(lang(textIntimacyGiven, conf::flowers().at(numberOf(itemTId)).friend_intimacy));
    onTap(*shown.card, [this, itemTId] { touchFlower(itemTId); });
}

static std::vector<FriendVo> sortedFriends() {
    std::vector<FriendVo> all = FriendInterface::getFriendList();
    // Friends who are online come first, then the closest ones; vip, level and fight decide
    // between equals. The tuple is compared from left to right, the greater one first, and full
    // ties keep the order of the friend list.
    std::ranges::stable_sort(all, std::greater(), [](const FriendVo& one) {
        return std::tuple(one.isOnLine, one.intimate, one.vip, one.level, one.fight);
    });
    return all;
}

void PresentFlowerUI::onShow(const FlowerChoice& choice) {
    friends_ = sortedFriends();
    selectPlayer_ = PlayerId::None;
    selectFlower_ = 0;
    if (choice.itemTId >= Flower1ID && choice.itemTId <= Flower3ID) {
        selectFlower_ = choice.itemTId;
        if (!friends_.empty()) selectPlayer_ = friends_.front().role_id;
    } else if (FriendInterface::getFriendById(choice.playerId)) {
        selectFlower_ = PresentFlowerInterface::FlowerRecommend();
        selectPlayer_ = choice.playerId;
    }

    showOwnedFlowers();
    // The jump waits until the list has been filled, because the friend's row may not exist
    // earlier. A place of 0 means that the selected player isn't in the list.
    showFriends([this] {
        if (int place = placeIn(friends_, selectPlayer_, &FriendVo::role_id)) playerlist->jumpToItem(place);
    });

    // other new items mustn't reset the chosen count
    listen<Event::BagRefresh>([this](const Event::BagRefresh& change) {
        for (int itemTId = Flower1ID; itemTId <= Flower3ID; ++itemTId) {
            if (change.concerns(itemTId)) return showOwnedFlowers();
        }
    });
    listen<Event::FriendDataChange>(&PresentFlowerUI::updateFovar);
    listen<Event::FriendAdd>([this](const Event::FriendAdd& added) {  // the player's friend request was accepted
        // A new friend needs a row of his own, so the list is built and sorted again. He is
        // selected only if nobody was, for example when the first friend is made while the screen
        // is open.
        friends_ = sortedFriends();
        if (selectPlayer_ == PlayerId::None) selectPlayer_ = added.data;
        showFriends();
    });
    listen<Event::FriendListInit>([this, choice](const auto&) {  // after a lost connection the player's choice stays
        // If the selected friend isn't in the new list, the screen opens again with its first
        // choice and selects anew.
        if (FriendInterface::getFriendById(selectPlayer_)) updateFovar();
        else PresentFlowerInterface::openPresentFlowerUI(choice);
    });
}

// ---- flowers

void PresentFlowerUI::showOwnedFlowers() {
    for (int itemTId = Flower1ID; itemTId <= Flower3ID; ++itemTId) {
        std::int64_t owned = Bag::getCntByItemTId(itemTId);
        flower(itemTId).number->setString(owned);
        flower(itemTId).number->setFontColor(owned > 0 ? flowerNumColor : noneOwnedColor);
    }
    // The stock has changed, so the limit of the count has to be set again, which also takes the
    // count back to 1.
    chooseFlower(selectFlower_);
}

void PresentFlowerUI::touchFlower(int itemTId) {
    // The first tap selects a flower; a tap on the selected one shows its tip.
    if (itemTId == selectFlower_) Item::showItemTipUI({.itemTId = itemTId, .showCnt = Bag::getCntByItemTId(itemTId)});
    chooseFlower(itemTId);
}

void PresentFlowerUI::chooseFlower(int chosen) {
    selectFlower_ = chosen;
    for (int itemTId = Flower1ID; itemTId <= Flower3ID; ++itemTId) {
        flower(itemTId).selectimg->setVisible(itemTId == chosen);
    }
    resetCount();
}

void PresentFlowerUI::resetCount() {
    // The limit is set before the count. With 2000 flowers owned it's 999, with 3 it's 3.
    count_.setMax(std::min<std::int64_t>(Bag::getCntByItemTId(selectFlower_), maxAtOnce));
    count_.set(1);
}

void PresentFlowerUI::onCountChanged() {
    // Each steady tap gives a flower. After several at once, the count is 1 again: the player has to see that first.
    bool hasAny = Bag::getCntByItemTId(selectFlower_) > 0;  // without a flower the button opens the shop
    // The target tells what a tap would do now. 0 differs from the count of a gift, so quick taps
    // that use up the last flower don't go on into the shop.
    setTapTarget(*btnSend, hasAny ? count_.get() : 0);
}

// ---- friends

void PresentFlowerUI::showFriends(Call<void()> onDone) {
    nofriendTips->setVisible(friends_.empty());
    // The list keeps its scroll position, since it's filled again at each tap on a friend.
    fill(*playerlist, friends_, [this](FriendRow& row, const FriendVo& person, int) { showFriend(row, person); },
         {.jumpToTop = false, .onDone = std::move(onDone)});
}

void PresentFlowerUI::showFriend(FriendRow& row, const FriendVo& person) {
    showShortened(*row.nametext, person.role_name);
    row.leveltex->setString(lang(texts::level, person.level));
    row.fovar->setString(lang(textIntimacy, person.intimate));
    row.headsp->setTexture(Settings::getAvatarTextureUrl(person.headIcon, person.sex));
    row.headsp->shader(person.isOnLine ? "" : Shader::SHADER_TYPE_GRAY);
    row.selectimg->setVisible(person.role_id == selectPlayer_);
    // The id is captured by value: person refers to an element of friends_, which a new friend
    // causes to be replaced.
    onTap(*row.row, [this, id = person.role_id] {
        selectPlayer_ = id;
        showFriends();
    });
}

void PresentFlowerUI::updateFovar() {
    // Only the contents are renewed, not the order, so rows don't move while the player is
    // choosing. Somebody who is no longer a friend keeps his last known data here.
    for (FriendVo& shown : friends_) {
        if (const FriendVo* now = FriendInterface::getFriendById(shown.role_id)) shown = *now;
    }
    showFriends();
}

void PresentFlowerUI::send() {
    auto* receiver = findIn(friends_, selectPlayer_, &FriendVo::role_id);
    if (!receiver) return refuse(textChooseFriend);
    if (selectFlower_ == 0) return refuse(textChooseFlower);
    // Without a flower the count is still 1, which is more than the 0 owned, so the shop offers
    // one.
    if (count_.get() > Bag::getCntByItemTId(selectFlower_)) return Shop::quickBuy(selectFlower_, 1);
    // This comes after the checks, so a refusal or the way to the shop doesn't use up gift_. If
    // take() fails, no message is sent.
    if (!gift_.take()) return;
    // The server expects the kind of flower from 1 to 3 instead of the item id, and finds the
    // receiver by name.
    network().sendMsg(CS_FLOWER_WOO{
        .flower = numberOf(selectFlower_), .count = int(count_.get()), .receiverName = receiver->role_name});
}
