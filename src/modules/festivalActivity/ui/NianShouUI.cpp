/*
 * Shows the new-year beast's awards, hours, model and places, and takes the player to it. The
 * texts and times are read from the data last kept from the server, while the list of places is
 * asked for on opening and again every five seconds. The player can tap a place to go there, or
 * press the button, which asks for a new list and sets out when it arrives. Both ways check the
 * player's level and freedom to travel first, then close the festival window and move him.
 */
#include "modules/festivalActivity/ui/NianShouUI.h"

#include "config/BeastMapRow.h"
#include "config/MonsterRow.h"
#include "config/SceneRow.h"
#include "config/TaskRow.h"
#include "core/base/TapMeaning.h"
#include "core/dialogs/InfoTipsUI.h"
#include "core/net/WindowRequests.h"
#include "core/ui/Helpers.h"
#include "core/ui/Rt.h"
#include "core/utils/SharedTexts.h"
#include "modules/festivalActivity/FestivalActivity.h"
#include "modules/festivalActivity/FestivalTabs.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "protocol/PlayerProtocol.h"
#include "qkgame/define/BattleDefine.h"
#include "qkgame/view/ModelFrameAnimation.h"
#include "qkgame/view/render/ModelResManager.h"

static constexpr int textEndsIn = 132651, textIsAway = 132654, textRestTime = 100839, textCount = 132665,
                     textHelp = 132653, textIsBeaten = 50126001, textNeedsLevel = 21068;
static constexpr int awardCells = 6, hourLines = 4, placeLines = 5;
static constexpr double secondsBetweenCounts = 5;
static constexpr float modelScale = 1.6f;

static const SC_NIANSHOU_DATA& beast() { return kept<NianShouInfo>().data; }

static void askForPlaces() { network().sendMsg(CS_NIANSHOU_REQUEST_ENTER{}); }

static std::string numbered(const char* name, int number) { return name + std::to_string(number); }

void NianShouUI::build() {
    btnGo->onClick = [this] {
        // Lists also arrive because of the timer, so this flag tells onMapList that the player is
        // waiting for one.
        clickFlag_ = true;
        askForPlaces();
    };
    help->onClick = [] { showHelp(lang(texts::rules), lang(textHelp)); };
    for (int i = 1; i <= placeLines; ++i) {
        auto& line = *openTime->getChild<RichText>(numbered("place", i));
        // The link holds the map's id as decimal text, written by showPlaces, which is why it can
        // be read back as a number.
        line.onClick = [this](const RichTextElement& tapped) { goToPlace(std::stoi(rt::linkOf(tapped).data)); };
    }
}

void NianShouUI::onShow() {
    // A request from an earlier showing must not send the player off now.
    clickFlag_ = false;
    // a second tap on the invitation to this window would hit the list of places, and fly the player away
    requireReading(*openTime);
    listen(&NianShouUI::onMapList);
    // the player's request is too old to be followed now
    listen<Event::ConnectionIsBack>([this](auto&) { clickFlag_ = false; });
    listen<Event::NianshouAcitivityOpen>([](auto&) { askForPlaces(); });
    showAwards();
    showHours();
    showModel();
    showPlaces();
    showTimes();
    // The countdowns move by the second, but the places need a message to the server and are asked
    // for less often.
    every(1, [this] { showTimes(); });
    festivals().setFirstShowDone(beastPage);
    askForPlaces();
    every(secondsBetweenCounts, askForPlaces);  // the numbers change as beasts are killed and new ones appear
}

void NianShouUI::showAwards() {
    // Cells are numbered from 1 and the list from 0. Cells beyond the list are hidden, and awards
    // beyond the sixth are not shown.
    for (int i = 1; i <= awardCells; ++i) {
        auto& cell = *award->getChild<ItemGrid>(numbered("grid", i));
        cell.setVisible(i <= std::ssize(beast().rewardList));
        if (cell.isVisible()) cell.show(beast().rewardList[std::size_t(i - 1)]);
    }
}

void NianShouUI::showHours() {
    for (int i = 1; i <= hourLines; ++i) {
        auto& line = *openTime->getChild<Label>(numbered("time", i));
        line.setVisible(i <= std::ssize(beast().activityTime));
        if (!line.isVisible()) continue;
        const BeastHours& hours = beast().activityTime[std::size_t(i - 1)];
        char text[32];
        // The remainders keep every number to two digits, so the text fits the buffer. A start at
        // 9:5 and an end at 21:30 give "09:05-21:30".
        std::snprintf(text, sizeof text, "%02d:%02d-%02d:%02d", hours.startTimeHour % 100, hours.startTimeMin % 100,
                      hours.endTimeHour % 100, hours.endTimeMin % 100);
        line.setString(text);
    }
}

// Until the server has named the beast, the usual one is shown.
void NianShouUI::showModel() {
    using namespace BattleDefine;
    const MonsterRow* monster = conf::monster().find(beast().monsterId);
    int id = (monster ? *monster : conf::monster().at(newYearBeast)).cid;
    // The same model is left alone, so that showing the page again doesn't repeat the fade.
    if (modelId_ == id) return;
    modelId_ = id;
    model->removeAllChildren();
    Ref<ModelFrameAnimation> figure = model->add(create<ModelFrameAnimation>("ModelAnimation", id));
    figure->touchEnabled = false;
    figure->setScale(modelScale);
    figure->setPosition(model->bottomInner() + ModelResManager::getOffset(id) * modelScale);
    figure->playAnimation(MODEL_RES_ACTION_STAND, DIRECTION_LEFT_DOWN, Loop::yes);
    // Lets the fade reach the figure's child nodes as well.
    figure->setCascadeOpacityEnabled(true);
    figure->setOpacity(0);
    figure->runAction(engine::fadeIn(0.8f));
}

