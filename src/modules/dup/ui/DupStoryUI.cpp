/*
 * Shows the story dungeons as a row of columns, together with the awards of the sweep. Everything
 * is drawn by refresh, which takes the stored info and passes it to showDungeons and showSweep; it
 * runs on opening and on each StoryDupRefresh. StoryColumn binds one list item to one dungeon and
 * keeps its id, which checkPoolGuide reads afterwards, so the columns must be filled before it.
 * The buttons only send requests and leave the display as it is.
 */
#include "modules/dup/ui/DupStoryUI.h"

#include "config/AwardRow.h"
#include "config/ItemDefine.h"
#include "config/MonsterRow.h"
#include "core/net/Network.h"
#include "core/ui/Image.h"
#include "core/utils/SharedTexts.h"
#include "modules/dup/Dup.h"
#include "modules/dup/ui/AwardCells.h"
#include "modules/guide/GuideArrow.h"
#include "modules/guide/GuideInfo.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Master.h"
#include "modules/operateActivity/OperateActivity.h"
#include "protocol/PlayerProtocol.h"

static constexpr int textResetsDaily = 70125, textSweepAll = 70177, textNothingToSweep = 10300;
static constexpr int textSweepAward = 70176, textTomorrowsSweep = 70385;
static constexpr int textFight = 130201, textTapToFight = 70856;

namespace {

// One column of the list. Items are filled again on each refresh, so showState sets the visibility
// of every state's parts, not only of those that apply.
struct StoryColumn : Bound {
    Child<Image> dupIcon{this, "bg/dupIcon"}, bossIcon{this, "bg/boss/icon"};
    Child<Label> power{this, "bg/power"};
    Child<Label> dupTitle{this, "dupTitle"}, openLevelTxt{this, "openLevelNode/openLevelTxt"};
    Child<Label> passTitle{this, "passTxtNode/passTitle"}, dropTitle{this, "dropTxtNode/dropTitle"};
    Child<Control> passAwards{this, "passAwards"}, dropAwards{this, "dropAwards"};
    Child<Button> fight{this, "fight"}, disableFight{this, "disableFight"};
    Child<DisplayObject> passed{this, "passed"}, openLevelNode{this, "openLevelNode"};
    int dupId = 0;

    // The state needs only the server's data, so it is shown even if the dungeon has no config
    // row. A firstPass of 0 selects the awards for a first win.
    void show(const StoryDup& dup, bool isFirstColumn) {
        dupId = dup.dupId;
        showState(dup, isFirstColumn);
        if (const DupRow* row = conf::duplicate().find(dupId)) {
            showPictures(*row);
            showAwards(*row, dup.firstPass == 0);
        }
    }

    void showPictures(const DupRow& row) {
        dupTitle->setString(row.name);
        // The font tells whether the player's power is enough; exactly the recommended value
        // counts as enough.
        power->setFontName(master().attributes().fight >= row.recommend_fighting ? "fightup" : "fightdown");
        power->setString(row.recommend_fighting);
        dupIcon->setTextureAsync("ui/icon/dup/" + std::to_string(row.id) + ".jpg");
        // The boss is the monster of the last mission. Without missions the lookup uses id 0, and
        // if no monster is found the icon stays as it was.
        const MonsterRow* boss = conf::monster().find(row.mission_list.empty() ? 0 : row.mission_list.back().monster);
        if (boss) bossIcon->setTextureAsync("ui/avatar/" + std::to_string(boss->headid) + ".png");
    }

    // Either the first or the repeated award is shown, with its own heading and colour. Only this
    // award is doubled while story dungeons pay double; the drops are shown as configured.
    void showAwards(const DupRow& row, bool isNew) {
        constexpr int textMayDrop = 69920;
        passTitle->setString(lang(isNew ? textFirstAward : textPassAward));
        passTitle->setFontColor(isNew ? Color{241, 207, 134} : Color::WHITE);
        Awards pass = conf::awardsOf(isNew ? row.first_award : row.pass_award);
        showAwardCells(*passAwards, "passAwardIcon", doubled(pass, DupDefine::isDoubleNow(DupType::STORY)));
        dropTitle->setString(lang(textMayDrop));
        showAwardCells(*dropAwards, "dropAwardIcon", conf::awardsOf(row.drop_award));
    }

