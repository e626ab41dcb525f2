#include "modules/presentFlower/ui/ReceFlowerUI.h"

#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/base/Haste.h"
#include "core/game/Chat.h"
#include "core/ui/Helpers.h"
#include "core/utils/ColorText.h"
#include "modules/item/Item.h"
#include "modules/presentFlower/PresentFlowerDefine.h"
#include "modules/shop/Shop.h"

static constexpr int textGaveYou = 71703, textChat = 71709, textGiveBack = 71710, textClosesIn = 50106;
static constexpr int textGaveToo = 71712, textManyGaveToo = 71713, textAndAlso = 71714;

void ReceFlowerUI::build() {
    chat->setString(lang(textChat));
    presentback->setString(lang(textGiveBack));
    close->onClick = [this] { closeUI(); };
    chat->onClick = [this] { chatWithGiver(); };
    presentback->onClick = [this] { giveBack(); };
}

static Markup flowerName(const SC_FLOWER_ACCEPT& gift) {
    const ItemRow* flower = conf::item_data().find(gift.itemId);
    return flower ? Item::colorName(flower->id, flower->name) : Markup();
}

void ReceFlowerUI::onShow(const SC_FLOWER_ACCEPT& newest) {
    add(newest);
    const SC_FLOWER_ACCEPT& gift = gifts_.back();
    for (Button* answer : {&*chat, &*presentback}) actsOn(*answer, std::int64_t(gift.SendplayerId));
    textName->setString(escapeMarkup(gift.playerName));
    textInfo->setString(richLang(textGaveYou, "", gift.itemNum, flowerName(gift)));
    showOthers();
    uiManager().closeUI(Screen::ShopQuickBuyUI);
    PresentFlowerInterface::rainFlowers(gift.itemId);

    setCountdown(*this, PresentFlowerDefine::CloseReceFlowerUITime, [this](int left) {
        countDown->setString(lang(textClosesIn, left));
        if (left == 0) closeUI();
    });
}

// The same flowers from the same friend are one gift.
void ReceFlowerUI::add(SC_FLOWER_ACCEPT gift) {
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

// Of the one who is named.
std::string ReceFlowerUI::otherKinds() const {
    std::string kinds;
    for (auto gift = std::next(gifts_.rbegin()); gift != gifts_.rend(); ++gift) {
        if (gift->SendplayerId != gifts_.back().SendplayerId) continue;
        kinds += (kinds.empty() ? "" : "，") + richLang(textAndAlso, gift->itemNum, flowerName(*gift));
    }
    return kinds;
}

std::string ReceFlowerUI::otherGivers() const {
    constexpr int mostNames = 3;
    std::vector<PlayerId> givers{gifts_.back().SendplayerId};
    std::string names;
    for (auto gift = gifts_.rbegin(); gift != gifts_.rend(); ++gift) {
        if (std::ranges::count(givers, gift->SendplayerId) > 0) continue;
        if (std::ssize(givers) <= mostNames) names += (names.empty() ? "" : "、") + gift->playerName;
        givers.push_back(gift->SendplayerId);
    }
    std::ptrdiff_t count = std::ssize(givers) - 1;
    return count == 0 ? Markup() : richLang(count > mostNames ? textManyGaveToo : textGaveToo, names, count);
}

void ReceFlowerUI::chatWithGiver() {
    eventBus().dispatch(
        Event::OpenChatUI{ChannelType::PRIVATE, {gifts_.back().SendplayerId, gifts_.back().playerName}});
    closeUI();
}

void ReceFlowerUI::giveBack() {
    uiManager().closeUI(Screen::PresentFlowerUI);
    PresentFlowerInterface::openPresentFlowerUI(gifts_.back().SendplayerId);
    closeUI();
}
