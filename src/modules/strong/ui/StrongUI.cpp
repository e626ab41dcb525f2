/*
 * Fills a window with tabs, a header about the player and one of three page lists for the chosen
 * tab. A choice of tab goes through choosePage, which stores curTab_ first, because the tab list,
 * the entry filter and later redraws read it. The power of the equipment isn't computed here:
 * askEquipFight requests it, an event brings it, and until then the pages leave its numbers blank.
 * Later events refill the ratings or the cards, while advice is filled only by choosePage.
 */
#include "modules/strong/ui/StrongUI.h"

#include "config/StrongRow.h"
#include "core/ui/Button.h"
#include "core/ui/EffectManager.h"
#include "core/ui/Progress.h"
#include "core/utils/SharedTexts.h"
#include "modules/equip/Equip.h"
#include "modules/funcOpen/FuncOpen.h"
#include "modules/heroSkill/HeroSkillDefine.h"
#include "modules/item/EquipDetails.h"
#include "modules/item/GainWays.h"
#include "modules/master/Bag.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/mount/MountLogic.h"
#include "modules/settings/Settings.h"
#include "modules/strong/Strong.h"
#include "platform/base/Change.h"

#include <fmt/format.h>

static constexpr int tooHighForFirstTab = 60, maxStars = 5;
static constexpr int textRating = 50154001, textGrade = 130760, textRaise = 130761, textLine = 100508;

// The recommend tab is shown up to level 59 and is gone from level 60. A type without a row in the
// table isn't shown, so a tab number can be tested here before it is looked up.
static bool isShownTab(int type) {
    bool isOutgrown = type == int(StrongTab::recommend) && master().attributes().level >= tooHighForFirstTab;
    return conf::stronger().find(type) && !isOutgrown;
}

void StrongUI::build() {
    cardList->setDirection(ScrollDirection::horizontal);
    itemList->setItemInterval(0);
    getChild("closeBtn")->adjustTouchBox(30);
}

void StrongUI::onShow(int tab) {
    // An unknown or outgrown tab falls back to the recommend tab, or to the ratings once that is
    // outgrown too. The ratings aren't tested, so the table needs a row for them.
    if (!isShownTab(tab)) tab = int(isShownTab(int(StrongTab::recommend)) ? StrongTab::recommend : StrongTab::ratings);
    listen<Event::ClosedEntryUpdate, Event::UpdateStrong>(&StrongUI::onUpdateTabs);
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        showHeader();
        // A new level can outgrow the open tab: reaching 60 on the recommend tab moves the player
        // to the ratings. It can also unlock entries and change the list of tabs, so the whole
        // page is rebuilt. A change of fight alone touches only the numbers.
        if (update.changed(&PlayerData::level)) choosePage(isShownTab(int(curTab_)) ? curTab_ : StrongTab::ratings);
        else if (update.changed(&PlayerData::fight)) onUpdateTabs();
    });
    // New equipment makes the stored power stale. The old number stays in view until the answer
    // arrives.
    listen<Event::RoleEquipDetail, Event::RoleEquipUpdate>(&StrongUI::askEquipFight);
    listen<Event::UpdateEquipTotalFight>([this](const Event::UpdateEquipTotalFight& total) {
        // An empty optional differs from every number, so the first answer causes a redraw even if
        // it is 0. A repeated equal answer doesn't rebuild the list.
        if (equipFight_ != total.power) {
            equipFight_ = total.power;
            onUpdateTabs();
        }
    });
    showHeader();
    choosePage(StrongTab(tab));
}

void StrongUI::showHeader() {
    const PlayerData& player = master().attributes();
    avatarIcon->setTexture(Settings::getAvatarTextureUrl(player.avatar, player.sex));
    level->setString(player.level);
    curFightText->setString(player.fight);
    recommendFightText->setString(Strong::getRecommendFight());
    gradeText->setString(Strong::getGradeString(player.fight, Strong::getRecommendFight()));
}

// ---- tabs

void StrongUI::showTabs() {
    struct Tab : Bound {
        Child<Control> node{this, "."};
        Child<Label> tbName{this, "tbName"}, selectTbName{this, "selectTbName"};
        Child<DisplayObject> selectImage{this, "selectImage"};
    };
    // Holds pointers to the table's own rows, so nothing is copied. The tap handler below takes
    // the tab by value and doesn't depend on this list.
    std::vector<const StrongTabRow*> tabs;
    for (const StrongTabRow& row : conf::stronger().rows()) {
        if (isShownTab(row.type)) tabs.push_back(&row);
    }
    fill(*itemList, tabs, [this](Tab& cell, const StrongTabRow* row, int) {
        auto tab = StrongTab(row->type);
        cell.tbName->setString(row->name);
        cell.selectTbName->setString(row->name);
        cell.tbName->setVisible(tab != curTab_);
        cell.selectTbName->setVisible(tab == curTab_);
        cell.selectImage->setVisible(tab == curTab_);
        Badges::Names growth = Strong::badgesOf(EQUIP_STRENGTH);
        growth.push_back("pet");  // the badge of all growth lines
        // Only the ratings tab gets names to watch, since its page has the buttons that lead to
        // this growth. The other tabs are bound to an empty list.
        badges().bind(*cell.node, tab == StrongTab::ratings ? growth : Badges::Names(), {-6, -4});
        onTap(*cell.node, [this, tab] {
            // A tap on the open tab does nothing, so its list keeps its content and scroll
            // position.
            if (tab != curTab_) choosePage(tab);
        });
    });
}

