/*
 * Drives the tracking panel of the war: a countdown above one of three views, the map, the boss or
 * the banners. When the panel is shown, chooseViews picks the view from the current city; later
 * the tabs change it through showView, and new data through onCityData. curSelectViewIndex_ is the
 * view on screen, while rightBarViewIndex_ is the one the right tab offers. The boss and banner
 * views share CityView, which merges a burst of packets into one delayed draw. The draw methods
 * take no data from the events but read the current state of unionInfo.
 */
#include "modules/union/ui/UnionBattleTrackUI.h"

#include "config/MonsterRow.h"
#include "config/SceneRow.h"
#include "config/UnionRow.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Motions.h"
#include "modules/guide/GuideInterface.h"
#include "modules/master/Master.h"
#include "modules/miniMap/MiniMapInterface.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/union/UnionInfo.h"
#include "platform/base/Change.h"
#include "qkgame/model/util/MapTypeUtil.h"

#include <fmt/format.h>

using namespace Union;

// ---- the clock, and the views of the panel

static constexpr int textTaskTime = 135124, textAttackTime = 135126;
// Indexed by BattleView, so the order must match the enum. refreshBar tests for
// UNION_BATTLE_VIEW_NONE before it reads the table, as that view has no title.
static constexpr int textOfView[] = {0, 135138, 135140, 135139};
static constexpr Color urgent{255, 0, 0}, calm{114, 255, 76}, chosenTab{255, 255, 255}, otherTab{150, 140, 130};
static constexpr int urgentSeconds = 10;
static constexpr int wordsOfHome = 10037, wordsOfFreeCity = 10038, wordsOfHeldCity = 10039;
static constexpr float wordsDelay = 1, wordsSeconds = 2;

void UnionBattleTrackUI::build() {
    TracePanel::build();
    // Binding comes first: the builds below already write to child controls, whose paths start at
    // the panel.
    for (Bound* view : std::initializer_list<Bound*>{&boss_, &flag_, &map_}) view->bind(*this, getName());
    boss_.build();
    flag_.build();
    map_.build();
    lblBarName->setString(lang(textOfView[UNION_BATTLE_VIEW_MAP]));
    btnHelp->onClick = [this] { openHelp(UNION_HELP_CITY_BATTLE_FAST, btnHelp.get()); };
    btnQuit->onClick = reqQuitUnionBattle;
    unionTask->onClick = [] { uiManager().openUI(Screen::UnionTaskWindowUI); };
    bossAttack->onClick = [] { uiManager().openUI(Screen::UnionBossAttackUI); };
    btnLeftBar->onClick = [this] { showView(UNION_BATTLE_VIEW_MAP); };
    // The view is read at the moment of the tap, so the button follows the city when it changes
    // from boss to banners.
    btnRightBar->onClick = [this] { showView(rightBarViewIndex_); };
}

// The two buttons stay on the screen when the panel is hidden.
void UnionBattleTrackUI::onSlide(Motion how) {
    // The panel slides by its width without btnShow: with a panel 300 wide and a btnShow of 40,
    // the way is 260.
    float way = panel->getContentSize().width - find("btnShow")->getContentSize().width;
    for (Control* button : std::initializer_list<Control*>{unionTask.get(), bossAttack.get()})
        traceAction(*button, isSlidIn(), way, how, Outside::visible);
}

void UnionBattleTrackUI::onShow() {
    listen<Event::UnionBattleMapRefresh>([this](auto&) { map_.refreshMapInfo(); });
    listen<Event::UnionPlayerInfoRefresh>([this](auto&) { map_.refreshPlayerInfo(); });
    // City data doesn't go straight to its view: onCityData decides between a delayed redraw, a
    // change of view and doing nothing.
    listen<Event::UnionSceneFlagMapRefresh>([this](auto&) { onCityData(UNION_BATTLE_VIEW_FLAG); });
    listen<Event::UnionSceneBossRefresh>([this](auto&) { onCityData(UNION_BATTLE_VIEW_BOSS); });
    listen<Event::MiniMapOpenState>([](auto&) { unionInfo().refreshMonsterInfoInMiniMap(); });
    listen<Event::UnionBossAttackListRefresh>(
        [this](auto&) { bossAttack->setVisible(unionInfo().getBossAttackData()); });
    listen<Event::UIGuideMsg>([this](auto&) { checkGuide(); });
    // a player who starts auto-fight needs no hint
    listen<Event::OnHookStart>([this](auto&) { GuideInterface::takeGuideStep(*unionTask); });
    // chooseViews sets the two indexes that refreshView reads, so it must run first. The direct
    // call of refreshTime fills the clock without waiting for a tick of the timer.
    chooseViews();
    refreshView();
    refreshTime();
    every(1, [this] { refreshTime(); });
    bossAttack->setVisible(unionInfo().getBossAttackData());
    checkGuide();
}

