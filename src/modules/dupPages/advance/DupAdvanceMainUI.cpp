/*
 * Lists the kinds of advance dungeon as tiles, with today's recommendation and the attempts left,
 * and opens the difficulties of the tapped kind. Tile i stands for group i of
 * dupInfo().advanceDupInfoList: refreshScrollView fills the tiles, and tileAt creates each when it
 * is first needed. News of the level, the attempts or the day redraws just the part that it
 * concerns. What the player has looked at is kept in NewMarks, outside the window.
 */
#include "modules/dupPages/advance/DupAdvanceMainUI.h"

#include "config/GrowthLineRow.h"
#include "core/ui/Motions.h"
#include "core/utils/Math.h"
#include "modules/master/NewDay.h"
#include "modules/master/PlayerDataUpdate.h"
#include "modules/swordpool/SwordPool.h"
#include "modules/task/Task.h"

static constexpr int textRecommendedToday = 132075, textUnlocksAt = 111251;
static constexpr float tileColumnWidth = 230, oddColumnsLower = 40, pressedTileScale = 0.8f;

namespace {

using Difficulties = std::vector<AdvanceDup>;

// The hardest dungeon that the player has passed and may enter; else the easiest.
const DupRow& getCurDupInfo(const Difficulties& group) {
    // The fallback needs a first dungeon, so the group must not be empty.
    const DupRow* shown = &Advance::rowOfDup(group.front());
    for (const AdvanceDup& dup : group) {
        // The last match wins: with stars 3, 1, 0 and a high enough level, the second dungeon is
        // shown.
        if (dup.starLevel != 0 && hasLevelFor(Advance::rowOfDup(dup))) shown = &Advance::rowOfDup(dup);
    }
    return *shown;
}

struct NewMark {
    int index = 1;      // how many difficulties were open when last counted
    bool isNew = true;  // the player hasn't looked at this kind since
};
struct NewMarks : KeptOnReconnect<NewMarks> {
    std::map<DupType, NewMark> byKind;
};

// A kind is marked as new until the player has looked at it, and again when another difficulty opens.
bool isNew(const Difficulties& group) {
    // A kind without a mark gets the default one here, so it starts as new.
    NewMark& mark = kept<NewMarks>().byKind[Advance::rowOfDup(group.front()).type];
    for (int place = 1; place <= std::ssize(group); ++place) {
        bool isOpen = hasLevelFor(Advance::rowOfDup(group[std::size_t(place - 1)]));
        // index only rises, so each opening counts once. If the player has looked at a kind with
        // index 1 and a new level opens its second and third dungeons, index becomes 3 and the
        // kind is new again.
        if (isOpen && mark.index < place) mark = {.index = place, .isNew = true};
    }
    return mark.isNew;
}

struct KindTile : Bound {
    Child<Control> self{this, "."}, info{this, "info"};
    Child<Image> imgTitle{this, "imgTitle"}, imgModle{this, "imgModle"}, imgLevel{this, "imgLevel"};
    Child<DisplayObject> imgLock{this, "imgLock"}, sprNew{this, "sprNew"};
    Child<Label> rtTips{this, "info/rtTips"};
    // Set by refreshBaseInfo, which must run before a tap or startPoolGuide reads it.
    const DupRow* row = nullptr;

    void refreshBaseInfo(const Difficulties& group) {
        row = &getCurDupInfo(group);
        const Advance::KindArt& art = Advance::artOfKind(row->type, DupType::ADVANCEshenbing);
        imgLevel->setSpriteFrameByName(Advance::artOfStep(row->level_step, 1).name1);
        imgTitle->setSpriteFrameByName(art.titleName);
        imgModle->setTextureAsync(art.img);

        // getCurDupInfo picks a passed dungeon only if the level suffices, so a lock means that
        // the level is too low for the group's first one.
        bool isLocked = !hasLevelFor(*row);
        info->setVisible(isLocked);
        imgLock->setVisible(isLocked);
        rtTips->setString(lang(textUnlocksAt, row->enter_lev));
        setGrey(*self, isLocked);
        // Comes after the whole tile is greyed, so that the lock keeps its colours.
        setGrey(*imgLock, false);
        // isNew stands first, so it brings its mark up to date even for a locked tile.
        sprNew->setVisible(isNew(group) && !isLocked);
    }
};

// Two staggered rows; `number` counts from 1.
Vec2 placeOfTile(int number, float height) {
    int column = (number + 1) / 2;
    // Tiles 1 and 2 are in column 1, tiles 3 and 4 in column 2.
    float across = float(2 * column - 1), lower = column % 2 == 1 ? oddColumnsLower : 0;
    // Odd numbers form the upper row, with tiles 1, 3 and 5 at x = 138, 368 and 598. Even ones
    // form the lower row with wider gaps: tiles 2 and 4 are at 230 and 506.
    if (number % 2 == 1) return {tileColumnWidth * (0.1f + 0.5f * across), 3 * height / 4.3f - lower};
    return {tileColumnWidth * (0.4f + 0.6f * across), height / 4.3f - lower};
}

}

void DupAdvanceMainUI::build() {
    paintBehind(*bg, "ui/qk/qkjpg/qk.jpg.map03.jpg");
    rtResetTip->setString(lang(Advance::textResetTip));
    lblDes->setString(lang(Advance::textAttemptsLeft));
    btnHelp->onClick = [this] { Advance::showRules(*btnHelp); };
    btnAdd->onClick = Dup::getExtAdvanceTimesSB;
}

