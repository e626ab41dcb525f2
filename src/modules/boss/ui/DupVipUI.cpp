/*
 * Fills a horizontal list with one card for each VIP dungeon. onShow prepares the list, subscribes
 * to VipDupRefresh and fills the list once; from then on the event leads back to refreshView,
 * which sets up the cards again from the configuration and the player's dungeon states.
 */
#include "modules/boss/ui/DupVipUI.h"

#include "config/DupRow.h"
#include "config/MonsterRow.h"
#include "core/ui/Effects.h"
#include "modules/battleScene/boss/BossCards.h"
#include "modules/dup/Dup.h"

static constexpr int textNeedsVip = 70168, textOwnBoss = 70169;
static constexpr int sceneries = 4, topVipLevel = 9;

namespace {

struct VipCard : Bound {
    Child<Control> self{this, "."}, model{this, "model"};
    Child<Image> vipBg{this, "vipBg"};
    Child<Label> titleTxt{this, "titleTxt"}, vipLvTxt{this, "vipLvTxt"}, name{this, "name"};
    Child<Label> btnDisanbleTxt{this, "btnDisanbleTxt"};
    Child<Button> fight{this, "fight"};
    Child<DisplayObject> alreadyPass{this, "alreadyPass"};
};

}

static void addBossAni(VipCard& card, const DupRow& dungeon) {
    const DupVipRow& look = conf::dup_vip().at(dungeon.id);
    const MonsterRow& monster = conf::monster().at(look.modle);
    card.name->setString(monster.name);
    if (checkModelExt(monster.cid)) {
        return showBossModel(*card.model, monster.cid, look.suofang, {look.pianyi_x, look.pianyi_y});
    }
    // The default model comes with its own scale and offsets, because those in the dungeon's row
    // are meant for the monster's own model. The card still shows the real monster's name.
    const DupDefine::DefaultModel& usual = DupDefine::vipDupDefaultModel;
    showBossModel(*card.model, usual.modelId, usual.scale, {usual.offsetx, usual.offsety});
}

static void showBanner(VipCard& card, int vipLevel) {
    bool isTop = vipLevel == topVipLevel;
    card.vipLvTxt->setString("VIP" + std::to_string(vipLevel));
    card.titleTxt->setString(lang(textOwnBoss));
    card.titleTxt->setFontColor(isTop ? Color{219, 232, 149} : Color{237, 201, 163});
    card.titleTxt->enableStroke(isTop ? Color{97, 3, 20} : Color{91, 16, 1});
}

static void showEntry(VipCard& card, const DupRow& dungeon) {
    DupState state = dupInfo().getVipDupState(dungeon.id);
    // The three states exclude each other, so a card shows either the passed mark, the VIP level
    // still needed, or the fight button with its red dot.
    card.alreadyPass->setVisible(state == DupState::passed);
    card.btnDisanbleTxt->setVisible(state == DupState::locked);
    card.btnDisanbleTxt->setString(lang(textNeedsVip, dungeon.vip_lv));
    card.fight->setVisible(state == DupState::open);
    card.fight->onClick = [id = dungeon.id] { Dup::RequsetJoinDup(id); };
    commonUI().setRedDot(*card.fight, state == DupState::open);
}

void DupVipUI::onShow() {
    itemList->setDirectionHorizontal();
    listen<Event::VipDupRefresh>(&DupVipUI::refreshView);
    refreshView();
}

void DupVipUI::refreshView() {
    std::vector<const DupRow*> dungeons = Dup::getDupByType(DupType::VIP);
    // Sorted by id, so a dungeon keeps its place and its background from one refresh to the next.
    std::ranges::sort(dungeons, {}, &DupRow::id);
    fill(*itemList, dungeons, [](VipCard& card, const DupRow* const& dungeon, int number) {
        // The four pictures repeat along the list: card 4 gets dupvip04, and card 5 gets (5 - 1) %
        // 4 + 1 = 1, so dupvip01 again.
        card.vipBg->setTexture("ui/qk/qkjpg/qk.jpg.dupvip0" + std::to_string((number - 1) % sceneries + 1) + ".jpg");
        showBanner(card, dungeon->vip_lv);
        addBossAni(card, *dungeon);
        showBossAwards(*card.self, dungeon->drop_award);
        showEntry(card, *dungeon);
    }, {.jumpToTop = false});
}
