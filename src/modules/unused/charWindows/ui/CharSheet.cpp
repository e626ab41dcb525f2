/*
 * Fills in a character's sheet from one OtherPlayerData record. build() binds the nodes, writes
 * the fixed captions and creates the portrait and the power effect, so it must run before the
 * other methods. showInfo() may then be called again for each change, while the two action methods
 * only animate what is already there.
 */
#include "modules/unused/charWindows/ui/CharSheet.h"

#include "core/Config.h"
#include "core/utils/Lang.h"
#include "modules/master/MasterDefine.h"
#include "qkgame/view/FigurePortrait.h"

#include <fmt/format.h>

// Each key is the start of a node's name: "attack" leads to "attacktiteltxt" for the caption and
// to "attacklabel" for the value.
static constexpr std::pair<const char*, int> captions[] = {
    {"school", 70101},       {"guild", 70102},        {"attack", 70104}, {"defense", 70105}, {"hp", 70106},
    {"hit", 70107},          {"critic", 70108},       {"evade", 70109},  {"tenaci", 70110},  {"criticaldamage", 70111},
    {"deependamage", 70112}, {"reducedamage", 70113}, {"evil", 70114},   {"charm", 70115},   {"honey", 70116}};

using Who = OtherPlayerData;
// Holds just the values shown as bare numbers; showInfo() writes the guild and the percentages
// itself.
static constexpr std::pair<const char*, std::int64_t Who::*> plainValues[] = {
    {"attack", &Who::attack}, {"defense", &Who::defense}, {"hp", &Who::maxHp},      {"hit", &Who::hit},
    {"critic", &Who::critic}, {"evade", &Who::evade},     {"tenaci", &Who::tenaci}, {"evil", &Who::evil},
    {"charm", &Who::charm},   {"honey", &Who::honey}};

// A layout may lack some rows.
static void write(const Control& rows, const std::string& label, const std::string& text) {
    if (auto found = rows.getChild<Label>(label)) found->setString(text);
}

std::string percentText(std::int64_t hundredths) { return fmt::format("{:.1f}%", double(hundredths) / 100); }

void riseIntoPlace(DisplayObject& cell, int order) {
    using namespace engine;
    constexpr float depth = 15, step = 0.036f, seconds = 0.3f;
    cell.stopAllActions();
    // Starts from home and not from the present place, so a cell caught halfway by a second call
    // doesn't sink further.
    cell.setPosition(cell.home() - Vec2{0, depth});
    cell.setOpacity(0);
    cell.runAction(sequence(delay(step * float(order)),
                            together(eased(Ease::sineInOut, moveTo(seconds, cell.home())), fadeIn(seconds))));
}

void CharSheet::build(Control& root, OnEquip onEquip) {
    constexpr int textSchool = 70129;
    // Comes first, since the members name their nodes by paths below this root.
    bind(root, root.getName());
    for (auto [row, text] : captions) write(*attr, row + std::string("titeltxt"), lang(text));
    write(*attr, "schoollabel", lang(textSchool));
    vip->setVisible(!config().IsBanshu);
    vipNumber->setVisible(!config().IsBanshu);
    fight_ = createFightEffect(*fight, {.center = true});
    portrait_ = figure->add(createFigurePortrait());
    portrait_->setScale(CHAR_INFO_FIGURE_SCALE);
    portrait_->moveToCenter(CHAR_INFO_FIGURE_POS.x, CHAR_INFO_FIGURE_POS.y);
    pieces_.build(*equip, onEquip);
}

void CharSheet::showInfo(const OtherPlayerData& who) {
    constexpr int textLevel = 70130, textNoGuild = 70103;
    portrait_->updateFigure(who.dressId, who.arms, who.wing);
    name->setString(who.playerName);
    level->setString(lang(textLevel, who.level));
    vipNumber->setString(std::to_string(who.vipLevel));
    // An unchanged power isn't set again, as showInfo() also runs when other values change. A 0 is
    // written every time.
    if (fight_.getCurValue() != who.fight || who.fight == 0) fight_.setString(who.fight);
    write(*attr, "guildlabel", who.guildId == GuildId::None ? lang(textNoGuild) : who.guildName);
    for (auto [row, value] : plainValues) write(*attr, row + std::string("label"), std::to_string(who.*value));
    // The whole division drops the fraction: 1250 adds 12 to the default. The two rows below keep
    // one decimal, so 1250 would read 12.5%.
    write(*attr, "criticaldamagelabel", std::to_string(DEFAULT_CRITICAL_DAMAGE + who.criticalDamage / 100) + "%");
    write(*attr, "deependamagelabel", percentText(who.deepenDamage));
    write(*attr, "reducedamagelabel", percentText(who.reduceDamage));
}

void CharSheet::showFigureAction() {
    // Ends a fade that is still running, which would otherwise work on the opacity together with
    // the new one.
    portrait_->stopAllActions();
    portrait_->setOpacity(0);
    portrait_->runAction(engine::fadeIn(CHAR_INFO_UI_FIGURE_FADE_TIME));
}

void CharSheet::showEquipAction() {
    int order = 3;
    // The order is raised before use, so the first cell gets 4 and waits 4 * 0.036 = 0.144
    // seconds, the next one 0.18.
    for (ItemGrid* cell : pieces_.cells()) riseIntoPlace(*cell, ++order);
}
