/*
 * These cards show a boss's attack, the possible awards of a boss or city, and the state of one
 * city on the map. They look up their data in unionInfo() and the config tables at each refresh
 * and keep no copy; the city card stores only its scene id. That card sends a claim to the server
 * and closes when the success event for its city comes back. Its button depends on the award
 * state, which showButton() reads after refresh() has found that the city has an award.
 */
#include "modules/union/ui/UnionCards.h"

#include "config/AwardRow.h"
#include "config/MonsterRow.h"
#include "config/UnionRow.h"
#include "core/base/Stage.h"
#include "core/ui/Helpers.h"
#include "core/ui/Rt.h"
#include "modules/item/Award.h"
#include "modules/item/ui/ItemGrid.h"
#include "modules/master/Master.h"
#include "modules/onHook/OnHook.h"
#include "modules/playHall/PlayHall.h"
#include "modules/playHall/PlayHallInfo.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "modules/union/UnionInfo.h"
#include "protocol/PlayerProtocol.h"

void UnionBossAttackUI::build() {
    constexpr int textEnterNow = 71025;
    goThere->setString(lang(textEnterNow));
    close->onClick = [this] { closeUI(); };
    goThere->onClick = [this] {
        // Looked up again at the tap, since the attack may have ended after the last refresh.
        const GvgBossAttack* attack = unionInfo().getBossAttackData();
        if (!attack) return;
        // The card closes right after the order to move, so the handler for the arrival captures
        // nothing of it.
        sceneProxy().playerMoveTo(attack->sceneId, {float(attack->posX), float(attack->posY)},
                                  {.fly = false, .onArrive = [] { onHook().startHookByCondition(); }});
        closeUI();
    };
}

void UnionBossAttackUI::onShow() {
    every(1, [this] { refresh(); });
    refresh();
}

void UnionBossAttackUI::refresh() {
    constexpr int textAttack = 135127;
    constexpr double closeAfter = 0.1;
    const GvgBossAttack* attack = unionInfo().getBossAttackData();
    // The delay lets onShow(), which also calls this, return before the panel closes when there is
    // no attack.
    if (!attack) return after(closeAfter, [this] { closeUI(); });
    const MonsterRow* boss = conf::monster().find(attack->bossTid);
    std::string city = Union::cityName(attack->sceneId);
    // Without a boss row or a city name, the title is left as it was.
    if (!boss || city.empty()) return;
    std::string left = Time::getMSByTime(double(attack->endTime - gameClock().getServerTime()));
    txttitle->setString(richLang(textAttack, boss->name, city, left, city));
}

// The layout has one group for each number of awards, "reward1" to "reward5", and only the one of
// the right size is shown and filled: 3 awards use "reward3". With no awards, or more than five,
// all groups are hidden.
void UnionAwardPreviewUI::show(int title, int note, const Awards& awards) {
    constexpr int textMayBring = 130851;
    constexpr std::size_t groups = 5;
    txtTitle->setString(lang(title));
    txtTitle2->setString(lang(textMayBring));
    rttxtnote->setString(richLang(note));
    for (std::size_t size = 1; size <= groups; ++size) {
        auto& group = *find<Control>("reward" + std::to_string(size));
        group.setVisible(size == awards.size());
        if (group.isVisible()) showIn(cellsOf(group, "grid"), awards);
    }
}

void UnionBossAwardUI::onShow(int bossTid) {
    const GvgBossRow* boss = conf::gvg_boss_cfg().find(bossTid);
    // `drop_award` must be resolved into a list, while a city's `day_award` is one already. An
    // unknown id gives an empty list, so only the texts appear.
    show(134103, 134104, boss ? conf::awardsOf(boss->drop_award) : Awards());
}

void UnionCityAwardUI::onShow(int sceneId) {
    const GvgMapRow* city = conf::gvg_cfg().find(sceneId);
    show(134101, 134102, city ? city->day_award : Awards());
}

static bool isWarGoingOn() { return playHallInfo().hasBegun(ACTIVITY_ID::UNION_BATTLE); }

void UnionCityAwardTipUI::build() {
    constexpr int textLimit = 135115, textAward = 135117;
    personnelDes->setString(lang(textLimit));
    lblAward->setString(lang(textAward));
    close->onClick = [this] { closeUI(); };
}

