/*
 * Paints one growth line of another player from a single OtherModuleData: the model, the name and
 * step pictures, two pill boxes, skills, equipment and attributes. build has to run first, because
 * it binds the children that the other methods write to. updateShow then fills the line's own
 * parts and updateMasterAttr the fight number and attributes. The same cells serve line after
 * line, so each update also hides or resets what the new data doesn't fill, and the model is
 * removed and made anew.
 */
#include "modules/unused/charWindows/ui/LineSheet.h"

#include "config/ItemRow.h"
#include "config/SkillRow.h"
#include "core/base/Shader.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/EffectManager.h"
#include "core/utils/Lang.h"
#include "modules/item/Item.h"
#include "modules/master/SkillBook.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/MountLogic.h"
#include "modules/unused/charWindows/ui/CharSheet.h"

#include <fmt/format.h>

static constexpr float modelLift = 40, floatBy = 10;
// The model starts almost invisible and fades in from here.
static constexpr int startOpacity = 5;
static constexpr int textOfLevel = 116, textPlus = 69809;

static constexpr std::pair<MountType, const char*> voices[] = {{TYPE_ZQ, "ui_click_zuoqi"},
                                                               {TYPE_LC, "ui_chongwu_click"},
                                                               {TYPE_LW, "ui_get_new_lingwu"},
                                                               {TYPE_XY, "ui_lingyu_4"}};

// The order fixes the place on the sheet: the first entry goes to child "att1", the eighth to
// "att8". Another entry needs another such child in the layout.
static constexpr std::pair<AttrKey, int> attributeRows[] = {  // with their captions
    {UPDATE_ATTACK, 301}, {UPDATE_DEFENSE, 302},  {UPDATE_MAX_HP, 303},   {UPDATE_HIT, 304},
    {UPDATE_EVADE, 305},  {UPDATE_CRITICAL, 306}, {UPDATE_TENACITY, 307}, {UPDATE_DEEPEN_DAMAGE, 309}};

namespace {
// This and the next three structs name the children of one repeated cell. rowOf applies them to a
// node, so the names have to match the layout.
struct PillBox : Bound {
    Child<Image> icon{this, "icon"};
    Child<Label> count{this, "count"};
};
struct SkillCell : Bound {
    Child<Image> icon{this, "icon"};
    Child<Label> name{this, "name"}, level{this, "skilllv"};
};
struct EquipCell : Bound {
    Child<ItemGrid> grid{this, "com.img.goods2"};
    Child<Label> name{this, "name"};
};
struct AttributeRow : Bound {
    Child<Label> caption{this, "caption"}, value{this, "value"};
};
}

// Numbers start at 1, so numbered(*skillcon, "skillcon", 1) is the child "skillcon1". The layout
// must contain the child, since the result is dereferenced at once.
static DisplayObject& numbered(const Control& group, const char* name, int number) {
    return *group.getChild(name + std::to_string(number));
}

void LineSheet::build(Control& root) {
    bind(root, root.getName());
    // The effect is made from the `power` label, so bind has to come first.
    power_ = createFightEffect(*power, {.center = true, .scrolls = false});
}

void LineSheet::updateShow(const MountKind& line, const OtherModuleData& data) {
    showModel(line, data.step);
    // A step without a config row hides both pictures, while the model, pills, skills and
    // equipment are still updated.
    bool known = MountInfo::getMountConfig(line.sType, data.step);
    mountname->setVisible(known);
    mountstep->setVisible(known);
    if (known) {
        int bigStep = MountDefine::getBigStepByStep(data.step);
        // With oldType 1 and big step 3 the frames are "mountname_1_03" and "mountstep_03".
        mountname->setSpriteFrameByName(fmt::format("mountname_{}_{:02}", line.oldType, bigStep));
        mountname->setFrameSize();
        mountstep->setSpriteFrameByName(fmt::format("mountstep_{:02}", bigStep));
    }
    updateZZCZShow(line, data);
    updateSkillShow(line, data);
    updateEquipShow(line, data);
}

// The floating motion runs on body and not on the model, so removing the children wouldn't end it.
// It is stopped before body goes back home; otherwise it would carry the next model away from
// there.
void LineSheet::removeModel() {
    body->removeAllChildren();
    body->stopAllActions();
    body->setPosition(body->home());
}

void LineSheet::showModel(const MountKind& line, int step) {
    using namespace engine;
    removeModel();
    const FigureRow* row = MountInfo::getModelData(line.sType, step);
    // The old model is already gone here, so a missing row or a show_id of 0 leaves the place
    // empty instead of showing the previous line's model.
    if (!row || row->show_id <= 0) return warnOnce(fmt::format("no model for step {} of {}", step, line.stepTable));
    auto model =
        body->add(EffectManager::createEffectById(fmt::format("mountshow{}_{}", int(line.sType), step), row->show_id));
    // An offset missing from the row counts as 0. With uishow_offset_y at -15, y is shifted by -15
    // + 40 = 25.
    model->setPosition(body->innerPoint(0.5f, 0) +
                       Vec2{row->uishow_offset_x.value_or(0), row->uishow_offset_y.value_or(0) + modelLift});
    model->setOpacity(startOpacity);
    model->playAnimation(Loop::yes);
    model->runAction(fadeIn(MountDefine::FIGURE_SHOW_TIME));

    body->touchEnabled = true;
    // Body receives the touches, but the listener is bound to the model's lifetime. It goes when
    // the model is replaced, so one touch doesn't play the voices of lines shown earlier. A type
    // without an entry in `voices` stays silent.
    body->events().listen<Event::TouchEvent>(model->lifetime(), [type = line.sType](const Event::TouchEvent& event) {
        if (event.touch.etype != TouchPhase::began) return;
        for (auto [speaker, sound] : voices)
            if (speaker == type) audioEngineManager().playEffect(sound);
    });
    if (line.sType != TYPE_SB) return;
    // Both targets are reckoned from home and not from the current position, so the endless loop
    // can't drift. One cycle goes to home + 10 and then to home - 10, one second each.
    auto floatTo = [this](float height) { return eased(Ease::sineOut, moveTo(1, body->home() + Vec2{0, height})); };
    body->runAction(repeatForever(sequence(floatTo(floatBy), floatTo(-floatBy))));
}