void NianShouUI::showTimes() {
    // Held at 0 once the end has passed. For example, 93784 seconds give 1 day, 2 hours and 3
    // minutes.
    std::int64_t rest = std::max<std::int64_t>(0, beast().restTime - gameClock().getServerTime().seconds);
    restTime->setString(lang(textRestTime, rest / secondsOfDay, rest / 3600 % 24, rest / 60 % 60));
    // Holds the time left while the beast is out and nothing while it is away. The text, the
    // countdown and the button all follow this one answer.
    std::optional<int> left = FestivalActivity::checkNianShouFighting();
    fight->setString(lang(left ? textEndsIn : textIsAway));
    fightTime->setVisible(left.has_value());
    if (left) fightTime->setString(Time::getMSByTime(*left));
    if (left) enable(*btnGo);
    else disable(*btnGo, [] { refuse(textIsAway); });
}

// ---- places

static const std::vector<BeastPoint>* pointsOn(const std::vector<BeastMap>& maps, int mapId) {
    // Null means either that the map is not in the list or that it has no beast now. The result
    // points into maps, so the caller must keep that list alive and unchanged.
    auto* map = findIn(maps, mapId, &BeastMap::mapId);
    return !map || map->pointList.empty() ? nullptr : &map->pointList;
}

// The list must not be empty, because the index is drawn from 0 to size - 1.
template <class T> static const T& oneOf(const std::vector<T>& all) {
    return all[std::size_t(dice().between(0, int(all.size()) - 1))];
}

// The player can't leave a dungeon or an escort for the beast, nor go to a map above his level.
static bool maySetOutOrSay(int mapId) {
    int level = conf::scene().at(mapId).lowlevel;
    if (level > master().attributes().level) {
        refuse(textNeedsLevel, level);
        return false;
    }
    // On the beast's own map no check of travel is needed. The level was checked first, so at most
    // one reason is told.
    return mapId == master().getCurMapId() || sceneProxy().mayFlyOrSay(0);
}

// Automatic fighting begins on arrival, because the beast doesn't attack first.
static void goToOneOf(int mapId, const std::vector<BeastPoint>& points) {
    BeastPoint point = oneOf(points);
    sceneProxy().playerMoveTo(mapId, {float(point.mapX), float(point.mapY)},
                              {.fly = true, .onArrive = [] { onHook().startOnHook(); }});
}

// One of the player's auto-fight maps, with a beast on it. A map with more auto-fight places is more likely.
static std::optional<int> mapToHuntOn(const std::vector<BeastMap>& maps) {
    std::vector<int> fitting;
    for (const MonsterGuajiRow* place : conf::autoFightSpots(master().attributes().level))
        fitting.push_back(place->mapid);
    // Maps that occur more than once stay so. With two spots on one map and one on another, the
    // first is drawn two times out of three.
    std::erase_if(fitting, [&maps](int mapId) { return !pointsOn(maps, mapId); });
    if (fitting.empty()) return {};
    return oneOf(fitting);
}

void NianShouUI::onMapList(const Event::NianshouMapListRefresh& event) {
    mapList_ = event.mapList;
    isMapListKnown_ = true;
    showPlaces();
    // The flag is cleared as it is read, so one press leads to one journey and the next timed list
    // only renews the lines.
    if (!std::exchange(clickFlag_, false)) return;
    // Copied before the window closes, because the page and its own list may go with it.
    std::vector<BeastMap> maps = event.mapList;
    std::optional<int> map = mapToHuntOn(maps);
    // Both refusals come before closeUI, so the player who can't go keeps the window open.
    if (!map) return refuse(textIsBeaten);
    if (!maySetOutOrSay(*map)) return;
    uiManager().closeUI(Screen::FestivalUI);
    goToOneOf(*map, *pointsOn(maps, *map));
}

// Maps that the server hasn't named are added from the table, without a beast.
void NianShouUI::showPlaces() {
    std::vector<BeastMap> maps = mapList_;
    // The names below are looked up with at, which needs a row for each map, so maps unknown to
    // the scene table are dropped.
    std::erase_if(maps, [](const BeastMap& map) { return !conf::scene().find(map.mapId); });
    // These maps go to the end with an empty list of points, so a tap on one leads to its safe
    // position.
    for (const BeastMapRow& row : conf::nskh_boss_config().rows()) {
        if (!contains(maps, row.id, &BeastMap::mapId)) maps.push_back({row.id, {}});
    }
    for (int i = 1; i <= placeLines; ++i) {
        auto& line = *openTime->getChild<RichText>(numbered("place", i));
        line.setVisible(i <= std::ssize(maps));
        if (!line.isVisible()) continue;
        const BeastMap& map = maps[std::size_t(i - 1)];
        std::string text =
            conf::scene().at(map.mapId).name + (isMapListKnown_ ? lang(textCount, map.pointList.size()) : "");
        line.setString(rt::link(0, std::to_string(map.mapId), text, Color::GREEN));
    }
}

void NianShouUI::goToPlace(int mapId) const {
    if (!maySetOutOrSay(mapId)) return;
    std::vector<BeastMap> maps = mapList_;  // copied, because this page may be deleted with its window
    uiManager().closeUI(Screen::FestivalUI);
    // With a beast there, the player lands at one of its points and starts to fight. Without one
    // he flies to the map's safe position and automatic fighting is not started.
    if (const std::vector<BeastPoint>* points = pointsOn(maps, mapId)) return goToOneOf(mapId, *points);
    const SceneRow& map = conf::scene().at(mapId);
    sceneProxy().playerMoveTo(mapId, {map.safeposx, map.safeposy}, {.fly = true});
}
