/*
 * Keeps the client's copy of the player's inner arts and works out from it which of them can be
 * learnt or practised. Packet contents are stored first and then, except for the full practice
 * list, announced by an event, so listeners already read the new state. The questions combine this
 * state with the configured rows, the bag, the VIP level and the login days. An art's attributes
 * are fetched when somebody first asks for them, and again after a reset.
 */
#include "modules/luomo/LuoMoInfo.h"

#include "core/Client.h"
#include "core/utils/Lang.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/master/Bag.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerState.h"
#include "modules/public/PublicDefine.h"
#include "modules/vip/Vip.h"
#include "protocol/PlayerProtocol.h"

// After a reconnect the attributes are requested again, because the answer to the last practice may have been lost. The
// rest stays until askForArts() has requested it anew.
void LuoMoInfo::reset() {
    if (master().login().isReconnecting()) artAttributes_.clear();
    else *this = {};
}

// ---- packets

void LuoMoInfo::initInfo(const SC_NEIGONG_INFO& info) {
    // The day count goes in before the event, because getStatus() compares it with the arts'
    // conditions.
    master().state().loginDays = info.days;
    taken_ = info.taken;
    eventBus().dispatch(Event::LuoMoInfoRefresh{});
}

void LuoMoInfo::setActiveList(std::int64_t taken) {
    taken_ = taken;
    eventBus().dispatch(Event::LuoMoLingWu{});
}

void LuoMoInfo::updateAttrInfo(const SC_NEIGONG_ATT& attributes) {
    artAttributes_[attributes.step] = attributes;
    eventBus().dispatch(Event::LuoMoAttrRefresh{});
}

// The gains are totals, not increments: a type already listed is overwritten, a new one appended.
// With 30 stored and 45 received, the result is 45.
static void setGains(SC_NEIGONG_ATT& attributes, const SC_NEIKUNG_PRACTICE_ATT& gained) {
    attributes.extpower = gained.extpower;
    LineAttributes& list = attributes.extproperty;
    for (const LineAttribute& gain : gained.extproperty) {
        auto* same = findIn(list, gain.type, &LineAttribute::type);
        if (!same) list.push_back(gain);
        else same->value = gain.value;
    }
}

void LuoMoInfo::updateStepAttrInfo(const SC_NEIKUNG_PRACTICE_ATT& gained) {
    // An art whose attributes were never received is skipped, since its own part is unknown.
    // getRoleAttributeData() requests the whole packet when the art is looked at.
    if (auto* known = findIn(artAttributes_, gained.step)) setGains(*known, gained);
    eventBus().dispatch(Event::LuoMoAttrRefresh{});
}

void LuoMoInfo::setPracticeInfoList(const std::vector<PracticeCount>& list) {
    practice_.clear();
    for (auto [art, times] : list) practice_[art] = times;
}

void LuoMoInfo::setPracticeInfoListItem(int art, int times) {
    practice_[art] = times;
    eventBus().dispatch(Event::LuoMoZhulingCallbackEvent{art, times});
}

void LuoMoInfo::setPracticeSpritNum(std::int64_t spirit) {
    practiceSpritNum_ = spirit;
    eventBus().dispatch(Event::LuoMoInfoZhulingMaterialRefresh{});
}

// ---- one art

LuoMoStatus LuoMoInfo::getStatus(int art) const {
    const LuoMoRow* row = conf::neigong().find(art);
    if (!row) return NO_CAN_GETED;
    // Art 1 is bit 0, so art 3 is tested with taken_ >> 2. The row check above keeps a number
    // without a row, such as 0, from causing a negative shift.
    if (taken_ >> (art - 1) & 1) return ALREADY_GETED;
    // One fulfilled condition is enough, and a condition of 0 doesn't count. The server decides by
    // the same rules in its own isWithinReach(), so change both together.
    bool isWithinReach = (row->con > 0 && row->con <= master().getLoginDays()) ||
                         (row->vipcon > 0 && row->vipcon <= vipInfo().getVipLv()) ||
                         (row->item_cond > 0 && Bag::getCntByItemTId(row->item_cond) > 0);
    return isWithinReach ? CAN_GETED : NO_CAN_GETED;
}

bool LuoMoInfo::checkLuomoCanGet(int art) const {
    return FuncOpen::checkSysFuncOpen(CHAR_LUOMO) && getStatus(art) == CAN_GETED;
}

std::string LuoMoInfo::getItemConditionStr(int art) const {
    const LuoMoRow& row = conf::neigong().at(art);
    // The text for login days gets the days still missing: 3 needed on day 1 gives 2.
    return row.item_cond > 0 ? row.dec : strArgSub(row.dec, row.con - master().getLoginDays());
}

int LuoMoInfo::getPracticeInfoByStep(int art) const { return valueIn(practice_, art); }

const PracticeRow* LuoMoInfo::nextLevel(int art) const { return conf::practice(art, getPracticeInfoByStep(art) + 1); }

int LuoMoInfo::getCurStepLevel(int art) const {
    int practised = getPracticeInfoByStep(art);
    // With 6 levels practised and a seventh to come, level 7 decides the stage. After the last
    // level that level itself decides, and max() keeps 0 from being looked up.
    return PracticeRow::stageOf(std::max(1, nextLevel(art) ? practised + 1 : practised));
}

bool LuoMoInfo::checkMaterialEnough(int art) const {
    const PracticeRow* next = nextLevel(art);
    if (!next) return false;
    return next->is_break ? Bag::getCntByItemTId(next->item_tid) >= next->item_num
                          : practiceSpritNum_ >= next->max_vlaue;
}

bool LuoMoInfo::checkCanPractice(int art) const {
    return checkIsOpenZhuling() && getStatus(art) == ALREADY_GETED && checkMaterialEnough(art);
}

static std::int64_t valueOf(const LineAttributes& list, int type) {
    auto* found = findIn(list, type, &LineAttribute::type);
    return found ? found->value : 0;
}

std::optional<LuoMoInfo::Attributes> LuoMoInfo::getRoleAttributeData(int art) const {
    constexpr int listed[] = {ATK, DEF, MHP, HIT, CRT, AVD, STA, criticalDamage};
    auto* known = findIn(artAttributes_, art);
    // The answer arrives later through updateAttrInfo(), whose event gives the caller the occasion
    // to ask again.
    if (!known) {
        network().sendMsg(CS_NEIGONG_ATT{art});
        return {};
    }
    const SC_NEIGONG_ATT& packet = *known;
    Attributes sum{packet.power + packet.extpower, {}};
    // Each listed type gets a row, with 0 if the packet lacks it, and the order is fixed. LuoMoUI
    // matches rows to its labels by position.
    for (int type : listed)
        sum.rows.push_back({type, valueOf(packet.property, type) + valueOf(packet.extproperty, type)});
    return sum;
}

// ---- all arts

int LuoMoInfo::getFirstCanGetIndex() const {
    for (const LuoMoRow& row : conf::neigong().rows()) {
        if (getStatus(row.id) == CAN_GETED) return row.id;
    }
    return 0;
}

int LuoMoInfo::getLuoMoUsingIndex() {
    for (const LuoMoRow& row : conf::neigong().rows()) {
        if (row.figure == master().attributes().neikungFigure) return row.id;
    }
    return 0;
}

int LuoMoInfo::getLuoMoIDBySkillID(int skillId) {
    for (const LuoMoRow& row : conf::neigong().rows()) {
        if (row.skill == skillId) return row.id;
    }
    return 0;
}

bool LuoMoInfo::checkIsOpenZhuling() { return FuncOpen::checkSysFuncOpen(LUOMO_PRACTICE); }
