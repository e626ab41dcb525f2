#include "modules/presentFlower/ui/ReceFlowerUI.h"

#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/game/Chat.h"
#include "core/ui/Helpers.h"
#include "core/utils/ColorText.h"
#include "modules/item/Item.h"
#include "modules/presentFlower/PresentFlowerDefine.h"
#include "modules/shop/Shop.h"

static constexpr int textGaveYou = 71703, textChat = 71709, textGiveBack = 71710, textClosesIn = 50106;

void ReceFlowerUI::build() {
    chat->setString(lang(textChat));
    presentback->setString(lang(textGiveBack));
    close->onClick = [this] { closeUI(); };
    chat->onClick = [this] { chatWithGiver(); };
    presentback->onClick = [this] { giveBack(); };
}

void ReceFlowerUI::onShow(const SC_FLOWER_ACCEPT& gift) {
    gift_ = gift;
    const ItemRow* flower = conf::item_data().find(gift.itemId);
    Markup flowerName = flower ? Item::colorName(flower->id, flower->name) : Markup();
    textName->setString(escapeMarkup(gift.playerName));
    textInfo->setString(richLang(textGaveYou, "", gift.itemNum, flowerName));
    uiManager().closeUI(Screen::ShopQuickBuyUI);
    PresentFlowerInterface::rainFlowers(gift.itemId);

    setCountdown(*this, PresentFlowerDefine::CloseReceFlowerUITime, [this](int left) {
        countDown->setString(lang(textClosesIn, left));
        if (left == 0) closeUI();
    });
}

void ReceFlowerUI::chatWithGiver() {
    eventBus().dispatch(Event::OpenChatUI{ChannelType::PRIVATE, {gift_.SendplayerId, gift_.playerName}});
    closeUI();
}

void ReceFlowerUI::giveBack() {
    uiManager().closeUI(Screen::PresentFlowerUI);
    PresentFlowerInterface::openPresentFlowerUI(gift_.SendplayerId);
    closeUI();
}