void StrongUI::choosePage(StrongTab tab) {
    // Stores the new tab and tells whether it differs from the old one. It has to come before
    // showTabs and the page methods, which read curTab_. A redraw of the same tab gives false.
    bool isAnother = changeTo(curTab_, tab);
    title->setString(conf::stronger().at(int(tab)).name);
    showTabs();
    // Empties the hidden lists too, so only the chosen page holds cells.
    for (ListView* list : {contentList.get(), growthList.get(), cardList.get()}) list->clearAllItems();
    // Every tab other than the two with a page of their own is advice, so a new advice row in the
    // table needs no code here.
    bool isAdvice = tab != StrongTab::ratings && tab != StrongTab::lines;
    contentList->setVisible(isAdvice);
    growthList->setVisible(tab == StrongTab::ratings);
    cardList->setVisible(tab == StrongTab::lines);
    // Advice shows no power, so this page ends before the request for the equipment's power.
    if (isAdvice) return showAdvice();
    onUpdateTabs();
    // showRatings keeps the scroll position, which suits a change of numbers. A newly chosen tab
    // has to be moved to its top here.
    if (isAnother) growthList->jumpToTop();
    // The page is already drawn with the last known power. The answer redraws it only if the
    // number has changed.
    askEquipFight();
}

void StrongUI::askEquipFight() {
    if (curTab_ == StrongTab::ratings || curTab_ == StrongTab::lines) EquipInterface::getAllEquipPower();
}

void StrongUI::onUpdateTabs() {
    if (curTab_ == StrongTab::ratings) showRatings();
    if (curTab_ == StrongTab::lines) showCards();
}

std::vector<StrongEntry> StrongUI::entries() const {
    // This is a copy, because the filter below removes entries and the table has to stay complete.
    std::vector<StrongEntry> shown = conf::stronger().at(int(curTab_)).sublist;
    std::erase_if(shown, [this](const StrongEntry& entry) {
        // A closed function hides an entry only among the growth lines. An id of 0 means that no
        // function is needed. The level applies to all tabs: an entry for level 50 is hidden at 49
        // and shown at 50.
        bool needsFunction = curTab_ == StrongTab::lines && entry.function_id > 0;
        if (needsFunction && !FuncOpen::checkSysFuncOpen(SYSFUNCDEFINE(entry.function_id))) return true;
        return entry.lv > master().attributes().level;
    });
    return shown;
}

std::int64_t StrongUI::fightPowerOf(int id) const {
    // Gives 0 while the equipment's power is unknown, so callers ask isPowerKnown before they show
    // it as a number.
    return id == EQUIP_STRENGTH ? equipFight_.value_or(0) : Strong::getFight(id);
}

bool StrongUI::isPowerKnown(int id) const { return id != EQUIP_STRENGTH || equipFight_; }

// ---- the three kinds of pages

void StrongUI::showAdvice() {
    struct Advice : Bound {
        Child<Label> title{this, "title"}, dec{this, "dec"}, text1{this, "text1"};
        Child<Image> model{this, "model"};
        Child<Button> goBtn{this, "goBtn"};
    };
    fill(*contentList, entries(), [](Advice& row, const StrongEntry& entry, int) {
        row.title->setString(entry.name);
        row.dec->setString(entry.des);
        row.text1->setString(lang(textRating));
        row.model->setSpriteFrameByName(fmt::format("playhallicon_{}", entry.icon));
        row.model->setScale(entry.scale);
        for (int star = 1; star <= maxStars; ++star) {
            // With 3 stars, the first three pictures are shown and the last two hidden. The
            // pictures are looked up beside the title, under names numbered from 1 to maxStars.
            row.title->getParent()->getChild(fmt::format("starwhitesmall{}", star))->setVisible(star <= entry.star);
        }
        row.goBtn->setString(lang(texts::go));
        // The id is copied because entry is only a reference and the tap comes after this row has
        // been filled.
        row.goBtn->onClick = [id = entry.id] { gainWays().goFrom(nullptr, id); };
    }, {.fade = 0.2f, .step = 0.04f});
}

