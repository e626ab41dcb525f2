/*
 * Shows who has sent flowers: the last element of gifts_ decides the name, the picture and whom
 * the buttons answer, and the other elements fill the line of other gifts. Each onShow() merges a
 * new gift into the list, redraws and sets the countdown. If the countdown ends and the screen
 * hasn't been touched since the last gift, leave() copies the list to UnseenGifts, which is kept
 * outside the window. A timer then waits for the player's return and opens the window with each of
 * these gifts. The buttons close the window without leave(), so nothing is kept then.
 */
#include "modules/presentFlower/ui/ReceFlowerUI.h"

#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/game/Chat.h"
#include "core/scene/MainScene.h"
#include "core/ui/Helpers.h"
#include "core/utils/ColorText.h"
#include "modules/item/Item.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/presentFlower/PresentFlowerDefine.h"
#include "modules/shop/Shop.h"
#include "protocol/PlayerProtocol.h"

#include <fmt/format.h>

static constexpr int textGaveYou = 71703, textChat = 71709, textGiveBack = 71710, textClosesIn = 50106;
static constexpr int textGaveToo = 71712, textManyGaveToo = 71713, textAndAlso = 71714;

void ReceFlowerUI::build() {
    chat->setString(lang(textChat));
    presentback->setString(lang(textGiveBack));
    close->onClick = [this] { closeUI(); };
    chat->onClick = [this] { chatWithGiver(); };
    presentback->onClick = [this] { giveBack(); };
}

// An item that the table doesn't have gives an empty name.
static Markup flowerName(const SC_FLOWER_ACCEPT& gift) {
    const ItemRow* flower = conf::item_data().find(gift.itemId);
    return flower ? Item::colorName(flower->id, flower->name) : Markup();
}

void ReceFlowerUI::onShow(const SC_FLOWER_ACCEPT& newest) {
    add(newest);
    // The merged gift, so itemNum is the total: after 3 flowers, 2 more of the same kind from the
    // same friend show 5. It refers into gifts_, which must not change while it is in use.
    const SC_FLOWER_ACCEPT& gift = gifts_.back();
    for (Button* answer : {&*chat, &*presentback}) setTapTarget(*answer, std::int64_t(gift.SendplayerId));
    // A RichText reads markup, so the name is escaped to appear as it is written.
    textName->setString(escapeMarkup(gift.playerName));
    textInfo->setString(richLang(textGaveYou, "", gift.itemNum, flowerName(gift)));
    bouquet->setSpriteFrameByName(fmt::format("flower.bouquet{}", PresentFlowerDefine::numberOf(gift.itemId)));
    showOthers();
    uiManager().closeUI(Screen::ShopQuickBuyUI);
    PresentFlowerInterface::rainFlowers(gift.itemId);

    setCountdown(*this, PresentFlowerDefine::CloseReceFlowerUITime, [this](int left) {
        countDown->setString(lang(textClosesIn, left));
        if (left == 0) leave();
    });
    // A touch after this moment counts as having seen the gift; leave() compares with it.
    lastGiftAt_ = milliseconds();
}

namespace {

// Gifts whose window has opened and closed while nobody touched the game.
struct UnseenGifts {
    PlayerId receiver{};
    std::vector<SC_FLOWER_ACCEPT> gifts;
    // From the first window that left gifts here. Later windows don't move it, so a single touch
    // after it ends the absence.
    std::int64_t since = 0;  // milliseconds
    double secondsAway = 0;  // since the last touch
    // Holds the timer that calls showAgainOnReturn().
    Scope untilTouch;
};

}

static bool isUntouchedSince(std::int64_t time) {
    // Both sides are milliseconds. If the time was 10 seconds ago and the last touch 12 seconds
    // ago, 10000 < 12000 holds; with a touch 4 seconds ago it doesn't.
    return double(milliseconds() - time) < 1000 * mainScene().secondsAtRest();
}

