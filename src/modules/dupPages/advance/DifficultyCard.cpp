/*
 * Paints one difficulty of an advance dungeon on its card, from the dungeon's state and its config
 * row. show passes both on in three steps: the head with pictures, power and stars, then the
 * awards of a first or a repeated win, then the three-star awards behind a level lock. Both rows
 * of awards go through showCells. A dungeon counts as passed once starLevel isn't 0.
 */
#include "modules/dupPages/advance/DifficultyCard.h"

#include "config/AwardRow.h"

static constexpr int textThreeStarAwards = 111257, textNotOpenYet = 111269, textNeedsLevel = 111258;
static constexpr float cellSpacing = 85;
static constexpr std::size_t maxFirstAwards = 2;

void DifficultyCard::show(const AdvanceDup& dup) {
    const DupRow& row = Advance::rowOfDup(dup);
    showHead(dup, row);
    showAwards(dup, row);
    showThreeStarAwards(row);
}

void DifficultyCard::showHead(const AdvanceDup& dup, const DupRow& row) {
    Advance::StepArt art = Advance::artOfStep(row.level_step, Advance::stepsWithArt);
    bool isPassed = dup.starLevel != 0;
    dupbg->setSpriteFrameByName(art.cardBg);
    emblem->setSpriteFrameByName(art.emblem);
    sprName->setSpriteFrameByName(art.name2);
    imgRecommend->setVisible(!isPassed && hasLevelFor(row));

    lblFight->setFontName(hasPower(row.recommend_fighting) ? "fightup" : "fightdown");
    lblFight->setString(row.recommend_fighting);
    lblFight->setVisible(!isPassed);
    imgFight->setVisible(!isPassed);
    for (int number = 1; number <= 3; ++number) {
        auto& star = *top->getChild<Image>("imgStar" + std::to_string(number));
        // With starLevel 2, stars 1 and 2 are yellow and star 3 is black.
        star.setSpriteFrameByName(dup.starLevel >= number ? "qk.img.staryellow" : "qk.img.starblack");
        star.setVisible(isPassed);
    }
}

void DifficultyCard::showAwards(const AdvanceDup& dup, const DupRow& row) {
    bool isPassed = dup.starLevel != 0;
    Awards awards = conf::awardsOf(DupDefine::advanceAwardOf(row, isPassed));
    // The min keeps resize from adding blank awards: a passed dungeon shows at most one, an
    // unpassed one at most two.
    awards.resize(std::min(awards.size(), isPassed ? 1 : maxFirstAwards));
    awardCaption->setString(lang(isPassed ? DupText::passAward : DupText::firstAward));
    awardCaption->setFontColor(isPassed ? Color::WHITE : dupYellow);
    lblCnt->setVisible(isPassed && !awards.empty());
    // lblCnt is visible only if there is an award, so front() has one to return.
    if (lblCnt->isVisible()) {
        lblCnt->setString("×" + std::to_string(awards.front().cnt));
        awards.front().cnt = 1;  // the cell needn't repeat the number
    }
    showCells(awardCells_, *awardCell, awards);
}

void DifficultyCard::showThreeStarAwards(const DupRow& row) {
    bool isLocked = !hasLevelFor(row);
    lock->setVisible(isLocked);
    lblTip->setString(lang(textNeedsLevel, row.enter_lev));
    starCaption->setString(lang(isLocked ? textNotOpenYet : textThreeStarAwards));
    starCaption->setFontColor(isLocked ? dupYellow : Color::WHITE);
    Awards items;
    for (int itemTId : row.star3_show) items.push_back({itemTId});
    // While locked, the empty list clears cells that an earlier show may have filled.
    showCells(starCells_, *starCell, isLocked ? Awards() : items);
}

void DifficultyCard::showCells(std::optional<IntervalItem>& cells, Control& first, const Awards& awards) {
    // The row is built from its first cell once; later shows only change how many cells it has.
    if (!cells) cells = createIntervalItem(first, cellSpacing);
    cells->setItemNum(int(awards.size()));
    for (std::size_t i = 0; i < awards.size(); ++i) {
        auto& cell = static_cast<ItemGrid&>(*cells->itemList[i]);
        cell.show(awards[i]);
        cell.onTap = [this, &cell] {
            // isChosen is asked at the tap, so the answer fits the card's place at that moment.
            if (isChosen()) cell.showTip();
        };
    }
}