void UnionBattleTrackUI::refreshTime() {
    // Seconds left until the end. A missing end and one already past both give 0, so the clock
    // doesn't run below zero: an end of 1000 at server time 1012 gives 0, not -12.
    auto left = [](std::optional<ServerTime> end) {
        return end ? std::max(0.0, double(*end - gameClock().getServerTime())) : 0.0;
    };
    double seconds = left(playHallInfo().getTime(ACTIVITY_ID::UNION_BATTLE));
    lblTime->setString(Time::getMSByTime(seconds));
    // Red from 10 seconds down, which includes the 0 of a missing end time.
    lblTime->setFontColor(seconds <= urgentSeconds ? urgent : calm);
    commonUI().setRedDot(*unionTask, unionInfo().checkTaskRedDot(), -5, -5);
    const std::vector<GvgCampTask>& tasks = unionInfo().campTaskArr;
    // The first task stands for the whole list. The test for an empty list must stay, as front()
    // on an empty vector is undefined.
    taskTime->setString(tasks.empty() ? "" : lang(textTaskTime, Time::getMSByTime(left(tasks.front().refreshtime))));
    if (const GvgBossAttack* attack = unionInfo().getBossAttackData())
        attackTime->setString(lang(textAttackTime, Time::getMSByTime(left(attack->endTime))));
}

// ---- choosing the view

// In a free city, the boss is shown while it is alive. Otherwise the banners are shown.
BattleView UnionBattleTrackUI::viewOfCity() const {
    if (!MapTypeUtil::isInUnionBattleOther()) return UNION_BATTLE_VIEW_NONE;
    const GvgCity* city = unionInfo().getUnionCityInfoBySceneId(master().getCurMapId());
    // A city that isn't in the list counts as free. A held city shows its banners even if
    // isBossAlive is true.
    bool isFree = !city || city->unionId == UNION_NONE;
    return isFree && unionInfo().isBossAlive() ? UNION_BATTLE_VIEW_BOSS : UNION_BATTLE_VIEW_FLAG;
}

// Drops the tab chosen during an earlier showing: where the city has no view the map is selected,
// otherwise the boss or the banners.
void UnionBattleTrackUI::chooseViews() {
    rightBarViewIndex_ = viewOfCity();
    bool isAtHome = rightBarViewIndex_ == UNION_BATTLE_VIEW_NONE;
    curSelectViewIndex_ = isAtHome ? UNION_BATTLE_VIEW_MAP : rightBarViewIndex_;
    const GvgCity* city = unionInfo().getUnionCityInfoBySceneId(master().getCurMapId());
    // Not the same as showing the banners: a free city whose boss is dead has the banner view but
    // still gets the words for a free city.
    bool isHeld = city && city->unionId != UNION_NONE;
    GuideInterface::showTaskwordImg(wordsSeconds, wordsDelay,
                                    isAtHome ? wordsOfHome
                                    : isHeld ? wordsOfHeldCity
                                             : wordsOfFreeCity);
}

void UnionBattleTrackUI::showView(BattleView view) {
    // A tap on the tab already shown changes nothing and costs no redraw.
    if (curSelectViewIndex_ != view) {
        curSelectViewIndex_ = view;
        refreshView();
    }
}

