/*
 * Keeps the main player's skills, their positions, cooldowns and halo in step with the server's
 * packets. The full list rebuilds the book, and later updates change one skill at a time. A cast
 * starts its cooldown here without waiting for the server, and the frame listener counts all
 * cooldowns down in steps. The halo comes from the store when the player still has the saved one,
 * otherwise it is requested and set when the server's packet arrives. The packet handlers change
 * the book before they dispatch their events, so listeners read the new state.
 */
#include "modules/master/SkillBook.h"

#include "config/HeroSkillRow.h"
#include "config/SkillRow.h"
#include "config/SkillUpRow.h"
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Messages.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "modules/master/MasterDefine.h"
#include "platform/engine/Store.h"
#include "protocol/LoginProtocol.h"

static constexpr double cdStep = 0.05;      // seconds between updates of the cooldowns
static constexpr int withoutCd[] = {1, 6};  // the plain hits

SkillBook& Master::skills() { return kept<SkillBook>(); }

const SkillRow& getSkillConfig(int skillId) {
    // Static, so the reference that is returned stays valid after the call.
    static const SkillRow none;
    const SkillRow* row = conf::skill().find(skillId);
    if (!row) warnOnce("error! nofound skillId=" + std::to_string(skillId) + ", in skill config");
    return row ? *row : none;
}

const SkillGroupRow& getSkillPublicCdConfig(int group) {
    static const SkillGroupRow none;
    const SkillGroupRow* row = conf::commoncd().find(group);
    if (!row) warnOnce("error! nofound skillPublicCdId=" + std::to_string(group) + ", in skill public cd config");
    return row ? *row : none;
}

static double groupCd(int group) { return getSkillPublicCdConfig(group).cd / 1000.0; }

// ---- learnt skills

// If two halos have the same position, the one with the higher id is used, whichever was learnt first.
void SkillBook::placeSkill(const SkillRow& row) {
    // Position 0 means that the skill has no place, so it is left out of skillPosList.
    if (!row.pos) return;
    int& placed = skillPosList[row.pos];
    // A skill that is no halo replaces the one before it, so there the last one placed counts.
    placed = checkIsRomoSkillId(row.id) ? std::max(placed, row.id) : row.id;
}

void SkillBook::setSkillList(const std::vector<SkillData>& list) {
    skillList.clear();
    skillPosList.clear();
    skillPublicCdList.clear();
    for (const SkillData& skill : list) {
        const SkillRow& row = getSkillConfig(skill.skillId);
        // The server sends only each skill's own rest, and the shared cooldown is worked out from
        // it. With a cooldown of 10000 ms and 8 s left, 2 s have passed since the cast, so a group
        // of 3000 ms has 1 s left.
        double left = skill.cd / 1000.0, passed = row.cd / 1000.0 - left;
        skillList[skill.skillId] = {skill.skillLevel, skill.skillExp, left};
        placeSkill(row);
        // The skill cast last leaves the most time, hence the maximum. A new entry starts at 0, so
        // a negative result, from a cast longer ago than the group's cooldown, counts as none.
        if (row.gcd) skillPublicCdList[row.gcd] = std::max(skillPublicCdList[row.gcd], groupCd(row.gcd) - passed);
    }
    // Needs both lists filled: the saved halo is looked up in skillList, the first one in
    // skillPosList.
    updateDefaultHaloSkill();
    skillCdDirty_ = true;
}

void SkillBook::setSkillInfo(int skillId, int level, int exp) {
    // For a skill already held this finds the old entry, and its running cooldown goes on when the
    // level rises.
    auto [skill, isNew] = skillList.try_emplace(skillId);
    skill->second.skillLevel = level;
    skill->second.skillExp = exp;
    if (!isNew) return;
    const SkillRow& row = getSkillConfig(skillId);
    placeSkill(row);
    // Leaves a group that is already counting as it is; a new group starts at 0.
    if (row.gcd) skillPublicCdList.try_emplace(row.gcd);
    updateDefaultHaloSkill();
}

// ---- cooldowns