// Shows the model at the middle of the holder's lower edge. A row without an effect shows nothing.
static void showModel(Control& holder, const StrongModelRow& model, Vec2 addOffset = {}) {
    // The old effect is removed before the test of show_id, so a holder that is filled again with
    // an empty row doesn't keep it.
    holder.removeAllChildren();
    holder.touchEnabled = false;
    if (model.show_id <= 0) return;
    Ref<EffectAnimation> effect =
        model.show_add_id == 0
            ? EffectManager::createEffectById("strong", model.show_id)
            : EffectManager::createEffectMirrorById("strong", model.show_id, model.show_add_id, addOffset);
    holder.addChild(effect);
    effect->setScale(model.suofang);
    effect->setPosition(holder.bottomInner() + Vec2{model.pianyi_x, model.pianyi_y});
    effect->playAnimation(Loop::yes);
}

static StrongModelRow ownModelOf(const StrongEntry& entry) {
    // The values follow the order of StrongModelRow's fields. The entry's icon serves as an effect
    // id here, while showAdvice uses it in a picture's name.
    return {0, entry.icon, entry.icon_add, entry.scale, entry.offset_x, entry.offset_y};
}

// This page means the guild's skills and the hero's passive skills. The gain ways GUILD and ROLE lead elsewhere.
static void goToRaise(int id) {
    constexpr int wayToGuildSkills = 138;
    // Only these two ids are redirected. Any other entry's id is itself the gain way.
    if (id == ROLE) gainWays().go(ROLE, UnActiveSkill);
    else gainWays().goFrom(nullptr, id == GUILD ? wayToGuildSkills : id);
}

void StrongUI::showRatings() {
    struct Growth : Bound {
        Child<Label> title{this, "title"}, grade{this, "grade"}, figth{this, "figth"}, gradeText{this, "gradeText"};
        Child<Control> model{this, "model"};
        Child<Progress> figthGrogress{this, "figthGrogress"};
        Child<Button> upBtn{this, "upBtn"};
    };
    fill(*growthList, entries(), [this](Growth& row, const StrongEntry& entry, int) {
        std::int64_t value = fightPowerOf(entry.id), wanted = Strong::getRecommendFight(entry.id);
        row.title->setString(entry.name);
        row.grade->setString(lang(textGrade));
        showModel(*row.model, ownModelOf(entry));
        row.figth->setString(isPowerKnown(entry.id) ? fmt::format("{}/{}", value, wanted) : "");
        // Without a recommended value the bar stays empty, which also avoids a division by zero.
        // 500 of 2000 gives 25 percent, and 3000 of 2000 is capped at 100.
        row.figthGrogress->setPercent(wanted > 0 ? std::min(100.0, 100.0 * double(value) / double(wanted)) : 0);
        row.gradeText->setString(isPowerKnown(entry.id) ? Strong::getGradeString(value, wanted) : "");
        row.upBtn->setString(lang(textRaise));
        row.upBtn->onClick = [id = entry.id] { goToRaise(id); };
        badges().bind(*row.upBtn, Strong::badgesOf(entry.id));
    }, {.jumpToTop = false});
}

static StrongModelRow modelOfLine(const StrongEntry& entry, int bigStep) {
    // The key is the entry's id with the big step written behind it: id 12 at big step 3 looks up
    // row 123.
    const StrongModelRow* row = conf::stronger_zl().find(std::stoll(fmt::format("{}{}", entry.id, bigStep)));
    StrongModelRow model = row ? *row : StrongModelRow();
    // An entry without an added icon gets a single effect, even if the row names a second one.
    if (entry.icon_add == 0) model.show_add_id = 0;
    return model;
}

void StrongUI::showCards() {
    struct Card : Bound {
        Child<Control> node{this, "."}, model{this, "model"};
        Child<Label> name{this, "name"}, fightText{this, "fightText"}, gradeText{this, "gradeText"};
    };
    fill(*cardList, entries(), [this](Card& card, const StrongEntry& entry, int) {
        // An entry that belongs to a mount line shows its current big step in the name and in the
        // model. Any other entry has a fixed name and model.
        if (const MountKind* line = findIn(MountDefine::TAB_LIST, entry.id, &MountKind::function)) {
            int bigStep = MountDefine::getBigStepByStep(MountLogic::getStepByFunTypeStr(line->sType));
            card.name->setString(lang(textLine, entry.name, bigStep));
            showModel(*card.model, modelOfLine(entry, bigStep), {20, 20});
        } else {
            card.name->setString(entry.name);
            showModel(*card.model, ownModelOf(entry));
        }
        std::int64_t value = fightPowerOf(entry.id), wanted = Strong::getRecommendFight(entry.id);
        // A card shows only the player's own power. The recommended value still counts for the
        // grade.
        card.fightText->setString(isPowerKnown(entry.id) ? std::to_string(value) : "");
        card.gradeText->setString(isPowerKnown(entry.id) ? Strong::getGradeString(value, wanted) : "");
        onTap(*card.node, [id = entry.id] { gainWays().goFrom(nullptr, id); });
    }, {.jumpToTop = false});
}
