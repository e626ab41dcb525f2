/*
 * Gathers the changes that can affect which skills may be learnt or raised into one event,
 * UpdateSkillRed. The feature at the end connects the handlers and registers a badge whose
 * condition is getIsCanLevelSkill(), for the role button and the hints on growing stronger. The
 * rules themselves are in HeroSkillInfo, which is read afresh at each question. The other
 * functions give texts and colours, add up passive power and send the request for a level.
 */
#include "modules/heroSkill/HeroSkill.h"

#include "config/HeroSkillRow.h"
#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/SystemEvents.h"
#include "core/ui/Badges.h"
#include "core/ui/Inks.h"
#include "core/utils/Lang.h"
#include "modules/battleScene/Hud.h"
#include "modules/funcOpen/Gate.h"
#include "modules/heroSkill/HeroSkillInfo.h"
#include "modules/item/Needed.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/master/SkillBook.h"
#include "modules/mount/MountEvents.h"
#include "protocol/PlayerProtocol.h"

// ---- texts

std::string HeroSkillDefine::SkillTypeTxt(SkillType type) {
    // The types count from 1 and the array from 0: LuomoSkill is 2 and takes 70133.
    constexpr int texts[] = {70132, 70133, 70134, 70135};
    return lang(texts[type - ActiveSkill]);
}

std::string HeroSkillDefine::SkillStateTxt(SkillState state) {
    // obtained has no text, so the array begins with atTop: notLearnt is 2 and takes the entry at
    // 1, 70137.
    constexpr int texts[] = {70136, 70137, 70138, 70139, 70140};
    return state == SkillState::obtained ? "" : lang(texts[int(state) - 1]);
}

Color HeroSkillDefine::SkillStateColor(SkillState state) {
    constexpr Color orange{156, 70, 10}, yellow{150, 110, 10};  // readable on paper
    // Here obtained has an entry too, so the state is the index without a shift. A new state needs
    // its place in both arrays.
    constexpr Color colors[] = {ink::redOnPaper, orange, ink::redOnPaper, yellow, ink::jadeOnPaper, orange};
    return colors[int(state)];
}

// ---- for other features

std::optional<int> HeroSkill::getIsCanLevelSkill() { return kept<HeroSkillInfo>().getIsCanLevelSkill(); }

std::int64_t HeroSkill::getUnActiveSkillFight() {
    const HeroSkillInfo& skills = kept<HeroSkillInfo>();
    std::int64_t fight = 0;
    for (const SkillRow* skill : skills.unActiveSkill) {
        const SkillDesRow* texts = conf::skill_des().find(skill->id);
        // The level is 0 for a skill not learnt as well, so isHeld is needed to keep index[0] from
        // counting for it. A learnt skill at level 3 adds index[3]; a level past the end of the
        // row adds nothing.
        auto level = std::size_t(skills.getIsHave(skill->id));
        bool isHeld = master().skills().skillList.contains(skill->id);
        if (isHeld && texts && level < texts->index.size()) fight += texts->index[level].fight;
    }
    return fight;
}

void HeroSkill::reqSkillUp(int skillId) {
    if (Gate().entry(ENTRY_CHAR_SKILL).checkOrSay()) network().sendMsg(CS_PLAYER_SKILL_UP{skillId});
}

// ---- events

static void onPlayerRoleSkillUpdate(const Event::RoleSkillUpdate&) { eventBus().dispatch(Event::UpdateSkillRed{}); }

// The kind is compared as displayed text, so the item table and text 100310 have to agree in each
// language.
static bool isSkillBook(const BagUnit& unit) {
    constexpr int textSkillBook = 100310;
    const ItemRow* item = conf::item_data().find(unit.itemTId);
    return item && item->itemkind == lang(textSkillBook);
}

static void onBagRefresh(const Event::BagRefresh& bag) {
    // Books that leave the bag count too: when the last one is spent, the badge may have to go.
    if (std::ranges::any_of(bag.unitList, isSkillBook) || std::ranges::any_of(bag.deleteUnitList, isSkillBook))
        eventBus().dispatch(Event::UpdateSkillRed{});
}

// The player's level limits the levels of his active skills.
static void onLevelChange(const Event::PlayerDataUpdate& update) {
    if (update.changed(&PlayerData::level)) eventBus().dispatch(Event::UpdateSkillRed{});
}

// The answer to the last request may have been lost.
static void onReturn(const Event::EnterGameEnd& entry) {
    if (entry.isRelogin) eventBus().dispatch(Event::UpdateSkillRed{});
}

static Item::NeededCount neededBooks(int itemTId) {
    const HeroSkillInfo& skills = kept<HeroSkillInfo>();
    return conf::neededBooks(itemTId, master().attributes().sex,
                             [&](int skillId) { return skills.getIsHave(skillId); });
}

static const Feature heroSkill("heroSkill", [](Client& client) {
    client.hear(onReturn);
    Item::addNeed(neededBooks);
    client.hear(onPlayerRoleSkillUpdate);
    client.hear(onBagRefresh);
    client.hear(onLevelChange);
    // These events make the badge ask its condition again. The handlers above turn later changes
    // into the first of them.
    badges().add<Event::UpdateSkillRed, Event::RoleSkillInit, Event::BagDataIni>(
        "heroSkill", [] { return HeroSkill::getIsCanLevelSkill().has_value(); });
    hud().addBadge(FUNCBTNDEFINE::ROLE, "heroSkill");
    hud().addStronger(StrongerCheck::heroSkill, "heroSkill");
});