bool SkillBook::isSkillCd(int skillId) const {
    auto* skill = findIn(skillList, skillId);
    if (!skill || skill->cd > 0) return true;
    // Group 0 is never stored, so a skill without a group finds nothing here and depends on its
    // own cooldown alone.
    auto* group = findIn(skillPublicCdList, getSkillConfig(skillId).gcd);
    return group && *group > 0;
}

void SkillBook::setSkillCd(int skillId) {
    auto* skill = findIn(skillList, skillId);
    // The plain hits start neither their own cooldown nor that of their group.
    if (!skill || contains(withoutCd, skillId)) return;
    const SkillRow& row = getSkillConfig(skillId);
    skill->cd = row.cd / 1000.0;
    if (row.gcd) skillPublicCdList[row.gcd] = groupCd(row.gcd);
    skillCdDirty_ = true;
}

void SkillBook::onStageFrame(double seconds) {
    sinceCdStep_ += seconds;
    // Hands over all the time gathered, not just one step, so that slow frames lose nothing. With
    // frames of 0.02 s the third one brings the sum to 0.06, and onCdFrame gets 0.06.
    if (sinceCdStep_ > cdStep) onCdFrame(std::exchange(sinceCdStep_, 0));
}

void SkillBook::onCdFrame(double seconds) {
    if (!skillCdDirty_) return;
    // Cleared first and set again by any cooldown that still has time left. The step that brings
    // the last one to 0 still sends its event, and the next step returns above.
    skillCdDirty_ = false;
    auto pass = [&](double& left) {
        left = std::max(left - seconds, 0.0);
        skillCdDirty_ |= left > 0;
    };
    for (auto& [id, skill] : skillList) pass(skill.cd);
    for (auto& [group, left] : skillPublicCdList) pass(left);
    eventBus().dispatch(Event::SkillCdUpdate{});
}

// ---- the halo

static std::string haloKey() { return std::to_string(std::int64_t(master().attributes().playerId)) + "_haloSkill"; }

bool checkNewGuideSkillId(int skillId) {
    static constexpr int GUIDE_SKILL_ID[] = {2, 3, 4, 5, 7, 8, 9, 21};
    return contains(GUIDE_SKILL_ID, skillId);
}

bool checkIsRomoSkillId(int skillId) { return contains(haloPositions, getSkillConfig(skillId).pos); }

int SkillBook::getHaloSkillOpenNum() const {
    int open = 0;
    for (int position : haloPositions) open += skillPosList.contains(position);
    return open;
}

void SkillBook::saveHaloSkillId(int skillId) const {
    store().setInteger(haloKey(), skillId);
    store().flush();
}

void SkillBook::getHaloSkillIdFromUserDefault() {
    int saved = int(store().getInteger(haloKey()));
    // A saved skill that the player doesn't hold changes nothing, so the current halo stays.
    if (skillList.contains(saved)) curHaloSkillId = saved;
}

void SkillBook::updateDefaultHaloSkill() {
    getHaloSkillIdFromUserDefault();
    if (curHaloSkillId) return;
    for (int position : haloPositions) {
        // Asks for the first halo only. curHaloSkillId stays 0 until onSCPlayerHaloSkill gets the
        // answer.
        if (auto* skill = findIn(skillPosList, position)) return void(network().sendMsg(CS_PLAYER_HALO_SKILL{*skill}));
    }
}

int getSkillIdWithPos(int position, int sex) {
    int other = sex == SEX_MAN ? SKILL_CARRER_WOMAN : SKILL_CARRER_MAN, min = 0;
    for (const SkillRow& row : conf::skill().rows()) {
        // Rows that aren't tied to the other sex count, including those for both. The lowest id
        // wins, whatever the order of the rows; min is 0 until one is found.
        if (row.pos == position && row.carrer != other && (!min || row.id < min)) min = row.id;
    }
    if (!min) warnOnce("error!nofound skillId, pos=" + std::to_string(position) + ", sex=" + std::to_string(sex));
    return min;
}
std::string getSkillIconRes(int skillId) { return "skill" + getSkillConfig(skillId).icon; }
std::string getSkillRoundIconRes(int skillId) { return getSkillIconRes(skillId) + "_02"; }

