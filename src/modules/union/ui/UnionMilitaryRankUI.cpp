/*
 * These two panels show military ranks: one sets the present rank beside the next and asks for
 * promotion, the other celebrates the result. A tap only sends a request. The server's answer
 * arrives as events: one redraws the ranks, and one opens the result panel with the values of the
 * rise. The rank panel also redraws when the player's prestige changes, since that decides the
 * state of its button.
 */
#include "modules/union/ui/UnionMilitaryRankUI.h"

#include "core/ui/Effects.h"
#include "core/ui/Helpers.h"
#include "core/ui/SharedEffects.h"
#include "modules/master/Master.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/public/Public.h"
#include "modules/union/UnionInfo.h"
#include "platform/engine/Action.h"

// Rows for attributes in both layouts. Rows a rank doesn't fill are hidden, and attributes past
// the seventh aren't shown.
static constexpr std::size_t rankAttributes = 7;

static std::string nameOf(const MilitaryRankRow& rank) {
    // A second part of 0 means that the name has only one.
    return lang(rank.prestige_name1) + (rank.prestige_name2 ? lang(rank.prestige_name2) : "");
}

static void showRankName(Label& label, const MilitaryRankRow* rank) {
    constexpr int textNoRankYet = 135053;
    label.setString(rank ? nameOf(*rank) : lang(textNoRankYet));
    // Without a rank, the label keeps its colour.
    if (rank) label.setFontColor(Color::parseStr(rank->name_colour));
}

static void askForPromotion() { network().sendMsg(CS_ASK_MILITARY_UPGRADE{}); }

void UnionMilitaryRankUI::build() {
    constexpr int textPromote = 133312;
    btnUpgrade->setString(lang(textPromote));
    btnUpgrade->onClick = askForPromotion;
}

void UnionMilitaryRankUI::onShow() {
    listen<Event::UnionMilitaryDataRefresh>([this](auto&) { refresh(); });
    listen<Event::UnionMilitaryUpgrade>([](const Event::UnionMilitaryUpgrade& promotion) {
        uiManager().openUI(Screen::UnionMilitaryResultUI, promotion.rise);
    });
    listen<Event::PlayerDataUpdate>([this](const Event::PlayerDataUpdate& update) {
        // The event also reports other changes to the player's data, which don't matter here.
        if (update.changed(&PlayerData::prestige)) refresh();
    });
    refresh();
}

void UnionMilitaryRankUI::refresh() {
    constexpr int textEnough = 134033, textTooLittle = 134035, textIsHighest = 50160039;
    const UnionInfo& info = unionInfo();
    // Null at the highest rank. `needed` is then 0, and the line with the prestige is hidden.
    const MilitaryRankRow* next = conf::military_rank_cfg().find(info.militaryLv + 1);
    std::int64_t has = master().attributes().prestige, needed = next ? next->prestige : 0;
    money->setVisible(next);
    money->setString(richLang(has < needed ? textTooLittle : textEnough, has, needed));
    // Having exactly enough counts: 500 of 500 lights the button, 499 doesn't.
    showBtnEffect(*btnUpgrade, effects::fightLight, next && has >= needed);
    // The highest rank is tested first: with `needed` at 0 it would otherwise pass for a promotion
    // that can be paid.
    if (!next) disable(*btnUpgrade, [] { refuse(textIsHighest); });
    else if (has < needed) disable(*btnUpgrade, askForPromotion);  // the server says why not
    else enable(*btnUpgrade);
    showRank(*left, conf::military_rank_cfg().find(info.militaryLv), info.curMilitaryFight);
    showRank(*right, next, info.nextMilitaryFight);
}