// Draws at once, through refresh and not refreshSoon. The boss and the banners aren't kept up to
// date while hidden, so a change of curSelectViewIndex_ must be followed by this call, or the old
// content appears.
void UnionBattleTrackUI::refreshView() {
    panMap->setVisible(curSelectViewIndex_ == UNION_BATTLE_VIEW_MAP);
    panBoss->setVisible(curSelectViewIndex_ == UNION_BATTLE_VIEW_BOSS);
    panFlag->setVisible(curSelectViewIndex_ == UNION_BATTLE_VIEW_FLAG);
    refreshBar();
    if (curSelectViewIndex_ == UNION_BATTLE_VIEW_MAP) {
        map_.refreshMapInfo();
        map_.refreshPlayerInfo();
    }
    if (curSelectViewIndex_ == UNION_BATTLE_VIEW_BOSS) boss_.refresh();
    if (curSelectViewIndex_ == UNION_BATTLE_VIEW_FLAG) flag_.refresh();
}

void UnionBattleTrackUI::refreshBar() {
    singleBar->setVisible(rightBarViewIndex_ == UNION_BATTLE_VIEW_NONE);
    doubleBar->setVisible(rightBarViewIndex_ != UNION_BATTLE_VIEW_NONE);
    // The left tab is fixed to the map, the right one takes whatever the city offers. Without a
    // city view its title is emptied, and doubleBar is hidden above.
    for (auto [tab, view] :
         {std::pair(btnLeftBar.get(), UNION_BATTLE_VIEW_MAP), {btnRightBar.get(), rightBarViewIndex_}}) {
        bool isChosen = curSelectViewIndex_ == view;
        auto& name = *tab->find<Label>("lblBarName");
        name.setString(view == UNION_BATTLE_VIEW_NONE ? "" : lang(textOfView[view]));
        name.setFontColor(isChosen ? chosenTab : otherTab);
        tab->find("imgBarBg")->setVisible(isChosen);
    }
}

// Shows the city's view, unless the player has chosen the map. A beaten boss stays until the banners have come.
void UnionBattleTrackUI::onCityData(BattleView changed) {
    // With the boss on screen, the packet of its death has changed == UNION_BATTLE_VIEW_BOSS, so
    // the view is redrawn and viewOfCity isn't asked. The next banner packet takes the other
    // branch, where viewOfCity now gives the banners, and the panel switches.
    if (curSelectViewIndex_ == changed) {
        if (changed == UNION_BATTLE_VIEW_BOSS) boss_.refreshSoon(*this);
        else flag_.refreshSoon(*this);
    } else if (changeTo(rightBarViewIndex_, viewOfCity())) {
        // If the map is chosen, it stays on screen, but refreshView still has to run to renew the
        // title of the right tab.
        if (curSelectViewIndex_ != UNION_BATTLE_VIEW_MAP) curSelectViewIndex_ = rightBarViewIndex_;
        refreshView();
    }
}

// The player's first war begins with the rules. Then an arrow points at the tasks.
void UnionBattleTrackUI::checkGuide() {
    GuidePosition guide = guideInfo().getCurGuideStep();
    bool isNew = GuideInterface::getGuideLog(GUIDE_UNION_INFO) == 0;
    // Goes on for a player without a log entry, or while this guide is the current one.
    if (!isNew && guide.guideId != GUIDE_ID::UNION_BATTLE_GUIDE) return;
    if (isNew || guide.stepIdx == 1) {
        GuideInterface::doGuide(nullptr, GUIDE_ID::UNION_BATTLE_GUIDE, 1);
        // Written as soon as the rules open, so isNew holds for one pass and the guide's own step
        // decides afterwards. Closing the rules dispatches UIGuideMsg, which calls checkGuide
        // again.
        GuideInterface::setGuideLog(GUIDE_UNION_INFO, 1);
        openHelp(UNION_HELP_POS, btnHelp.get());
    } else if (guide.stepIdx == 2) {
        GuideInterface::doGuide(unionTask.get(), GUIDE_ID::UNION_BATTLE_GUIDE, 2);
    }
}

// ---- shared by the views

static constexpr int textNobody = 134083;
static constexpr Color justiceRed{255, 0, 0}, evilBlue{16, 155, 255}, nobodysGold{196, 131, 3};