void LineSheet::updateZZCZShow(const MountKind& line, const OtherModuleData& data) {
    const StepRow* row = MountInfo::getMountConfig(line.sType, data.step);
    // Fills one pill box, for example with "3/10". A maximum of 0 hides it, which is also what
    // happens to both boxes when the step has no config row.
    auto show = [&](Button& box, Mount::Pill pill, int taken, int max) {
        box.setVisible(max > 0);
        rowOf<PillBox>(box).icon->setSpriteFrameByName(fmt::format("mountdrug_{}_{}", line.oldType, int(pill)));
        rowOf<PillBox>(box).count->setString(fmt::format("{}/{}", taken, max));
        // The click comes after this call has returned, so the handler copies its values instead
        // of holding on to `line` and `data`.
        box.onClick = [type = line.sType, pill, step = data.step, taken] {
            bool isOfAptitude = pill == Mount::USE_PILL_TYPE_ZZ;
            uiManager().openUI(isOfAptitude ? Screen::MountQualificationsTips : Screen::MountGrowUpTips,
                               {type, step, taken, true});
        };
    };
    show(*zzcontent, Mount::USE_PILL_TYPE_ZZ, data.aptitudeNum, row ? row->apti_num : 0);
    show(*czcontent, Mount::USE_PILL_TYPE_CZ, data.growNum, row ? row->inner_alchemy_num : 0);
}

void LineSheet::updateSkillShow(const MountKind& line, const OtherModuleData& data) {
    // The line's type decides which skills appear; the player's own list only decides their colour
    // and level.
    std::vector<int> shown = MountInfo::getShowSkillsByType(line.sType);
    for (int i = 1; i <= MountDefine::SKILL_ICON_NUM; ++i) {
        DisplayObject& node = numbered(*skillcon, "skillcon", i);
        // Children count from 1 and the vector from 0. With two skills, i = 3 gives nullptr and
        // the cell is hidden, as it is for an id without a skill row.
        const SkillRow* skill = i <= int(shown.size()) ? conf::skill().find(shown[std::size_t(i - 1)]) : nullptr;
        node.setVisible(skill);
        if (!skill) continue;
        auto* learned = findIn(data.skillList, skill->id, &OtherSkill::skillId);
        // A step skill shows no level, and it counts as owned as soon as the player has any skill
        // of this line. With an empty list it stays grey like the rest.
        bool isInborn = !data.skillList.empty() && MountInfo::isStepSkill(skill->id);
        bool hasLevel = !isInborn && learned;
        SkillCell& cell = rowOf<SkillCell>(node);
        cell.icon->setSpriteFrameByName(getSkillIconRes(skill->id));
        cell.icon->setEffect(isInborn || hasLevel ? 0 : Shader::SHADER_EFFECT_TYPE_GRAY);
        cell.name->setString(skill->name);
        cell.level->setString(hasLevel ? std::to_string(learned->level) + lang(textOfLevel) : "");
        riseIntoPlace(node, i - 1);
    }
}

void LineSheet::updateEquipShow(const MountKind& line, const OtherModuleData& data) {
    std::map<int, std::vector<int>> items = Item::getItemsByType(line.equipType);
    for (int i = 1; i <= MountDefine::EQUIP_ICON_NUM; ++i) {
        DisplayObject& node = numbered(*equipcon, "equipcon", i);
        // Operator [] adds an empty vector for a place without items, which then gets id 0.
        // Otherwise the first item of the place stands for it, and only a worn item with that same
        // id counts as worn.
        int itemTId = items[i].empty() ? 0 : items[i][0];
        auto* worn = findIn(data.equipList, itemTId, &BagUnit::itemTId);
        EquipCell& cell = rowOf<EquipCell>(node);
        cell.name->setString(Item::getItemName(itemTId));
        // The grid may still show the equipment of the line before.
        cell.grid->clearGrid();
        cell.grid->setIcon(itemTId);
        if (worn) {
            cell.grid->shader();
            cell.grid->setQuality(Item::getEquipColor(worn->step, worn->strength));
            // Step 3 and strength 5 give "3", the joining text and "5".
            cell.grid->setStep(std::to_string(worn->step) + lang(textPlus) + std::to_string(worn->strength), "step");
        } else {
            cell.grid->setQualityColor();
            cell.grid->shader(Shader::SHADER_TYPE_GRAY);
        }
        riseIntoPlace(node, i + 3);
    }
}

void LineSheet::updateMasterAttr(const OtherModuleData& data) {
    power_.setString(data.fight);
    int number = 0;
    for (auto [key, caption] : attributeRows) {
        // The number advances before the test, so an attribute that wasn't sent leaves its place
        // hidden and the later ones don't move up.
        DisplayObject& node = numbered(*reward, "att", ++number);
        auto* given = findIn(data.attrList, key, &OtherAttr::attrType);
        node.setVisible(given);
        if (!given) continue;
        rowOf<AttributeRow>(node).caption->setString(lang(caption));
        rowOf<AttributeRow>(node).value->setString(std::to_string(given->attr));
    }
}
