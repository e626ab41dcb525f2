/*
 * Shows the outcome of a siege and the awards that go with it, then closes by itself after 30
 * seconds unless the button closes it first. onShow picks the background from the result and the
 * wording from the side stored in attackCityInfo(). That side must still be set when the panel
 * opens, because onHide resets it to NO_SIDE.
 */
#include "modules/attackCity/ui/AttackCityAccountUI.h"

#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/attackCity/AttackCityInfo.h"

static constexpr int secondsOpen = 30;

void AttackCityAccountUI::build() {
    svAward->setDirectionHorizontal();
    qurey->onClick = [this] { closeUI(); };
}

void AttackCityAccountUI::onShow(const SC_ATTACK_CITY_RESULT& result) {
    using namespace AttackCityDefine;
    constexpr int textAttackWon = 6186, textAttackLost = 6187, textDefenceHeld = 6188, textDefenceLost = 6189;
    successBg->setVisible(result.result == SiegeResult::won);
    failedBg->setVisible(result.result == SiegeResult::lost);
    Side side = attackCityInfo().enterCityWarCamp;
    // With neither side stored, both texts are left as they are.
    if (isAttackSide(side) || isDefendSide(side)) {
        txtSuccess->setString(lang(isAttackSide(side) ? textAttackWon : textDefenceHeld));
        txtFail->setString(lang(isAttackSide(side) ? textAttackLost : textDefenceLost));
    }
    showAwards(result);
    setCountdown(*this, secondsOpen, [this](int left) {
        txtCountDown->setString(lang(texts::closesIn, left));
        if (left == 0) closeUI();
    });
}

void AttackCityAccountUI::onHide() { attackCityInfo().enterCityWarCamp = AttackCityDefine::NO_SIDE; }

void AttackCityAccountUI::showAwards(const SC_ATTACK_CITY_RESULT& result) {
    using namespace AttackCityDefine;
    const auto& grades = warRow().score_grade_list;
    Awards awards;
    // scoreGrade counts from 1, so grade 1 reads grades[0]. Grade 0 or one past the end of the
    // table adds no grade awards, and only those for the result remain.
    if (result.scoreGrade > 0 && result.scoreGrade <= std::ssize(grades))
        awards = grades[std::size_t(result.scoreGrade - 1)];
    int ofResult = result.result == SiegeResult::won ? warRow().win_award : warRow().lose_award;
    for (const Award& award : conf::awardsOf(ofResult)) awards.push_back(award);
    awards = mergeSame(awards);
    // Highest step first, then highest strength: (3,1), (3,0), (2,9). Equal awards keep their
    // order because the sort is stable.
    std::ranges::stable_sort(awards, std::greater(),
                             [](const Award& award) { return std::pair(award.step, award.strength); });
    cells_.fill(*svAward, awards);
}
