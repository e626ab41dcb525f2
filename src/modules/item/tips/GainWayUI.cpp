/*
 * Fills, places and slides a panel beside a tip that lists ways to get an item. showGainWay reuses
 * the tip's panel or makes one, has onShow fill the links and return to the closed state, then
 * puts it beside the card. From there two buttons drive slide(), which swaps the open button and
 * the list, while a tapped link goes through gainWays() and then tells the host.
 */
#include "modules/item/tips/GainWayUI.h"

#include "config/ItemRow.h"
#include "core/Layouts.h"
#include "modules/item/AwardPopups.h"
#include "modules/item/GainWays.h"

static constexpr const char* gainWayName = "GainWayUI";
static constexpr int maxWays = 4;
static constexpr float slideTime = 0.5f, beyondEdge = 5, belowCardTop = 14, wayStep = 66;

void GainWayUI::build() {
    ui->isClickThrough = true;
    ui->clipToBounds();
    btnOpen->onClick = [this] { slide(true); };
    btnHide->onClick = [this] { slide(false); };
}

static float hiddenX(const DisplayObject& part) { return part.home().x - part.getSkin()->width - beyondEdge; }

static void setShown(DisplayObject& part, bool shown) {
    part.stopAllActions();
    part.setVisible(shown);
    part.setOpacity(shown ? 255 : 0);
    part.setPositionX(shown ? part.home().x : hiddenX(part));
}

// Awards are shown in front of all windows, and would cover the page that a link has opened.
static void closeAwards() {
    for (const char* name : {Screen::ShowAwardUI.name, Screen::ItemAwardUI.name, Screen::ItemReceiveUI.name,
                             Screen::ItemViewTipsUI.name}) {
        if (Panel* awards = uiManager().getOpenedUI(name)) awards->onBackKey();
    }
}

void GainWayUI::onShow(const ItemRow& item, Host host) {
    host_ = std::move(host);
    ui->stopAllActions();
    std::vector<GainWay> ways = Item::gainWaysOf(item);
    int count = std::min(maxWays, int(ways.size()));
    for (int row = 0; row < maxWays; ++row) {
        auto& link = *linkContainer->getChild<Button>("btnLink" + std::to_string(row + 1));
        link.setVisible(row < count);
        if (row >= count) continue;
        link.setString(ways[std::size_t(row)].name);
        // The handler keeps a reference to the item's row, so onShow needs a row that lives as
        // long as the panel; showGainWay passes one from the item table. The way's number and the
        // callback are copied, as the list of ways ends with this call.
        link.onClick = [&item, way = ways[std::size_t(row)].number, then = host_.onRowTapped] {
            if (gainWays().goFrom(&item, way)) closeAwards();
            then();
        };
    }
    // With 2 ways of 4 the ground gets 132 shorter and moves up by 132, so its top edge stays.
    // Both start from the skin and home, so repeated calls do not add up.
    float unused = wayStep * float(maxWays - count);
    ground->setContentSize({ground->getSkin()->width, ground->getSkin()->height - unused});
    ground->setPositionY(ground->home().y + unused);
    setShown(*linkContainer, false);
    setShown(*btnOpen, true);
}

void GainWayUI::standBeside(const DisplayObject& card) {
    Vec2 corner = convertToNodeSpace(card.convertToWorldSpace(card.rightTopInner()));
    ui->setPosition(corner - Vec2{0, ui->getContentSize().height + belowCardTop});
}

void GainWayUI::slide(bool open) {
    DisplayObject &coming = open ? *linkContainer : *btnOpen, &going = open ? *btnOpen : *linkContainer;
    using namespace engine;
    auto glide = [](DisplayObject& part, Ease ease, float x, int opacity) {
        return together(eased(ease, moveTo(slideTime, {x, part.getPositionY()})),
                        eased(ease, fadeTo(slideTime, opacity)));
    };
    going.stopAllActions();
    going.runAction(
        sequence(glide(going, Ease::exponentialIn, hiddenX(going), 0), call([&going] { going.setVisible(false); })));

    // A slide still running has to be stopped: its last step would hide a part that a quick second
    // tap has just brought back.
    coming.stopAllActions();
    coming.setVisible(true);
    // Waits until the other part has left, so the swap takes twice slideTime, one second.
    coming.runAction(sequence(delay(slideTime), glide(coming, Ease::exponentialOut, coming.home().x, 255)));
    host_.onSlide(open);
}

GainWayUI* Item::showGainWay(Panel& tip, const DisplayObject& card, int itemTId, GainWayUI::Host host) {
    // Hidden before the checks, so an item without ways does not leave the last item's panel
    // standing.
    hideGainWay(tip);
    const ItemRow* item = conf::item_data().find(itemTId);
    if (!item || item->getdes.empty()) return nullptr;
    GainWayUI* panel = tip.getChild<GainWayUI>(gainWayName);
    if (!panel) {
        auto made = make<GainWayUI>(loadLayout("ui/item/GainWayUISkin"));
        made->setName(gainWayName);
        tip.addChild(made, 1);
        panel = made.get();
    }
    panel->setVisible(true);
    panel->onShow(*item, std::move(host));
    panel->standBeside(card);
    return panel;
}

void Item::hideGainWay(Panel& tip) {
    if (DisplayObject* panel = tip.getChild(gainWayName)) panel->setVisible(false);
}