// The player counts as away if he hasn't touched the screen for a minute.
static void showAgainOnReturn() {
    constexpr double shortestAbsence = 60;
    UnseenGifts& unseen = kept<UnseenGifts>();
    // A touch starts secondsAtRest() over, so the length of the absence is noted at each tick
    // while it lasts. Once a touch has come, this test stays false and the timer only waits for
    // the receiver.
    if (isUntouchedSince(unseen.since)) {
        unseen.secondsAway = mainScene().secondsAtRest();
        return;
    }
    // The gifts wait until their receiver is in the game again.
    if (master().login().loginStatus == LOGIN_STATUS_OFFLINE || unseen.receiver != master().attributes().playerId)
        return;
    unseen.untilTouch.end();
    // The list is emptied before the windows open, so gifts that are left unseen again start a new
    // list.
    std::vector<SC_FLOWER_ACCEPT> gifts = std::exchange(unseen.gifts, {});
    // Back to 0 for the next absence. Gifts are dropped after 45 seconds away, but shown after 60.
    if (std::exchange(unseen.secondsAway, 0) < shortestAbsence) return;
    // Oldest first, so that the newest ends up last in gifts_. Windows that closed one after
    // another may have left the same flowers twice; add() sums them.
    for (const SC_FLOWER_ACCEPT& gift : gifts) uiManager().openUI(Screen::ReceFlowerUI, gift);
}

void ReceFlowerUI::leave() {
    if (isUntouchedSince(lastGiftAt_)) {
        UnseenGifts& unseen = kept<UnseenGifts>();
        PlayerId receiver = master().attributes().playerId;
        // Gifts that wait for another character are dropped.
        if (std::exchange(unseen.receiver, receiver) != receiver) unseen.gifts.clear();
        if (unseen.gifts.empty()) unseen.since = lastGiftAt_;
        unseen.gifts.insert(unseen.gifts.end(), gifts_.begin(), gifts_.end());
        // Ends a timer that is still running from an earlier window, so that only one checks the
        // list.
        unseen.untilTouch.end();
        timers().every(unseen.untilTouch, 0.5, showAgainOnReturn);
    }
    // Last, because onHide() clears gifts_.
    closeUI();
}

// The same flowers from the same friend are counted as one gift.
void ReceFlowerUI::add(SC_FLOWER_ACCEPT gift) {
    // Keeps at most one element for each giver and flower. The old one is removed and its number
    // goes to the new one at the end, so the order stays that of the latest arrival.
    auto same = std::ranges::find_if(gifts_, [&](const SC_FLOWER_ACCEPT& one) {
        return one.SendplayerId == gift.SendplayerId && one.itemId == gift.itemId;
    });
    if (same != gifts_.end()) {
        gift.itemNum += same->itemNum;
        gifts_.erase(same);
    }
    gifts_.push_back(std::move(gift));
}

void ReceFlowerUI::showOthers() {
    std::string kinds = otherKinds(), givers = otherGivers();
    others->setString(kinds + (kinds.empty() || givers.empty() ? "" : "，") + givers);
}

// Names the other flowers that the last giver has sent.
std::string ReceFlowerUI::otherKinds() const {
    std::string kinds;
    // Starts behind the newest gift, which has its own text. This needs a list that isn't empty,
    // as it is after add().
    for (auto gift = std::next(gifts_.rbegin()); gift != gifts_.rend(); ++gift) {
        if (gift->SendplayerId != gifts_.back().SendplayerId) continue;
        kinds += (kinds.empty() ? "" : "，") + richLang(textAndAlso, gift->itemNum, flowerName(*gift));
    }
    return kinds;
}

std::string ReceFlowerUI::otherGivers() const {
    constexpr int maxNames = 3;
    // The last giver stands first, so he is never named among the others and the list is one
    // longer than their number.
    std::vector<PlayerId> givers{gifts_.back().SendplayerId};
    std::string names;
    for (auto gift = gifts_.rbegin(); gift != gifts_.rend(); ++gift) {
        if (contains(givers, gift->SendplayerId)) continue;
        // The size before the insertion is 1, 2 and 3 for the first three others, who are named.
        // Further ones are only counted: five others give three names and the count 5.
        if (std::ssize(givers) <= maxNames) names += (names.empty() ? "" : "、") + gift->playerName;
        givers.push_back(gift->SendplayerId);
    }
    std::ptrdiff_t count = std::ssize(givers) - 1;
    return count == 0 ? Markup() : richLang(count > maxNames ? textManyGaveToo : textGaveToo, names, count);
}

void ReceFlowerUI::chatWithGiver() {
    eventBus().dispatch(
        Event::OpenChatUI{ChannelType::PRIVATE, {gifts_.back().SendplayerId, gifts_.back().playerName}});
    closeUI();
}

void ReceFlowerUI::giveBack() {
    uiManager().closeUI(Screen::PresentFlowerUI);
    // The giver is read before closeUI(), since hiding the window empties gifts_.
    PresentFlowerInterface::openPresentFlowerUI(gifts_.back().SendplayerId);
    closeUI();
}
