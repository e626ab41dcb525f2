/*
 * Fills the sheet that describes one skill and sends the request to learn or upgrade it. build has
 * to run first, as it binds the controls and sets the captions and click handlers. After that,
 * show can be called for one skill after another: it gets a SkillDetail, hides the parts that are
 * empty in it, and passes the rest to showRows and showCost. The two buttons share the id of the
 * skill shown last.
 */
#include "modules/heroSkill/ui/SkillSheet.h"

#include "config/SkillRow.h"
#include "core/base/TapMeaning.h"
#include "core/managers/AudioEngineManager.h"
#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/Inks.h"
#include "core/utils/SharedTexts.h"
#include "modules/heroSkill/HeroSkill.h"
#include "modules/item/Item.h"
#include "modules/master/SkillBook.h"

#include <fmt/format.h>

// Paths of the fixed captions within the sheet, each with the number of its text.
static constexpr std::pair<const char*, int> skillCaptions[] = {{"base/typetitle", 70141},
                                                                {"base/leveltitle", 70142},
                                                                {"base/cdtitle", 70143},
                                                                {"levelup/levelup/txtlevelup", 70144},
                                                                {"levelup/jihuo/txtjihuo", 70145},
                                                                {"des1/destitle1", 70146},
                                                                {"des2/destitle2", 70147},
                                                                {"levelup/destitle3", 70148},
                                                                {"luomoCon/gotoluomo/txtgotoluomo", 70150}};

void SkillSheet::build(Control& describe, Wording wording, Call<void()> goToLuomo) {
    bind(describe, describe.getName());
    wording_ = wording;
    for (auto [path, text] : skillCaptions) describe.find<Label>(path)->setString(lang(text));
    // The id is read at the click, not here, so the handlers don't have to be set again when
    // another skill is shown.
    raise->onClick = [this] { HeroSkill::reqSkillUp(skillId_); };
    jihuo->onClick = [this] { HeroSkill::reqSkillUp(skillId_); };
    gotoluomo->onClick = std::move(goToLuomo);
}

SkillDetail SkillSheet::show(SkillType type, int skillId) {
    using namespace HeroSkillDefine;
    skillId_ = skillId;
    SkillDetail detail = describeSkill(type, skillId);
    skillname->setString(getSkillConfig(skillId).name);
    skillicon->setSpriteFrameByName(getSkillIconRes(skillId));
    // The state is empty for a learnt skill that can still be raised, and the label is hidden
    // then.
    skillstate->setVisible(detail.state.has_value());
    if (detail.state) {
        skillstate->setString(SkillStateTxt(*detail.state));
        skillstate->setFontColor(SkillStateColor(*detail.state));
    }
    showRows(type, detail);
    effect->setString(detail.effect);
    nextEffect->setString(detail.nextEffect.value_or(""));
    des2->setVisible(detail.nextEffect.has_value());
    luomoCon->setVisible(detail.leadsToLuomo);
    levelup->setVisible(detail.cost.has_value());
    setTapTarget(*levelup, skillId);
    // Without a cost the whole levelup part is hidden, so its old contents can stay.
    if (detail.cost) showCost(type, *detail.cost);
    return detail;
}

// Type, level and cooldown share the space beside the picture.
void SkillSheet::showRows(SkillType type, const SkillDetail& detail) {
    using namespace HeroSkillDefine;
    constexpr int textSeconds = 50619;
    double seconds = detail.cooldown.value_or(0);
    // An empty level gives 0/0, which is never seen because its row is hidden below.
    SkillDetail::Level level = detail.level.value_or(SkillDetail::Level{});
    skilltype->setString(SkillTypeTxt(type));
    skilllevel->setString(fmt::format("{}/{}", level.now, level.max));
    // If wording_.cooldown is set, that text has the seconds put into it. Otherwise the number is
    // followed by the word for seconds.
    skillcd->setString(wording_.cooldown ? lang(wording_.cooldown, seconds) : numberText(seconds) + lang(textSeconds));

    struct Row {
        Label &title, &value;
        bool isShown;
    } rows[] = {{*typetitle, *skilltype, true},
                {*leveltitle, *skilllevel, detail.level.has_value()},
                {*cdtitle, *skillcd, detail.cooldown.has_value()}};
    // The rows are centred on the home position of the level row. With middle = 100 and pitch =
    // 30, three rows lie at 130, 100 and 70, two at 100 + 30 * 1 / 2 = 115 and 85, and a single
    // one at 100.
    float middle = leveltitle->home().y, pitch = typetitle->home().y - middle;
    float y = middle + pitch * float(std::ranges::count(rows, true, &Row::isShown) - 1) / 2;
    for (const Row& row : rows) {
        for (Label* label : {&row.title, &row.value}) {
            label->setVisible(row.isShown);
            label->setPositionY(y);
        }
        // A hidden row takes no space, so the next one moves up into its place.
        if (row.isShown) y -= pitch;
    }
}

void SkillSheet::showCost(SkillType type, const SkillDetail::Cost& cost) {
    std::string item = type == UnActiveSkill ? Item::getItemName(cost.itemTId) + wording_.afterItem : "";
    grid->setIcon(cost.itemTId);
    txtcon->setString(fmt::format("{}{}/{}", item, cost.have, cost.need));
    txtcon->setFontColor(cost.isAffordable() ? ink::jadeOnPaper : ink::redOnPaper);
    // The visibility has to be set before shownButton() is called below, since that picks the
    // button by whether jihuo is visible.
    jihuo->setVisible(cost.isLearning);
    raise->setVisible(!cost.isLearning);
    if (cost.isAffordable()) enable(shownButton());
    else disable(shownButton(), [] { refuse(texts::noMaterial); });
}

void SkillSheet::playLevelUpEffect() {
    using namespace HeroSkillDefine;
    // The counter gives each effect a name of its own, so one started while another is still
    // playing doesn't share its name.
    std::string name = "skillLvUpeffect" + std::to_string(++effectsPlayed_);
    createAutoreleaseEffect(*icon, LEVEL_UP_EFFECT, name)->setPosition(icon->bottomInner());
    audioEngineManager().playEffect("ui_item_level_up");
}
