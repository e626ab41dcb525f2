/*
 * Shows one selected art with its figure, buttons, attributes and skill, next to the list of arts
 * and the practice view. refreshSelect() switches to another art and redraws all parts; afterwards
 * events redraw only the buttons and list, or the attributes. Taps send requests and change
 * nothing on display themselves: the new state arrives in LuoMoInfo, and its events lead back to
 * the refresh methods. onShow() must pick an art before the other methods run, because they look
 * up selectIndex_ in the config.
 */
#include "modules/luomo/ui/LuoMoUI.h"

#include "config/SkillRow.h"
#include "config/SkillUpRow.h"
#include "core/base/TapMeaning.h"
#include "core/net/Network.h"
#include "core/ui/Effects.h"
#include "core/ui/Messages.h"
#include "modules/firstCharge/FirstCharge.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Bag.h"
#include "modules/master/Figures.h"
#include "modules/master/Master.h"
#include "modules/master/SkillBook.h"
#include "modules/mount/MountDefine.h"
#include "modules/vip/Vip.h"
#include "protocol/LoginProtocol.h"

#include <fmt/format.h>

// Must match the number of types that getRoleAttributeData() lists, as well as the names in
// refreshRoleAttribute().
static constexpr int PropertyNum = 8;
static constexpr float fadeTime = 0.8f;
// arts whose page has a button for recharging or for VIP
static constexpr int artOfFirstRecharge = 3, artOfVip = 6;

void LuoMoUI::build() {
    power_ = createFightEffectWithAdjustCenter(*lblPower, 0.8f);
    mid->setCascadeOpacityEnabled(true);
    right->setCascadeOpacityEnabled(true);
    tbListUI_.build(*this);
    zhulingUI_.build();
    // Reacts as soon as the touch begins, unlike the other two buttons, which wait for a click.
    btnShow->on<Event::TouchEvent>([this](const Event::TouchEvent& event) {
        if (event.touch.etype == TouchPhase::began) takeOrWear();
    });
    btnZhuling->onClick = [this] { switchZhulingView(true); };
    btnVip->onClick = [this] { recharge(); };
}

void LuoMoUI::onShow() {
    // Both are requested at each opening. Until the answers arrive, the page shows what LuoMoInfo
    // already has.
    network().sendMsg(CS_NEIGONG_INFO{});
    network().sendMsg(CS_NEIKUNG_PRACTICE_INFO{});
    listen<Event::LuoMoAttrRefresh, Event::LuoMoInfoRefresh>(&LuoMoUI::refreshRoleAttribute);
    listen<Event::LuoMoUseCallbackEvent, Event::LuoMoLingWu, Event::LuoMoInfoRefresh, Event::BagRefresh,
           Event::VipStateChange, Event::FirstChargeRefresh, Event::LuoMoInfoZhulingMaterialRefresh,
           Event::LuoMoZhulingCallbackEvent>(&LuoMoUI::refreshGetBtnState);
    listen<Event::UIGuideMsg>(&LuoMoUI::checkNewGuide);
    // A hurried tap after learning must neither put the art on nor take it off.
    listen<Event::LuoMoLingWu>([this](const auto&) { requireReading(*btnShow); });
    zhulingUI_.listen();

    const LuoMoInfo& info = luoMoInfo();
    // An art that can be learnt comes first, then the worn one, then art 1. With art 4 within
    // reach and art 2 worn, the page opens on 4.
    int first = info.getFirstCanGetIndex() ? info.getFirstCanGetIndex() : std::max(1, LuoMoInfo::getLuoMoUsingIndex());
    // 0 is no art's number. Without this, refreshSelect() would return early if the page opened on
    // the same art as last time.
    selectIndex_ = 0;
    tbListUI_.show(first);
    refreshSelect(first);
    for (Control* part : {mid.get(), right.get()}) {
        // A fade from an earlier opening may still be running and would compete with the new one.
        part->stopAllActions();
        part->setOpacity(0);
        part->runAction(engine::fadeIn(fadeTime));
    }
    checkNewGuide();
}

void LuoMoUI::onHide() {
    switchZhulingView(false);
    model->removeAllChildren();
}

void LuoMoUI::refreshSelect(int art) {
    if (art == selectIndex_) return;
    selectIndex_ = art;
    // The next values belong to another art. Compared with the old ones, they would show up as
    // gains.
    shownValues_.clear();
    tbListUI_.select(art);
    switchZhulingView(false);
    attribute->setVisible(false);  // hidden until the server has sent the attributes
    power_.setVisible(false);
    refreshLuomoModel();
    refreshGetBtnState();
    // If the attributes aren't known yet, this only requests them. The call comes again with
    // LuoMoAttrRefresh and then makes the hidden parts visible.
    refreshRoleAttribute();
    refreshSkill();
}

void LuoMoUI::switchZhulingView(bool on) {
    // The practice view takes the place of the middle part, so exactly one of the two is on.
    mid->setVisible(!on);
    if (on) zhulingUI_.show(selectIndex_);
    else zhulingUI_.hide();
}

// ---- the selected art

void LuoMoUI::refreshLuomoModel() {
    const LuoMoRow& art = conf::neigong().at(selectIndex_);
    title->setSpriteFrameByName("luomoshowname_" + std::to_string(art.id));
    model->removeAllChildren();
    auto figure = model->add(
        EffectManager::createEffectById("body", innerArtFigure(art.figure), ResourceLoader::PRIORITY_UI_HIGH));
    figure->setPosition(art.uishow_offset_x.value_or(0), art.uishow_offset_y.value_or(0));
    figure->playAnimation(Loop::yes);
    figure->setOpacity(0);
    figure->runAction(engine::fadeIn(MountDefine::FIGURE_SHOW_TIME));
}