static void showFaction(Label& label, int faction) {
    label.setString(faction == UNION_NONE ? lang(textNobody) : nameOf(faction));
    label.setFontColor(faction == UNION_JUSTIC ? justiceRed : faction == UNION_EVIL ? evilBlue : nobodysGold);
}

// A whole of zero or less gives 0 instead of a division by zero. The result is held within 0 and
// 100, so 130 of 100 gives 100. Both numbers become double before the product, which therefore
// can't overflow as an integer.
static double percentOf(std::int64_t part, std::int64_t whole) {
    return whole > 0 ? std::clamp(100.0 * double(part) / double(whole), 0.0, 100.0) : 0;
}

// 12.5%, 33.33%, 0%
static std::string percentText(std::int64_t part, std::int64_t whole) {
    // Rounds to two decimals: 1 of 3 is 33.333, times 100 and rounded it is 3333, divided by 100
    // it is 33.33.
    return fmt::format("{}%", std::round(percentOf(part, whole) * 100) / 100);
}

static void walkAndFight(Vec2 to) {
    // Auto-fight is started from onArrive, so that it waits for the end of the walk.
    sceneProxy().playerMoveTo({}, to, {.fly = false, .onArrive = [] { onHook().startHookByCondition(); }});
}

void CityView::refresh() {
    // A draw now makes the waiting one needless, so its timer is deleted. pending_ is weak and may
    // be empty, hence the test.
    timers().delTimer(pending_ ? Ref<TimerRecord>(pending_.get()) : nullptr);
    draw();
}

void CityView::refreshSoon(Panel& panel) {
    // The waiting draw will read the newest data when it runs, so further packets can be dropped:
    // twenty within the second lead to one draw.
    if (pending_) return;
    Ref<TimerRecord> timer = timers().addTimer([this] { draw(); }, 1, 1);
    // The timer calls draw on this view, which is part of the panel, so it is tied to the panel's
    // scope.
    panel.scope().add(timer);
    // Nothing here clears pending_. The test at the top relies on the weak reference becoming
    // empty once the timer is released.
    pending_ = timer;
}

// ---- the boss

static constexpr int textNameAndLevel = 100567, textOwnHurt = 100620, textNoHolder = 134077, textHolder = 134078;
static constexpr int textRank = 134079, textFaction = 134080, textShare = 134081;

void UnionBattleBossTrackUI::build() {
    noAffiliation->setString(lang(textNoHolder));
    affiliation->setString(lang(textHolder));
    headRank->setString(lang(textRank));
    headName->setString(lang(textFaction));
    headDamage->setString(lang(textShare));
    txtmyhurttitle->setString(lang(textOwnHurt));
    help->onClick = [this] { openHelp(UNION_HELP_CITY_BATTLE, help.get()); };
    // Reads the boss at the tap, so the handler needs no renewal when another boss comes.
    box->onClick = [] { openBossAwardUI(unionInfo().unionSceneBossInfo.bossTID); };
    // Walks to the first boss position of the current map's row. A map without a row or without
    // positions ignores the tap.
    onTap(*panicon, [] {
        const GvgMapRow* map = conf::gvg_cfg().find(master().getCurMapId());
        if (map && !map->boss.empty()) walkAndFight(map->boss[0]);
    });
}

void UnionBattleBossTrackUI::draw() {
    const SC_GVG_BOSS_INFO& boss = unionInfo().unionSceneBossInfo;
    const MonsterRow* row = conf::monster().find(boss.bossTID);
    txtbossname->setString(row ? lang(textNameAndLevel, row->name, row->lv) : "");
    damageprogress->setPercent(percentOf(boss.bossHP, boss.bossMaxHP));
    txtdamage->setString(percentText(boss.bossHP, boss.bossMaxHP));
    // The player's damage is measured against the boss's full health, not against the damage done
    // so far: 500 of 20000 is 2.5%.
    txtmyhurt->setString(percentText(boss.myDamage, boss.bossMaxHP));
    // The ID is tested too, so that health of 0 without a boss doesn't count as a kill.
    sprKill->setVisible(boss.bossTID != 0 && boss.bossHP <= 0);
    showShares();
    // Without a row the function returns before bossTId_ is changed, so a later draw can still
    // make the portrait. For the same boss the portrait is kept and not loaded again.
    if (!row || !changeTo(bossTId_, boss.bossTID)) return;
    bossicon->removeAllChildren();
    Ref<Image> portrait =
        bossicon->add(Image::createWithFile("portrait", fmt::format("ui/avatar/{}.png", row->headid)));
    portrait->setContentSize(bossicon->getContentSize());
}

