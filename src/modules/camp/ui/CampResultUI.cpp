/*
 * Shows how a battle ended for the player. build() sets up the two buttons, both of which close
 * the window, and onShow() fills in the title, four numbers and the three best players from one
 * CampResult.
 */
#include "modules/camp/ui/CampResultUI.h"

#include "core/ui/Helpers.h"
#include "core/utils/SharedTexts.h"
#include "modules/shop/Shop.h"

static constexpr int textRank = 130060, textKills = 130061, textForGroup = 130062, textForScore = 130063;
static constexpr int textFeatsShop = 71018, textConfirm = 12468;

void CampResultUI::build() {
    btnShop->setString(lang(textFeatsShop));
    btnConfirm->setString(lang(textConfirm));
    btnShop->onClick = [this] {
        closeUI();
        Shop::onbuy(ShopTab::feats);
    };
    btnConfirm->onClick = [this] { closeUI(); };
}

// Each block under info has a title and a number label, so "kill" leads to "kill/title" and
// "kill/number". The skin must contain both, as the pointers are used unchecked.
void CampResultUI::showNumber(const char* block, int text, const std::string& number) {
    info->find<Label>(std::string(block) + "/title")->setString(lang(text));
    info->find<Label>(std::string(block) + "/number")->setString(number);
}

void CampResultUI::onShow(const CampResult& result) {
    constexpr int textVacant = 6184;
    titleWin->setVisible(result.result == CAMP_WON);
    titleFail->setVisible(result.result == CAMP_LOST);
    titleLeft->setVisible(result.result == CAMP_LEFT);
    // A rank of 0 or less stands for a player without a place.
    showNumber("rank", textRank, result.rank > 0 ? std::to_string(result.rank) : lang(texts::unranked));
    showNumber("kill", textKills, std::to_string(result.kill));
    showNumber("awardCamp", textForGroup, std::to_string(result.awardCamp));
    showNumber("awardPersonal", textForScore, std::to_string(result.awardPersonal));
    for (std::size_t i = 0; i < 3; ++i) {
        // Index 0 belongs to "rank1/txtName". If only two players are listed, the third label gets
        // the vacant text.
        auto& name = *top3Info->find<Label>("rank" + std::to_string(i + 1) + "/txtName");
        name.setString(i < result.top.size() ? result.top[i].name : lang(textVacant));
    }
}
