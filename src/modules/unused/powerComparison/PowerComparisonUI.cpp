/*
 * Shows two players' power side by side, as a header and a list of categories that unfold into
 * parts. onShow() discards old answers and requests both anew; each arriving answer leads to
 * onPowerComparisonRefresh(), which builds rows only when both are there. categories_ and isOpen_
 * share their indexes, and toggle() computes list positions from them, so these two and the rows
 * must change together.
 */
#include "modules/unused/powerComparison/PowerComparisonUI.h"

#include "core/Client.h"
#include "core/base/TapMeaning.h"
#include "core/ui/Button.h"
#include "core/ui/Image.h"
#include "core/ui/Motions.h"
#include "core/ui/Progress.h"
#include "modules/funcOpen/Gate.h"
#include "modules/master/Master.h"
#include "modules/operateActivity/OperateActivity.h"
#include "modules/settings/Settings.h"
#include "protocol/PlayerProtocol.h"

#include <fmt/format.h>

static constexpr float TIMER_DELAY = 0.08f;  // between two rows
static constexpr float countUpSeconds = 0.5f, rowFadeSeconds = 0.1f, numberScale = 0.9f;

// By the category's itemType. A category without an entry here shows no button.
static const std::map<int, AreaDefine> COMPARISON_ITEMS_TO_AREA_DEFINE = {
    {1, AreaDefine::SKILL}, {2, AreaDefine::EQUIP}, {3, AreaDefine::EQUIP_ZQ}};
// The row that opens first, by the leaderboard's tab. Default: 1.
static const std::map<std::string, std::size_t> RANK_TYPE_TO_COMPARISON_ID = {{"equip", 2}, {"mount", 3}};

namespace {
struct ComparedSide : Bound {
    Child<Label> lblValue{this, "lblValue"};
    Child<Progress> pgValue{this, "pgValue"};
};
// Categories and parts are both shown through this struct, so both item models need these node
// names.
struct ComparedRow : Bound {
    Child<Label> lblItemName{this, "lblItemName"};
    Child<Control> player1Info{this, "player1Info"}, player2Info{this, "player2Info"};
};
}

// Runs number and bar up from 0 together. The bar is measured against the larger value: 300
// against 400 ends at 75 percent, and the rival's at 100. On a tie both sides get picture 2. The
// larger value must be above 0, which holds because entries with two zeros are left out of the
// data.
static void countUp(Control& node, std::int64_t value, std::int64_t rival, int kindOfRow) {
    ComparedSide& side = rowOf<ComparedSide>(node);
    side.pgValue->setSpriteFrameByName(fmt::format("PowerComparisonUI.pgValue{}{}", kindOfRow, value < rival ? 1 : 2));
    auto show = [&side, value, max = std::max(value, rival)](float part) {
        // The last step takes the value itself, since the product of floating-point numbers could
        // miss it by rounding.
        std::int64_t counter = part >= 1 ? value : std::int64_t(double(value) * double(part));
        side.lblValue->setString(counter);
        side.pgValue->setPercent(100.0 * double(counter) / double(max));
    };
    // Sets the start at once, so that the model's own text doesn't show before the action's first
    // step.
    show(0);
    node.runAction(engine::progress(countUpSeconds, 0, 1, show));
}

static void showCompared(DisplayObject& node, const PowerComparison::Compared& compared, int kindOfRow) {
    ComparedRow& row = rowOf<ComparedRow>(node);
    row.lblItemName->setString(compared.name);
    countUp(*row.player1Info, compared.own, compared.other, kindOfRow);
    // The values are swapped here, so that each side is measured against its rival.
    countUp(*row.player2Info, compared.other, compared.own, kindOfRow);
}

void PowerComparisonUI::build() {
    FightLook look{.scale = numberScale, .center = true, .fire = false, .scrolls = false};
    ownPower_ = createFightEffect(*find<Label>("ui/player1/lblPower"), look);
    otherPower_ = createFightEffect(*find<Label>("ui/player2/lblPower"), look);
}

void PowerComparisonUI::onShow(const std::string& tab, PlayerId otherId) {
    otherId_ = otherId;
    // From the table's numbers, which start at 1, to an index: "equip" gives 1, and an unknown tab
    // gives 0.
    targetIndex_ = RANK_TYPE_TO_COMPARISON_ID.contains(tab) ? RANK_TYPE_TO_COMPARISON_ID.at(tab) - 1 : 0;
    kept<PowerComparison>() = {};
    // Has to be empty before the refresh below, which would otherwise take the previous rows for
    // current ones and leave them on the screen.
    categories_.clear();
    onPowerComparisonRefresh();
    listen<Event::PowerComparisonRefresh>(&PowerComparisonUI::onPowerComparisonRefresh);
    listen<Event::ClosedEntryUpdate>(&PowerComparisonUI::onClosedEntryUpdate);
    network().sendMsg(CS_FIGHT_EVALUATE{});
    network().sendMsg(CS_OTHER_FIGHT_EVALUATE{otherId});
}