void UnionBattleBossTrackUI::showShares() {
    // A copy, so that sorting leaves the list in unionInfo as it is.
    std::vector<GvgBossShare> shares = unionInfo().unionSceneBossInfo.bossInfoList;
    std::ranges::stable_sort(shares, std::greater(), &GvgBossShare::unionScore);
    // The list being filled isn't enough: if the best score is 0, nobody leads yet and
    // noAffiliation is shown.
    bool isHeld = !shares.empty() && shares[0].unionScore > 0;
    noAffiliation->setVisible(!isHeld);
    affiliation->setVisible(isHeld);
    unionname->setVisible(isHeld);
    if (isHeld) showFaction(*unionname, shares[0].unionId);
    std::size_t place = 0;
    for (Control* row : {item1.get(), item2.get()}) {
        row->setVisible(place < shares.size());
        // With one share, item1 takes it and place becomes 1, so item2 is hidden and skipped
        // before shares is read past its end.
        if (place == shares.size()) continue;
        // place is raised here, so below it is already the rank counted from 1: shares[0] is shown
        // as 1.
        const GvgBossShare& share = shares[place++];
        row->find<Label>("ranknum")->setString(std::to_string(place));
        showFaction(*row->find<Label>("txtname"), share.unionId);
        row->find<Label>("txtdamage")
            ->setString(percentText(share.unionScore, unionInfo().unionSceneBossInfo.bossMaxHP));
        row->find<Image>("camp")->setSpriteFrameByName(share.unionId == UNION_EVIL ? "qk.img.evil3"
                                                                                   : "qk.img.justice3");
    }
}

// ---- the banners

static constexpr int textHeldBy = 134082, textGoThere = 134084, textOfJustice = 133252, textOfEvil = 133253;

namespace {

// The controls of one row in the list of banners. The tap handler goes on the row itself, not just
// on its button.
struct FlagRow : Bound {
    Child<Image> imgFlag{this, "imgFlag"};
    Child<Progress> pgHp{this, "pgHp"};
    Child<Label> lblPercentage{this, "lblPercentage"}, lblDes{this, "lblDes"}, lblUnionName{this, "lblUnionName"};
    Child<Label> rtDes{this, "btnGo/rtDes"};
    Child<DisplayObject> row{this, "."};
};

}

void UnionBattleFlagTrackUI::build() {
    btnGift->onClick = [] { openCityAwardUI(master().getCurMapId()); };
    btnHelp->onClick = [this] { openHelp(UNION_HELP_CITY_BATTLE, btnHelp.get()); };
}

void UnionBattleFlagTrackUI::draw() {
    const GvgCity* city = unionInfo().getUnionCityInfoBySceneId(master().getCurMapId());
    // Where isInUnionBattleOther is false the holder counts as nobody, so the name gets no faction
    // added.
    int holder = city && MapTypeUtil::isInUnionBattleOther() ? city->unionId : UNION_NONE;
    lblCityName->setString(cityName(master().getCurMapId()) + (holder == UNION_JUSTIC ? lang(textOfJustice)
                                                               : holder == UNION_EVIL ? lang(textOfEvil)
                                                                                      : ""));
    const std::vector<GvgFlag>& flags = unionInfo().flagInfoList;
    tbList->setVisible(!flags.empty());
    // jumpToTop is off, so that redraws during a fight don't pull the list away from where the
    // player has scrolled.
    fill(*tbList, flags, [](FlagRow& row, const GvgFlag& flag, int) {
        row.imgFlag->setSpriteFrameByName(MiniMapInterface::flagOf(flag.unionId));
        row.pgHp->setPercent(percentOf(flag.flagHP, flag.flagMaxHP));
        row.lblPercentage->setString(percentText(flag.flagHP, flag.flagMaxHP));
        row.lblDes->setString(lang(textHeldBy));
        showFaction(*row.lblUnionName, flag.unionId);
        row.rtDes->setString(lang(textGoThere));
        // The position is copied into the handler, as flag is just a reference into a list that
        // new data may replace.
        onTap(*row.row, [at = Vec2{float(flag.flagPosX), float(flag.flagPosY)}] { walkAndFight(at); });
    }, {.jumpToTop = false});
}