// ---- texts

std::string getSkillDesc(int skillId, int level) {
    int pos = getSkillConfig(skillId).pos;
    const SkillDesRow* texts = conf::skill_des().find(skillId);
    auto text = [&](std::size_t index) { return texts && index < texts->index.size() ? texts->index[index].des : ""; };
    // These have one text for all levels, without a number to fill in.
    if (pos == SKILL_POS_XINFA || checkIsRomoSkillId(skillId)) return text(1);
    if (pos < SKILL_POS_1 || pos > SKILL_POS_4) return "";
    if (level <= 0) return text(0);
    const SkillEffectRow& effect = conf::skill_up_effect().at(skillId);
    // Level 1 gives the base effect, and each further level adds the same amount: base 100 and
    // effect 20 make 140 at level 3.
    return strArgSub(text(1), effect.base_effect + effect.effect * (level - 1));
}

// ---- packets

static void onSCPlayerSkillList(const SC_PLAYER_SKILL_LIST& packet) {
    master().skills().setSkillList(packet.list);
    eventBus().dispatch(Event::RoleSkillInit{});
}

static void onSCPlayerUpdateSkill(const SC_PLAYER_UPDATE_SKILL& packet) {
    constexpr int textLearnt = 6007, textRaised = 37003;
    SkillBook& skills = master().skills();
    const SkillRow& row = getSkillConfig(packet.skillId);
    auto* held = findIn(skills.skillList, packet.skillId);
    bool learned = !held;
    // A copy, because setSkillInfo() overwrites the entry that `held` points to, and the event
    // needs the old level and experience.
    Skill before = learned ? Skill{} : *held;
    // Must be asked before setSkillInfo(), which puts the new skill in its position.
    bool isNewSkill = learned && !skills.skillPosList.contains(row.pos);
    skills.setSkillInfo(packet.skillId, packet.level, packet.exp);
    if (learned) showMsg(lang(textLearnt, row.name));
    else if (before.skillLevel < packet.level) showMsg(lang(textRaised, row.name, packet.level));
    eventBus().dispatch(Event::RoleSkillUpdate{packet.skillId, before.skillLevel, before.skillExp, isNewSkill});
}

static void onSCPlayerHaloSkill(const SC_PLAYER_HALO_SKILL& packet) {
    SkillBook& skills = master().skills();
    // When the server confirms the halo that was already restored from the store, nothing is saved
    // or dispatched.
    if (packet.skillId == skills.curHaloSkillId) return;
    skills.saveHaloSkillId(packet.skillId);
    int before = std::exchange(skills.curHaloSkillId, packet.skillId);
    eventBus().dispatch(Event::HaloSkillUpdate{before, before == 0});
}

static void onSCPlayerUpdateSkillBuff(const SC_PLAYER_UPDATE_SKILL_BUFF& packet) {
    // Battlefield skills stay apart from skillList. They get no cooldown here, and isSkillCd()
    // doesn't look at them.
    master().skills().addWarSkill(packet.skillId, packet.level);
    eventBus().dispatch(Event::PlayerUpdateSkillBuff{packet.skillId, packet.level});
}

static void onSCPlayerDeleteSkilBuff(const SC_PLAYER_DELETE_SKIL_BUFF& packet) {
    master().skills().delWarSkill(packet.skillId);
    eventBus().dispatch(Event::PlayerDeleteSkilBuff{packet.skillId});
}

static void onStageFrame(const Event::Frame& frame) { master().skills().onStageFrame(frame.delay); }

static const Feature skills("skills", [](Client& client) {
    client.on(onSCPlayerSkillList);
    client.on(onSCPlayerUpdateSkill);
    client.on(onSCPlayerHaloSkill);
    client.on(onSCPlayerUpdateSkillBuff);
    client.on(onSCPlayerDeleteSkilBuff);
    client.hear(onStageFrame);
});
