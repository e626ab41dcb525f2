/*
 * Fills the pop-up that presents a costume, a title or both on a portrait of the player. build()
 * sets up the controls, and each onShow() draws the costume first and then lets a title take over
 * the text and the picture. Every way of closing leads through onHide(), which announces the end
 * and requests the costume.
 */
#include "modules/dress/ui/DressGetUI.h"

#include "config/DressRow.h"
#include "config/ItemRow.h"
#include "config/TitleRow.h"
#include "core/Client.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Helpers.h"
#include "core/ui/Messages.h"
#include "core/ui/Motions.h"
#include "modules/dress/Dress.h"
#include "modules/dress/DressInfo.h"
#include "modules/master/Master.h"
#include "modules/title/Title.h"
#include "protocol/PlayerProtocol.h"

static constexpr float secondsPerTurn = 3.6f;

void DressGetUI::build() {
    constexpr int textClaim = 130181, textTapAnywhere = 130180;
    onTap(*this, [this] { closeUI(); });
    onTap(*center, [this] { closeUI(); });
    // These lie in the tappable area and take no touches themselves, so that they don't keep a tap
    // from closing the pop-up.
    figurePlace->touchEnabled = false;
    presented->touchEnabled = false;
    txtget->touchEnabled = false;
    figure_ = figurePlace->add(createFigurePortrait());
    figure_->moveToCenter();
    btnGet->onClick = [this] { closeUI(); };
    btnGet->setString(lang(textClaim));        // 领取
    tipTxt->setString(lang(textTapAnywhere));  // a tap anywhere closes it
}

void DressGetUI::initLayout() {
    Panel::initLayout();
    getChild("shade")->setPosition(0, 0);
    // The shade covers the whole panel, whose size is settled by the base class's layout above.
    getChild("shade")->setContentSize(getContentSize());
}

void DressGetUI::onShow(const DressGet& info) {
    info_ = info;
    updateFigure(info.activeID != 0 ? info.activeID : int(master().attributes().dressId));
    // Must follow updateFigure(), which sets the costume's text and hides the title's picture.
    if (info.titleId != 0) showTitle(info.titleId);
    keepClearOf(*presented);
    rotate(*light, secondsPerTurn);
    audioEngineManager().playEffect("ui_youwin");
}

void DressGetUI::updateFigure(int dressId) {
    const DressRow* dress = conf::dress_info().find(dressId);
    bool hasText = dress && dress->language_id > 0;
    txtget->setString(hasText ? lang(dress->language_id) : "");
    dressName->setVisible(hasText);
    if (hasText) {
        dressName->setSpriteFrameByName(dress->name_res);
        dressName->setFrameSize();
    }
    // Undoes what showTitle() may have changed when the pop-up was last shown.
    titlebg->setVisible(true);
    title->setVisible(false);
    figure_->updateFigure(dressId, master().attributes().armsFigure);
}

static std::string textOfTitle(const TitleRow& title) {
    constexpr int textOnceUsed = 50158003;
    // titles with a text of their own: for escorts, and for the rebate
    static const std::map<int, int> ownTexts = {{5063, 89218}, {5064, 89118}};
    // The title's own text comes first, then that of its item, and the title's description if
    // there is no item.
    if (auto* text = findIn(ownTexts, title.id)) return lang(*text);
    const ItemRow* item = conf::item_data().find(title.firstItem());
    if (!item) return title.title_des;
    // Leaves out "once used", with which the item's text begins.
    const std::string onceUsed = lang(textOnceUsed);
    return item->itemdes.starts_with(onceUsed) ? item->itemdes.substr(onceUsed.size()) : item->itemdes;
}

void DressGetUI::showTitle(int titleId) {
    const TitleRow* row = conf::title().find(titleId);
    Title::showPicture(*title, titleId);
    txtget->setString(row ? textOfTitle(*row) : "");
    titlebg->setVisible(false);
    dressName->setVisible(false);
}

void DressGetUI::onHide() {
    eventBus().dispatch(Event::DressGetClosed{info_.titleId});
    // With 0 the pop-up only showed the worn costume, so there is nothing to request.
    if (info_.activeID != 0) dressInfo().putOn(info_.activeID);
}