// ---- the map of the land

static constexpr int textDeeds = 134085, textScore = 134086, textKills = 134087, textCities = 134088,
                     textSeeLand = 135134;
// The highest pos_id that refreshMapInfo accepts. It dereferences the imgCity control it finds, so
// the layout must have one for each place from 1 to 13.
static constexpr int mapPlaces = 13;

void UnionBattleMapTrackUI::build() {
    lblDes1->setString(lang(textDeeds));
    lblDes2->setString(lang(textScore));
    lblTips->setString(lang(textSeeLand));
    btnRank->find<Label>("lblDes")->setString(lang(textRank));
    land->add(Image::createWithFile("picture", pictureOfLand))->setContentSize(land->getContentSize());
    btnRank->onClick = [] { uiManager().openUI(Screen::UnionRankHallUI, ""); };
    onTap(*minimap, [] { MiniMapInterface::openMinimapUI(MINI_MAP_TYPE::unionType); });
}

// By owner: none, 扶光盟, 沉璧阁.
static constexpr const char* cityPictures[] = {"union.cityY", "union.cityR", "union.cityB"};
// Must keep the order of cityPictures, as the same index is used for both.
static constexpr const char* palacePictures[] = {"union.palaceY", "union.palaceR", "union.palaceB"};

void UnionBattleMapTrackUI::refreshMapInfo() {
    if (!unionInfo().mainInfoList) return;
    for (const GvgOwner& owner : *unionInfo().mainInfoList) {
        const GvgMapRow* map = conf::gvg_cfg().find(owner.sceneId);
        if (!map || map->pos_id < 1 || map->pos_id > mapPlaces) continue;
        auto& picture = *minimap->find<Image>("imgCity" + std::to_string(map->pos_id));
        // The two home positions show their own faction, whatever owner the list gives.
        int holder = map->pos_id == UNION_POS_JUSTIC ? UNION_JUSTIC
                     : map->pos_id == UNION_POS_EVIL ? UNION_EVIL
                                                     : owner.unionId;
        auto& pictures = map->pos_id == UNION_MAP_IMPERIAL_CITY_POS ? palacePictures : cityPictures;
        // An owner outside the table is drawn as none, so the index stays within the three
        // pictures.
        picture.setSpriteFrameByName(pictures[holder >= UNION_NONE && holder <= UNION_EVIL ? holder : UNION_NONE]);
        // What follows places the marker of the player, and so concerns the current city alone.
        if (owner.sceneId != master().getCurMapId()) continue;
        myPos->setAnchorPoint(0.5f, 0);
        // The marker goes to the middle of the picture at 0.7 of its height: for 40 by 50 that is
        // (20, 35). The point passes through world space because the picture and the minimap have
        // different coordinates.
        Size size = picture.getContentSize();
        myPos->setPosition(
            minimap->convertToNodeSpace(picture.convertToWorldSpace({size.width / 2, size.height * 0.7f})));
    }
}

void UnionBattleMapTrackUI::refreshPlayerInfo() {
    const std::optional<SC_GVG_PLAYER_INFO>& own = unionInfo().unionPlayerInfo;
    // Both lines are hidden until the player's own data is there, and the return below keeps the
    // empty optional from being read.
    for (RichText* line : {rtKillInfo.get(), rtFlagInfo.get()}) line->setVisible(own.has_value());
    if (!own) return;
    rtKillInfo->setString(richLang(textKills, own->killCnt, own->deadCnt));
    rtFlagInfo->setString(richLang(textCities, own->seizeCnt));
    lblMySorce->setString(std::to_string(own->score));
}