    // Below the required level only the level hint shows. With the level, a row of passed, open,
    // locked gives a passed mark, a fight button with a red dot, and a disabled button. A locked
    // dungeon in the first column has none before it to wait for, so it gets the fight button, but
    // no red dot.
    void showState(const StoryDup& dup, bool isFirstColumn) {
        bool hasLevel = master().attributes().level >= dup.lv, isLocked = dup.state == DupState::locked;
        openLevelNode->setVisible(!hasLevel);
        openLevelTxt->setString(lang(texts::opensAtLevel, dup.lv));
        passed->setVisible(hasLevel && dup.state == DupState::passed);
        fight->setVisible(hasLevel && (dup.state == DupState::open || (isLocked && isFirstColumn)));
        fight->setString(lang(textFight));
        fight->onClick = [id = dupId] { Dup::RequsetJoinDup(id); };
        commonUI().setRedDot(*fight, dup.state == DupState::open);
        disableFight->setVisible(hasLevel && isLocked && !isFirstColumn);
        disable(*disableFight);
    }
};

}

void DupStoryUI::build() {
    awardList->setDirection(ScrollDirection::horizontal);
    resetNotic->setString(lang(textResetsDaily));
    sweep->setString(lang(textSweepAll));
    sweep->onClick = [] { network().sendMsg(CS_DUP_STORY_SWEEP{}); };
}

void DupStoryUI::onShow() {
    listen<Event::StoryDupRefresh>(&DupStoryUI::refresh);
    // A change of the double rate isn't drawn from the stored info; the server is asked for new
    // info instead.
    listen<Event::OperateActivityDoubleUpdate>([](auto&) { network().sendMsg(CS_DUP_STORY_INFO{}); });
    refresh();
}

void DupStoryUI::refresh() {
    // Until the info has arrived, an empty list with wipe 1 takes its place, so the sweep button
    // starts enabled.
    SC_DUP_STORY_INFO story = dupInfo().storyDupInfo.value_or(SC_DUP_STORY_INFO{.wipe = 1});
    showDungeons(story.dupList);
    showSweep(story);
    // takePoolGuide says yes only once, so it isn't asked before there are columns to point at.
    if (!story.dupList.empty()) checkPoolGuide();
}

// The next dungeon to fight is second from the left.
void DupStoryUI::showDungeons(const std::vector<StoryDup>& dungeons) {
    spreadItems(*dupList, int(dungeons.size()));
    for (std::size_t i = 0; i < dungeons.size(); ++i)
        rowOf<StoryColumn>(*dupList->getItems()[i]).show(dungeons[i], i == 0);
    // The next dungeon is the first open one, or else the first locked one. With passed, passed,
    // open, locked, `before` is 2. If all four are passed, `next` is the end and 4 is capped to 3.
    // An empty list gives -1, and then there is no jump.
    auto next = std::ranges::find(dungeons, DupState::open, &StoryDup::state);
    if (next == dungeons.end()) next = std::ranges::find(dungeons, DupState::locked, &StoryDup::state);
    int before = std::min(int(next - dungeons.begin()), int(dungeons.size()) - 1);
    if (before > 0) dupList->jumpToItemOffsetTop(before);
}

void DupStoryUI::showSweep(const SC_DUP_STORY_INFO& story) {
    bool canSweep = story.wipe != 0;
    // With nothing to sweep and no dungeon open, today is finished and the awards shown are
    // tomorrow's, so today's double rate no longer applies to them.
    bool isAlreadySwept = !canSweep && !contains(story.dupList, DupState::open, &StoryDup::state);
    bool doublesPoolExp = DupDefine::isDoubleNow(DupType::STORY) && !isAlreadySwept;
    awardList->setItemNum(int(story.award.size()));
    for (std::size_t i = 0; i < story.award.size(); ++i) {
        Award award = story.award[i];
        // Only the sword pool experience is doubled, 500 to 1000 for example. `award` is a copy,
        // so the info itself stays unchanged.
        if (doublesPoolExp && award.itemTId == SWORD_POOL_EXP_TID) award.cnt *= 2;
        static_cast<ItemGrid&>(*awardList->getItems()[i]).show(award);
    }
    sweepAward->setVisible(!story.award.empty());
    getChild("noSweepYet")->setVisible(story.award.empty());
    awardTXt->setString(lang(canSweep ? textSweepAward : textTomorrowsSweep));

    if (canSweep) enable(*sweep);
    else disable(*sweep, [] { refuse(textNothingToSweep); });
    commonUI().setRedDot(*sweep, canSweep);
}

void DupStoryUI::checkPoolGuide() {
    if (!guideInfo().takePoolGuide()) return;
    for (const Ref<DisplayObject>& item : dupList->getItems()) {
        StoryColumn& column = rowOf<StoryColumn>(*item);
        // The arrow goes to the first dungeon that can be entered, and its item is raised above
        // its neighbours so that they don't cover the arrow.
        if (!Dup::isDupCanEnter(DupType::STORY, column.dupId)) continue;
        item->setZOrder(99);
        return GuideInterface::createGuideArrow(*column.fight, lang(textTapToFight));
    }
}