void LuoMoUI::refreshGetBtnState() {
    constexpr int textTake = 50138005, textTakeOff = 100316, textWear = 100317;
    constexpr int textRecharge = 130481, textCollect = 50138006;
    const LuoMoInfo& info = luoMoInfo();
    LuoMoStatus status = info.getStatus(selectIndex_);
    bool isTaken = status == ALREADY_GETED, isOutOfReach = status == NO_CAN_GETED;
    btnShow->setVisible(!isOutOfReach);
    // Three texts for one button: learn an art within reach, take off the worn one, put on another
    // learnt one. takeOrWear() makes the same distinction when it is tapped.
    btnShow->setString(lang(!isTaken ? textTake : isWorn() ? textTakeOff : textWear));
    setHarmless(*btnShow, isTaken);
    commonUI().setRedDot(*btnShow, status == CAN_GETED);
    btnZhuling->setVisible(isTaken && LuoMoInfo::checkIsOpenZhuling());
    commonUI().setRedDot(*btnZhuling, info.checkCanPractice(selectIndex_));
    notGet->setVisible(isOutOfReach);
    tip->setVisible(isOutOfReach);
    if (isOutOfReach) lblGetTip->setString(info.getItemConditionStr(selectIndex_));
    btnVip->setVisible(isOutOfReach && (selectIndex_ == artOfFirstRecharge || selectIndex_ == artOfVip));
    // Once the first recharge is made, its gift holds the book, so the button asks the player to
    // collect instead of to pay. Only that art's page can say so.
    bool waitsInGift = selectIndex_ == artOfFirstRecharge && FirstCharge::isRedDot();
    btnVip->setString(lang(waitsInGift ? textCollect : textRecharge));
    // The events that change the buttons change the rows as well, so the list is redrawn from here
    // and needs no listeners of its own.
    tbListUI_.refresh();
}

void LuoMoUI::takeOrWear() {
    LuoMoStatus status = luoMoInfo().getStatus(selectIndex_);
    if (status == CAN_GETED) network().sendMsg(CS_NEIGONG_LINGWU{selectIndex_});
    // Number 0 asks the server to take the art off. An art out of reach matches neither case, and
    // nothing is sent.
    if (status == ALREADY_GETED) network().sendMsg(CS_NEIGONG_SWITCH{isWorn() ? 0 : selectIndex_});
}

void LuoMoUI::recharge() {
    if (selectIndex_ == artOfFirstRecharge) FirstCharge::openFirstChargeUI();
    else Vip::openVipUI(conf::neigong().at(selectIndex_).vipcon);
}

// ---- attributes and skill

void LuoMoUI::refreshRoleAttribute() {
    // Text numbers in the order of the rows from getRoleAttributeData(). The two lists are matched
    // by position, so a change in one needs the same change in the other.
    constexpr int names[] = {301, 302, 303, 304, 306, 305, 307, 308};
    std::optional<LuoMoInfo::Attributes> known = luoMoInfo().getRoleAttributeData(selectIndex_);
    if (!known) return;
    attribute->setVisible(true);
    power_.setVisible(true);
    power_.setString(known->power);
    for (int number = 1; number <= PropertyNum; ++number) {
        const LineAttribute& row = known->rows[std::size_t(number - 1)];
        auto& line = *attribute->getChild<Control>("row" + std::to_string(number));
        auto& name = *line.getChild<Label>("name");
        auto& value = *line.getChild<Label>("value");
        name.setString(lang(names[number - 1]));
        // The value is in hundredths of a percent: 1550 is shown as 15.5%.
        if (row.type == LuoMoInfo::criticalDamage) value.setString(fmt::format("{:.1f}%", double(row.value) / 100));
        else value.setString(row.value);
        // Without earlier values a row is compared with itself, so the first display shows no
        // gain. Later a rise from 100 to 120 shows 20.
        std::int64_t before = shownValues_.empty() ? row.value : shownValues_[std::size_t(number - 1)];
        if (row.type != LuoMoInfo::criticalDamage && row.value > before) showPowerUp(value, row.value - before);
    }
    // Replaced only after the loop, which still needs the old values for its comparison.
    shownValues_.clear();
    for (const LineAttribute& row : known->rows) shownValues_.push_back(row.value);
}

void LuoMoUI::refreshSkill() {
    const LuoMoRow& art = conf::neigong().at(selectIndex_);
    int skillId = art.skill;
    lblSkillTitle2->setString(art.jn_name);
    skillIcon->setSpriteFrameByName(getSkillRoundIconRes(skillId));
    lblSkillName->setString(getSkillConfig(skillId).name);
    const SkillDesRow* row = conf::skill_des().find(skillId);
    // The description is the second entry of the skill's row. If the row or that entry is missing,
    // the text is left empty.
    rtSkillInfo->setString(row && row->index.size() > 1 ? row->index[1].des : "");
}

// Step 1 of the guide points at the button for learning and leads to step 2, which points at the
// window's close button. Other guides are ignored.
void LuoMoUI::checkNewGuide() {
    auto [guideId, stepIdx] = guideInfo().getCurGuideStep();
    if (guideId != GUIDE_ID::LUOMO_GUIDE) return;
    if (stepIdx == 1) GuideInterface::doGuide(btnShow.get(), guideId, 2);
    auto close = getParent()->find<Control>("top/btnClose");
    if (stepIdx == 2 && close) GuideInterface::doGuide(close, guideId, 3, {.isShowAni = true});
}