void DupAdvanceMainUI::onShow() {
    // refreshView below draws what is there already; AdvanceDupRefresh draws it all again.
    Advance::askForListIfMissing();
    listen<Event::AdvanceDupRefresh>(&DupAdvanceMainUI::refreshView);
    listen<Event::AdvanceDupChange>([this](auto& change) {
        if (!change.data.empty()) refreshScrollView();
    });
    listen<Event::PlayerDataUpdate>([this](auto& news) {
        if (news.changed(&PlayerData::level)) refreshScrollView();
    });
    listen<Event::DupAdvanceRefreshTime>(&DupAdvanceMainUI::refreshBottom);
    listen<Event::PassDay>(&DupAdvanceMainUI::calculateRecommend);
    refreshView();
    after(0.2, [this] { checkNewGuide(); });
}

void DupAdvanceMainUI::onHide() {
    if (uiManager().isUIOpened(Screen::DupAdvanceLevelUI)) uiManager().closeUI(Screen::DupAdvanceLevelUI);
}

void DupAdvanceMainUI::refreshView() {
    calculateRecommend();
    refreshBottom();
    refreshScrollView();
}

void DupAdvanceMainUI::calculateRecommend() {
    // Goes round the table, whose rows count from 1: with 7 rows, day 7 gives row 7 and day 8
    // gives row 1 again.
    int day = int(Math::mod(master().getOpenDays() - 1, double(conf::jinjie_tj().rows().size()))) + 1;
    recommendation->setString(lang(textRecommendedToday, lang(conf::jinjie_tj().at(day).language_id)));
}

void DupAdvanceMainUI::refreshScrollView() {
    const std::vector<Difficulties>& groups = dupInfo().advanceDupInfoList;
    // Tiles are reused and not removed, so those beyond the current groups must stay hidden.
    for (const Ref<Control>& tile : tiles_) tile->setVisible(false);
    for (std::size_t i = 0; i < groups.size(); ++i) {
        Control& tile = tileAt(i);
        tile.setVisible(true);
        rowOf<KindTile>(tile).refreshBaseInfo(groups[i]);
        actItemShowWithDelay_FadeTo(tile, int(i), 0.02f, 0.5f);
    }
    // startPoolGuide falls back on the first tile, so there must be one.
    if (groups.empty()) return;
    if (takePoolGuiding(GUIDE_ID::DUP_ADVANCE_GUIDE, 3)) startPoolGuide();
}

Control& DupAdvanceMainUI::tileAt(std::size_t index) {
    // index may be at most tiles_.size(), since a missing tile is appended at the end.
    if (index < tiles_.size()) return *tiles_[index];
    int number = int(index) + 1;
    Control& tile = *tiles_.emplace_back(copyOf(*item, "item" + std::to_string(number)));
    // Where tiles overlap, the lower number is drawn in front.
    svConnent->addChild(&tile, -number);
    tile.setAnchorPoint({0.5f, 0.5f});
    tile.setPosition(placeOfTile(number, svConnent->getContentSize().height));
    tile.on<Event::TouchEvent>([&tile](const Event::TouchEvent& event) {
        TouchPhase phase = event.touch.etype;
        // Each phase but began and moved restores the size, so a touch that ends outside doesn't
        // leave the tile small.
        if (phase != TouchPhase::moved) tile.setScale(phase == TouchPhase::began ? pressedTileScale : 1);
    });
    tile.adjustTouchBox(12);  // the tile shrinks while it is pressed: the finger must stay inside
    // Reads row at the tap, so the one handler serves whatever the last refresh put there.
    onTap(tile, [this, &tile] { onItem(*rowOf<KindTile>(tile).row); });
    return tile;
}

void DupAdvanceMainUI::onItem(const DupRow& row) {
    if (!hasLevelFor(row)) return refuse(DupText::opensAtLevel, row.enter_lev);
    // Cleared before the tiles are filled again, so that sprNew disappears with this refresh.
    kept<NewMarks>().byKind[row.type].isNew = false;
    const std::vector<Difficulties>& groups = dupInfo().advanceDupInfoList;
    // The list may have changed since the tiles were made, so the shorter length counts.
    for (std::size_t i = 0; i < std::min(groups.size(), tiles_.size()); ++i) {
        rowOf<KindTile>(*tiles_[i]).refreshBaseInfo(groups[i]);
    }
    uiManager().openUI(Screen::DupAdvanceLevelUI, row.type);
}

void DupAdvanceMainUI::checkNewGuide() {
    // Without a list there is no tile to point at yet.
    if (tiles_.empty()) return;
    guide::showStep(GUIDE_ID::DUP_ADVANCE_GUIDE, 2, *tiles_.front());
    // This arrow also helps a player who has left the guide or lost the fight, as long as his main quest needs this
    // dungeon.
    if (Task::getGuideAdvanceDupId(DupDefine::DUP_ID_ADVANCE_RIDE)) {
        GuideInterface::createGuideArrow(*tiles_.front(), lang(DupText::tapToFight), GUIDE_ARROW_DIR::RIGHT);
    }
}

// Points at the kind of the easiest dungeon that the player hasn't passed and is strong enough for; else at the first
// kind.
void DupAdvanceMainUI::startPoolGuide() {
    auto target = tiles_.end();
    for (int dupId : SwordPool::getDupsWithinPower(int(DupType::ADVANCE))) {
        // Keeps the first hit. A dungeon whose kind has no tile leaves target at the end, and the
        // next one is tried.
        if (target != tiles_.end() || !Dup::isDupCanEnter(DupType::ADVANCE, dupId)) continue;
        target = std::ranges::find(tiles_, Dup::getDupType(dupId),
                                   [](auto& tile) { return rowOf<KindTile>(*tile).row->type; });
    }
    Control& tile = target == tiles_.end() ? *tiles_.front() : **target;
    GuideInterface::createGuideArrow(tile, lang(DupText::tapToFight), GUIDE_ARROW_DIR::RIGHT);
}
