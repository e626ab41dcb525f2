/*
 * Draws one growth line of the inspected player: model, skills, equipment, attributes and fight
 * value. onShow chooses the line, hides the parts and sends a request; the reply is stored in
 * PlayerInfo, and its event runs RefreshView, which draws only data of the right player and line.
 * Changes of the friend list run it too, for the sake of the buttons. As the lines share one page,
 * line_ and shownStep_ together tell whether the model on display still fits.
 */
#include "modules/playerInfo/ui/CheckMountUI.h"

#include "config/ItemRow.h"
#include "core/Client.h"
#include "core/utils/Lang.h"
#include "modules/friend/FriendInterface.h"
#include "modules/item/Item.h"
#include "modules/master/SkillBook.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/ui/LineModel.h"
#include "modules/playerInfo/CharViews.h"
#include "modules/playerInfo/PlayerInfo.h"
#include "modules/playerInfo/ui/PlayerInfoUI.h"
#include "platform/base/Change.h"

#include <fmt/format.h>

void CheckMountUI::build() {
    isClickThrough = true;
    fight_ = createFightEffect(*fightlabel, {.center = true, .fire = false, .scrolls = false});
    PlayerInfoUI::bindOperations(*this, *operate);
}

void CheckMountUI::onShow(MountType line) {
    // Two lines can be at the same step, say 1. Without the reset, showModel would see no change
    // and keep the other line's model.
    if (changeTo(line_, &MountDefine::kindOf(line))) shownStep_ = -1;
    // Hidden until RefreshView accepts a reply, as the nodes may still show another line or
    // player.
    showParts(false);
    listen<Event::MountCheckInfo, Event::FriendAdd, Event::FriendRemove>(&CheckMountUI::RefreshView);
    network().sendMsg(CS_OTHER_PLAYER_INFO{PlayerInfoUI::inspectedPlayer(*this), line_->otherInfoType});
}

void CheckMountUI::onHide() {
    bodynode->removeAllChildren();
    // Reset together with the model's removal; otherwise the next show at the same step would
    // leave bodynode empty.
    shownStep_ = -1;
}

void CheckMountUI::showParts(bool on) {
    for (const char* part : {"bodyshow", "leftPanel", "right", "bottom"}) getChild(part)->setVisible(on);
}

// Growth lines and characters have the same seven attributes.
static OtherPlayerData asCharacter(const std::vector<OtherAttr>& attrList) {
    // Turns a line's attributes into a character's, so that showBaseAtt serves both. maxHp is set
    // to 0 so that a line without it shows 0.
    PlayerData sum{.maxHp = 0};
    for (auto [key, value] : attrList) setAttribute(sum, key, value);
    return seenByOthers(sum);
}

void CheckMountUI::RefreshView() {
    const OtherModuleData& data = kept<PlayerInfo>().line;
    // A reply can come after the player has moved on. Both checks are needed: after a change from
    // mount to wings the player is the same but the line isn't, and after a change of player it
    // can be the other way round.
    if (data.playerId != PlayerInfoUI::inspectedPlayer(*this) || data.moduleId != line_->function) return;
    showParts(true);
    showModel(data.step);
    showSkills(data);
    showEquip(data);
    showBaseAtt(*baseatt, asCharacter(data.attrList));
    fight_.setString(data.fight);
    PlayerInfoUI::showOperations(*this, *operate);
}

void CheckMountUI::showModel(int step) {
    // A repeated reply or a change in the friend list keeps the model, which therefore doesn't
    // fade in again.
    if (!changeTo(shownStep_, step)) return;
    bodynode->removeAllChildren();
    std::string name = fmt::format("mountshow{}_{}", int(line_->sType), step);
    Ref<LineModel> model = bodynode->add(create<LineModel>(name, LineModel::lookOf(line_->sType, step)));
    model->setPosition(bodynode->bottomInner());
    runLoadEffect(*model, 1);

    bool isKnown = MountInfo::getMountConfig(line_->sType, step);
    getChild("leftPanel")->setVisible(isKnown);
    if (!isKnown) return;
    int bigStep = MountDefine::getBigStepByStep(step);
    // The big step is padded to two digits: 3 gives "mountstep_03".
    mountname->setSpriteFrameByName(fmt::format("mountname_{}_{:02}", line_->oldType, bigStep));
    mountname->setFrameSize();
    mountstep->setSpriteFrameByName(fmt::format("mountstep_{:02}", bigStep));
}

// Artifacts and pets have their first skill from the beginning. Its level is the growth line's big step.
void CheckMountUI::showSkills(const OtherModuleData& data) {
    constexpr int textLevel = 70130;
    struct Cell : Bound {
        Child<Image> skillicon{this, "skillicon"};
        Child<Label> skilllv{this, "skilllv"};
    };
    std::vector<int> skills = MountInfo::getShowSkillsByType(line_->sType);
    for (int i = 1; i <= MountDefine::SKILL_ICON_NUM; ++i) {
        DisplayObject& node = *skillNode->getChild(fmt::format("skill{}", i));
        node.setVisible(i <= std::ssize(skills));
        // Nodes count from 1 and the vector from 0. With three skills, "skill4" is hidden and must
        // be skipped, as skills[3] doesn't exist.
        if (i > std::ssize(skills)) continue;
        int skillId = skills[std::size_t(i - 1)];
        // A skill missing from the reply counts as level 0, which gives a grey icon and no level
        // text.
        auto* learnt = findIn(data.skillList, skillId, &OtherSkill::skillId);
        int level = learnt ? learnt->level : 0;
        // For these skills the step decides, even if the reply lists another level.
        if (MountInfo::isStepSkill(skillId)) level = MountDefine::getBigStepByStep(data.step);
        Cell& cell = rowOf<Cell>(node);
        cell.skillicon->setSpriteFrameByName(getSkillIconRes(skillId));
        // Set in both cases, because the same nodes are used again for the next line.
        cell.skillicon->shader(level > 0 ? std::string() : Shader::SHADER_TYPE_GRAY);
        cell.skilllv->setString(level > 0 ? lang(textLevel, level) : "");
    }
}

void CheckMountUI::showEquip(const OtherModuleData& data) {
    for (int place = 1; place <= MountDefine::EQUIP_ICON_NUM; ++place) {
        // The first item configured for this type and place stands for the slot: a worn piece is
        // recognized by its id, and an empty slot shows its icon in grey. Without such an item the
        // id is 0.
        std::vector<int> templates = Item::getItemsByType(line_->equipType, place);
        int itemTId = templates.empty() ? 0 : templates.front();
        auto* worn = findIn(data.equipList, itemTId, &BagUnit::itemTId);
        auto& cell = *equipNode->getChild<ItemGrid>(fmt::format("equip{}", place));
        // The cells are reused too, so what the last line left in them goes first.
        cell.clearGrid();
        if (!worn) {
            cell.setIcon(itemTId);
            cell.setStep();
            cell.setQuality(1);
            cell.shader(Shader::SHADER_TYPE_GRAY);
        } else {
            BagUnit piece = *worn;  // with all its data: the tip also shows the refinement
            piece.itemId = 0;       // the piece isn't in the player's own bags
            piece.isBind = ITEM_NO_BING_KEY;
            cell.show(piece);
            cell.setQuality(Item::getEquipColor(worn->step, worn->strength));
            // A refinement level of 3 is shown as "+3".
            cell.setStep(fmt::format("+{}", worn->refinement_lv), "step");
            cell.shader();
        }
    }
}