void UnionCityAwardTipUI::onShow(const CityCard& card) {
    // Set first, because the handlers and refresh() below find the city by it.
    sceneId_ = card.sceneId;
    place(card);
    listen<Event::UnionGetSeizeAwardSuccess>([this](const Event::UnionGetSeizeAwardSuccess& taken) {
        if (taken.sceneId != sceneId_) return;
        // The awards fly from this card's cells, so this comes before the card is closed.
        flyToBag(cellsOf(*this, "ui/info/award/item"));
        closeUI();
    });
    listen<Event::UnionBattleMapRefresh>([this](auto&) { refresh(); });
    refresh();
}

// To the right of the city, or to its left near the edge of the screen.
void UnionCityAwardTipUI::place(const CityCard& card) {
    constexpr float margin = 10;  // the frame extends beyond the card
    Size size = ui->getContentSize();
    // On a stage 1280 wide, a card 300 wide goes left once the city's right edge is past 980. Its
    // anchor is then its own right edge, which meets the city's left edge.
    bool goesLeft = card.right > stage().width() - size.width;
    // Keeps the whole height on the screen: a card 400 high on a stage of 640 has its middle
    // between 210 and 430. The card and both margins must fit the stage, as clamp needs its lower
    // bound not to exceed the upper.
    float y = std::clamp(card.y, size.height / 2 + margin, stage().height() - size.height / 2 - margin);
    ui->setAnchorPoint({goesLeft ? 1.0f : 0.0f, 0.5f});
    // The card's coordinates are those of the world, but a position is relative to the parent.
    ui->setPosition(convertToNodeSpace({goesLeft ? card.left : card.right, y}));
}

void UnionCityAwardTipUI::refresh() {
    using namespace Union;
    constexpr int textCity = 135111, textHolder = 135112, textEachFaction = 135116, textNobody = 134083;
    constexpr Color justice{255, 90, 80}, evil{110, 170, 255}, white{255, 255, 255};
    // Null if nothing is known of the city; it is then shown as held by nobody.
    const GvgCity* city = unionInfo().getUnionCityInfoBySceneId(sceneId_);
    int holder = city ? city->unionId : UNION_NONE;
    Color ink = holder == UNION_JUSTIC ? justice : holder == UNION_EVIL ? evil : white;
    name->setString(richLang(textCity) + rt::color(white, cityName(sceneId_)));
    affiliation->setString(richLang(textHolder) +
                           rt::color(ink, holder == UNION_NONE ? lang(textNobody) : nameOf(holder)));
    const GvgMapRow* map = conf::gvg_cfg().find(sceneId_);
    // Half of the limit goes to each faction, rounded down: 101 gives 50.
    personnel->setString(lang(textEachFaction, map ? map->limit_num / 2 : 0));
    Awards awards = map ? map->day_award : Awards();
    showIn(cellsOf(*this, "ui/info/award/item"), awards);
    lblAward->setVisible(!awards.empty());
    if (awards.empty()) {  // a faction's home: it never changes hands, and has no award
        btnGo->setVisible(false);
        got->setVisible(false);
    } else {
        showButton();
    }
}

// An award already taken shows the mark in place of the button. One that can't be taken, or a city
// without data, leaves the button in view but disabled, and a tap tells the reason.
void UnionCityAwardTipUI::showButton() {
    constexpr int textTake = 135118, textWarGoesOn = 135130, textNotYours = 135119, textFromTomorrow = 50160070;
    const GvgCity* city = unionInfo().getUnionCityInfoBySceneId(sceneId_);
    CityAward state = city ? city->awardState : CityAward::none;
    btnGo->setString(lang(textTake));
    btnGo->setVisible(state != CityAward::got);
    got->setVisible(state == CityAward::got);
    if (state != CityAward::get) {
        bool isOwn = city && city->unionId == master().attributes().unionId;  // he has changed his faction today
        // The war is checked at the tap and comes first among the reasons, while `isOwn` is as it
        // was at the last refresh.
        return disable(*btnGo, [isOwn] {
            refuse(isWarGoingOn() ? textWarGoesOn : isOwn ? textFromTomorrow : textNotYours);
        });
    }
    // An earlier refresh of the same card may have disabled the button.
    enable(*btnGo);
    btnGo->onClick = [this] {
        // The war may have begun since the card was opened, so this is checked at the tap too.
        if (isWarGoingOn()) refuse(textWarGoesOn);
        else network().sendMsg(CS_GVG_SEIZE_AWARD{sceneId_});
    };
}
