/*
 * Fills two lists: the kinds of red packet that can be sent, and the packets that wait or were
 * taken. show() selects the first tab, draws both lists from data the client already has and asks
 * the server for the panel. After that, RefreshRedPacketPanel redraws the records and BagRefresh
 * the kinds. Taps open a window or, for a taken packet, ask the server for its logs.
 */
#include "modules/chat/ui/RedPacketPage.h"

#include "config/ChatRow.h"
#include "config/SystemParamRow.h"
#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "modules/chat/redPacket/RedPacketInfo.h"
#include "modules/chat/ui/ChatUI.h"
#include "modules/item/Item.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textSend = 120029, textGrab = 100562, textGrabbed = 132805;
static constexpr int textOwned = 120021, textNeedsLevel = 120031, textTooLittleGold = 120017;
static constexpr int textGuildPacket = 120023, textPayPacket = 120024, textFestivalPacket = 132719, textPacket = 120014;

struct KindRow : Bound {
    Child<ItemGrid> icon{this, "icon"};
    Child<Label> nametxt{this, "nametxt"}, numbertxt{this, "numbertxt"};
    Child<Button> btnSend{this, "btnSend"};
};

// One layout serves both states of a packet: iconGet and btnGet show while it waits, iconReceive
// and `got` with its labels once it is taken.
struct RecordRow : Bound {
    Child<Control> row{this, "."}, got{this, "got"};
    Child<Label> nametxt{this, "nametxt"}, numbertxt{this, "numbertxt"};
    Child<Label> lblGot{this, "got/lblGot"}, lblMoney{this, "got/lblMoney"};
    Child<DisplayObject> iconGet{this, "iconGet"}, iconReceive{this, "iconReceive"};
    Child<Button> btnGet{this, "btnGet"};
};

// A packet that the player can take, or one with the share that he has taken.
struct PacketRecord {
    RedBagVo packet;
    // Unset means that the packet still waits. A share of 0 would count as taken.
    std::optional<std::int64_t> share = {};
};

void RedPacketPage::build() {
    // The cast is to a reference, so it throws std::bad_cast if the node is no RadioButtonGroup.
    // The handler must be in place before show() selects a tab, because that selection is what
    // brings up the list.
    dynamic_cast<RadioButtonGroup&>(*bar).onChange = [this](RadioButton& tab) { showList(&tab == btnRecord.get()); };
}

void RedPacketPage::show() {
    // Tell::always makes the group report the tab even if it was selected already, so that
    // showList() runs on each show().
    btnSend->setSelected(true, RadioButton::Tell::always);
    createSendRedPacketList();
    createGetRedPacketList();
    network().sendMsg(CS_REDBAG_PANEL{});
    listen<Event::RefreshRedPacketPanel>(&RedPacketPage::createGetRedPacketList);
    listen<Event::BagRefresh>(&RedPacketPage::createSendRedPacketList);
}

void RedPacketPage::showList(bool isRecord) { window.showView(isRecord ? *get : *send, bar.get()); }

static void openSendRedPacket(const PlayerRedbagRow& kind) {
    // Owning the item skips both the level and the gold check. Otherwise the level comes first, so
    // a player who lacks both is told only about the level. `id_server` acts as the price here,
    // and gold equal to it is enough.
    bool ownsOne = Bag::getCntByItemTId(kind.item) > 0;
    int level = conf::systemParam(ChatDefine::paramLevelToBuyPackets);
    if (!ownsOne && master().attributes().level < level) refuse(textNeedsLevel, level);
    else if (!ownsOne && master().attributes().gold < kind.id_server) refuse(textTooLittleGold);
    else uiManager().openUI(Screen::RedpacketTipsUI, kind.id);
}

void RedPacketPage::createSendRedPacketList() {
    fill(*send, conf::player_redbag().rows(), [](KindRow& row, const PlayerRedbagRow& kind, int) {
        row.icon->setIcon(kind.item);
        Item::showName(*row.nametxt, kind.item);
        row.numbertxt->setString(lang(textOwned, Bag::getCntByItemTId(kind.item)));
        row.btnSend->setString(lang(textSend));
        // The checks run at the tap, with the level, gold and bag of that moment, not those at the
        // time of drawing.
        row.btnSend->onClick = [kind] { openSendRedPacket(kind); };
    }, {.jumpToTop = false});
}

static std::string titleOf(const RedBagVo& packet) {
    switch (packet.itype) {
    case RedPacketType::guildPot: return lang(textGuildPacket, packet.money);
    case RedPacketType::pay: return lang(textPayPacket, packet.money);
    case RedPacketType::festival: return lang(textFestivalPacket);
    default: return lang(textPacket, packet.money);
    }
}

static std::vector<PacketRecord> packetRecords() {
    std::vector<PacketRecord> records;
    // Inserting at the front reverses the waiting packets: A, B becomes B, A. The taken ones
    // follow in the order of the log, so what can still be taken is on top.
    for (const RedBagVo& packet : kept<RedPacketInfo>().getWaitGotRedBag()) records.insert(records.begin(), {packet});
    for (const RedBagLog& log : kept<RedPacketInfo>().redBagLogList) {
        // The packet's money is the whole amount, for the title, while the share is what the
        // player got. With allmoney 100 and money 8, the title gets 100 and lblMoney 8.
        records.push_back(
            {{.id = log.redid, .itype = log.redtype, .playername = log.name, .money = log.allmoney}, log.money});
    }
    return records;
}

void RedPacketPage::createGetRedPacketList() {
    std::vector<PacketRecord> records = packetRecords();
    commonUI().setRedDot(*btnRecord, !kept<RedPacketInfo>().getWaitGotRedBag().empty(), -5, -5);
    nothingYet->setVisible(records.empty());
    fill(*get, records, [](RecordRow& row, const PacketRecord& record, int) {
        bool waits = !record.share;
        setTapTarget(*row.row, record.packet.id);
        row.nametxt->setString(titleOf(record.packet));
        row.numbertxt->setString(record.packet.playername);
        row.iconGet->setVisible(waits);
        row.btnGet->setVisible(waits);
        row.iconReceive->setVisible(!waits);
        row.got->setVisible(!waits);
        row.btnGet->setString(lang(textGrab));
        row.lblGot->setString(lang(textGrabbed));
        // A waiting packet gets 0 here, which isn't seen because the label lies inside the hidden
        // `got`.
        row.lblMoney->setString(record.share.value_or(0));
        // The packet is copied, since `records` is gone by the time of a tap.
        row.btnGet->onClick = [packet = record.packet] { uiManager().openUI(Screen::WorldBossREUI, packet); };
        // The handler is set for waiting packets too, where it does nothing; they are taken
        // through btnGet.
        onTap(*row.row, [waits, id = record.packet.id] {
            if (!waits) network().sendMsg(CS_REDBAG_LOGS{id});
        });
    }, {.jumpToTop = false});
}
