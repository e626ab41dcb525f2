/*
 * Lets the player set up and send a red packet of one configured kind. onShow() picks the config
 * row and fills the texts, and the buttons then change the count and the type through setters that
 * update the display as well. send() turns the row, the type and the count into one request, so
 * onShow() has to come before any button is used.
 */
#include "modules/chat/redPacket/RedpacketTipsUI.h"

#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/dialogs/ValidWhileSame.h"
#include "core/ui/Helpers.h"
#include "modules/chat/ChatDefine.h"
#include "modules/guild/Guild.h"
#include "modules/item/Item.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textShares = 120000, textQuestion = 120001, textToGuild = 120004, textToWorld = 120005;
static constexpr int textHandOut = 120006, textNeedsGuild = 120020, textSending = 120022;

void RedpacketTipsUI::build() {
    quantity->setString(lang(textShares));
    confirm->setString(lang(textHandOut));
    world->setString(lang(textToWorld));
    guild->setString(lang(textToGuild));
    cutBackBtn->onClick = [this] { setShares(shares_ - 1); };
    plusBtn->onClick = [this] { setShares(shares_ + 1); };
    maxBtn->onClick = [this] { setShares(row_->maxnumber); };
    world->onClick = [this] { setType(RedPacketType::world); };
    guild->onClick = [this] { chooseGuild(); };
    confirm->onClick = [this] { send(); };
}

void RedpacketTipsUI::onShow(int row) {
    row_ = &conf::player_redbag().at(row);
    std::string name = Item::getItemName(row_->item);
    title->setString(name);
    Markup colored = Item::colorName(row_->item, name);
    rttipcontent->setString(richLang(textQuestion, colored, colored, row_->id_server));
    // The kept count passes through the setter again because the limit depends on the row that has
    // just been set.
    setShares(shares_);
    setType(type_);
}

void RedpacketTipsUI::setShares(int shares) {
    // The row's maximum is applied last, so it wins over the configured minimum. With a minimum of
    // 3 and a maxnumber of 10, 0 becomes 3 and 12 becomes 10.
    shares_ = std::min(std::max(shares, conf::systemParam(ChatDefine::paramFewestShares)), row_->maxnumber);
    number->setString(shares_);
}

void RedpacketTipsUI::setType(RedPacketType type) {
    type_ = type;
    guild->getChild("onCheck")->setVisible(type == RedPacketType::guild);
    world->getChild("onCheck")->setVisible(type != RedPacketType::guild);
}

void RedpacketTipsUI::chooseGuild() {
    if (GuildInterface::getHasGuild()) setType(RedPacketType::guild);
    else refuse(textNeedsGuild);
}

void RedpacketTipsUI::send() {
    // The answer may come after the panel is gone, hence the weak reference.
    bool isSent = network().sendMsg(CS_REDBAG_SEND{type_, row_->id_server, shares_}, [screen = WeakRef(this)] {
        if (screen) screen->closeUI();
    });
    if (!isSent) return;
    say(textSending);
    closeOnceChanged(*this, [item = row_->item] {  // closes once the packet is paid, even if the answer is lost
        // Both values are watched because the server takes the item if the player has one, and
        // gold otherwise.
        return std::pair(Bag::getCntByItemTId(item), master().attributes().gold);
    });
}