// Without a rank the card swaps its "info" part for "top". This happens on the right at the
// highest rank, and on the left when the player's level has no row.
void UnionMilitaryRankUI::showRank(Control& card, const MilitaryRankRow* rank, std::int64_t fight) {
    card.find("info")->setVisible(rank);
    card.find("top")->setVisible(!rank);
    if (!rank) return;
    auto label = [&](const std::string& path) -> Label& { return *card.find<Label>("info/" + path); };
    showRankName(label("levelName"), rank);
    label("fight/fightNumber").setString(std::to_string(fight));
    for (std::size_t i = 0; i < rankAttributes; ++i) {
        // Rows count from 1: a rank with 4 attributes fills "att01" to "att04" and hides the other
        // three.
        std::string row = "att/att0" + std::to_string(i + 1);
        bool isThere = i < rank->attr_list.size();
        card.find("info/" + row)->setVisible(isThere);
        if (!isThere) continue;
        label(row + "/lblAtt").setString(Public::getAttName(rank->attr_list[i].type));
        label(row + "/number").setString("+" + std::to_string(rank->attr_list[i].value));
    }
}

void UnionMilitaryResultUI::onShow(const MilitaryRise& rise) {
    // The text cuts off the fraction, so the half second lets the count begin at 10 and keep it
    // briefly before it turns to 9.
    constexpr double openSeconds = 10.5;
    constexpr int textClosesIn = 134065;
    fillIn(rise);
    showPartsInTurn();
    createAutoreleaseEffect(*this, effects::levelUp, "levelUp");
    countdown(*this, *lblTips, openSeconds,
              {.text = [](double left) { return lang(textClosesIn, int(left)); }, .onEnd = [this] { closeUI(); }});
}

void UnionMilitaryResultUI::fillIn(const MilitaryRise& rise) {
    // `militaryLv` is the level after the promotion, so the old rank is one below. For a first
    // rank `before` is null: the name reads as no rank yet, and the old values are 0.
    const MilitaryRankRow *now = conf::military_rank_cfg().find(rise.militaryLv),
                          *before = conf::military_rank_cfg().find(rise.militaryLv - 1);
    showRankName(*levelBefore, before);
    if (now) showRankName(*levelAfter, now);
    fightNow->setString(std::to_string(rise.lastFight));
    fightRaise->setString("+" + std::to_string(rise.fight));
    FontNumber->setString(std::to_string(rise.talent));
    for (std::size_t i = 0; i < rankAttributes; ++i) {
        auto& row = *att->find<Control>("item" + std::to_string(i + 1));
        row.setVisible(now && i < now->attr_list.size());
        // Past this line `now` isn't null, since a row is visible only with it.
        if (!row.isVisible()) continue;
        // Attributes are matched by their place in the list, so both ranks must list them in the
        // same order. A rise from 100 to 150 shows 100 and +50; an attribute the old rank lacked
        // shows 0 and its full value.
        std::int64_t had = before && i < before->attr_list.size() ? before->attr_list[i].value : 0;
        row.find<Label>("attName")->setString(Public::getAttName(now->attr_list[i].type));
        row.find<Label>("numberBefore")->setString(std::to_string(had));
        row.find<Label>("numberAfter")->setString("+" + std::to_string(now->attr_list[i].value - had));
        // A background on every other row, starting with the first.
        row.find("itembg")->setVisible(i % 2 == 0);
    }
}

void UnionMilitaryResultUI::showPartsInTurn() {
    using namespace engine;
    constexpr float fadeSeconds = 0.5f;
    // Actions from an earlier showing may still run and would disturb the new ones. The caption
    // then shrinks from double size, swells once and settles, all within 0.4 seconds, before the
    // first part appears.
    caption->stopAllActions();
    caption->setScale(2);
    caption->runAction(sequence(scaleTo(0.2f, 1), scaleTo(0.1f, 1.3f), scaleTo(0.1f, 1)));
    float comesAfter = 0.5f;
    // Each part starts as the one before it is fully visible: at 0.5, 1, 1.5 and 2 seconds, so the
    // last is done at 2.5.
    for (Control* part : {title.get(), fight.get(), att.get(), talent.get()}) {
        part->stopAllActions();
        // Lets the labels and images inside the part fade along with it.
        part->setCascadeOpacityEnabled(true);
        part->setOpacity(0);
        part->runAction(sequence(delay(comesAfter), fadeTo(fadeSeconds, 255)));
        comesAfter += fadeSeconds;
    }
}