void PowerComparisonUI::onHide() { kept<PowerComparison>() = {}; }

void PowerComparisonUI::onClosedEntryUpdate() {
    if (!Gate().entry(ENTRY_POWER_COMPARISON).checkOrSay()) closeUI();
}

void PowerComparisonUI::onPowerComparisonRefresh() {
    const PowerComparison& data = kept<PowerComparison>();
    // An answer about a player asked for earlier doesn't count as complete.
    bool isComplete = data.own && data.other && data.other->playerId == otherId_;
    if (isComplete) showHeader(*data.other);
    // Complete data are compared with the rows on the screen. While an answer is missing, rows
    // already shown stay, so a reconnect neither empties the list nor folds what the player has
    // opened.
    bool isAsShown = isComplete ? data.getPowerComparisonData() == categories_ : !categories_.empty();
    if (isAsShown) return;  // sent again after a reconnect
    for (const char* node : {"ui/player1", "ui/player2", "ui/bg/sprWin"}) need(node).setVisible(isComplete);
    lvComparison->clearAllItems();
    if (!isComplete) return;
    categories_ = data.getPowerComparisonData();
    // The rows are inserted folded, so the flags must start as false before toggle() uses them.
    isOpen_.assign(categories_.size(), false);
    for (std::size_t index = 0; index < categories_.size(); ++index) addCategory(index);
    // Categories without power are left out, so the list can be shorter than the target needs.
    if (targetIndex_ < categories_.size()) toggle(targetIndex_);
}

void PowerComparisonUI::showSide(const char* side, FightEffect& number, const std::string& name, std::int64_t power,
                                 const std::string& avatar) {
    find<Label>(fmt::format("ui/{}/lblName", side))->setString(name);
    find<Image>(fmt::format("ui/{}/avatar/icon", side))->setTexture(avatar);
    number.setString(power);
}

void PowerComparisonUI::showHeader(const SC_OTHER_FIGHT_EVALUATE& other) {
    constexpr int textMe = 100332;
    const PlayerData& own = master().attributes();
    showSide("player1", ownPower_, lang(textMe), own.fight, Settings::getAvatarTextureUrl(own.avatar, own.sex));
    showSide("player2", otherPower_, other.playerName, other.playerPower,
             Settings::getAvatarTextureUrl(other.playerAvatar));
    // A tie has no winner, so the mark is hidden.
    sprWin->setVisible(own.fight != other.playerPower);
    sprWin->setPositionX((other.playerPower > own.fight ? nodeWin1 : nodeWin2)->getPositionX());
}

void PowerComparisonUI::addCategory(std::size_t index) {
    Ref<DisplayObject> row = lvComparison->insertItemModel(Refresh::now, "itemModel");
    setTapTarget(*row, std::int64_t(index) + 1);
    showCompared(*row, categories_[index], 1);
    // The row's index sets its delay: the third row, with index 2, starts after 0.16 seconds.
    actItemShowWithDelay_FadeTo(*row, int(index), TIMER_DELAY, rowFadeSeconds);
    // Captures the index and not the list position, which changes when a category above is opened
    // or closed.
    onTap(*row, [this, index] { toggle(index); });

    auto& btnUp = *dynamic_cast<Control&>(*row).getChild<Button>("btnUp");
    auto area = COMPARISON_ITEMS_TO_AREA_DEFINE.find(categories_[index].itemType);
    btnUp.setVisible(area != COMPARISON_ITEMS_TO_AREA_DEFINE.end());
    // Keeps a tap on the button from also unfolding the row.
    btnUp.touchParent = false;
    // The iterator may be the map's end, but the button is hidden then and can't be clicked. The
    // map is constant, so the iterator stays valid.
    btnUp.onClick = [area] { OperateActivity::jumpToFunc(area->second); };
}

// List positions start at 1 and count the open parts above. If the first category is open with 3
// parts, the third one is at 3 + 3 = 6.
void PowerComparisonUI::toggle(std::size_t index) {
    int position = int(index) + 1;
    for (std::size_t before = 0; before < index; ++before) {
        if (isOpen_[before]) position += int(categories_[before].subItems.size());
    }
    isOpen_[index] = !isOpen_[index];
    int part = 0;
    for (const PowerComparison::Compared& sub : categories_[index].subItems) {
        if (!isOpen_[index]) {
            // The same position each time, because the remaining parts move up after every
            // removal.
            lvComparison->removeItem(Refresh::now, position + 1);
            continue;
        }
        // Parts go in directly below their category in order: for a category at 6, at 7, 8 and so
        // on.
        Ref<DisplayObject> row = lvComparison->insertItemModel(Refresh::now, "subItemModel", position + ++part);
        showCompared(*row, sub, 2);
        actItemShowWithDelay_FadeTo(*row, 0, 0, rowFadeSeconds);
    }
    // Scrolls to the second part, or to the first if it is the only one: a category at 6 with 3
    // parts leads to 8.
    if (isOpen_[index]) lvComparison->jumpToItemByAction(position + std::min(part, 2));
}
