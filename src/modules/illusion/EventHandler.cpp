/*
 * Connects illusions to the rest of the client. Packets go to the kept IllusionInfo, which stores
 * them and dispatches events; two of these events come back here and open the result screen. The
 * ways table gives each of its growth lines a way to gain, a use code, a badge and an advice,
 * while the lines' own pages get their links through lineLooks(). The Feature at the end registers
 * all of this when the client is set up.
 */
#include "core/Client.h"
#include "core/Feature.h"
#include "core/ui/Badges.h"
#include "core/ui/PopUps.h"
#include "modules/battleScene/Hud.h"
#include "modules/illusion/ui/IllusionActiveOrStepUpResultUI.h"
#include "modules/illusion/ui/IllusionWindowUI.h"
#include "modules/item/GainWays.h"
#include "modules/item/Needed.h"
#include "modules/master/Bag.h"
#include "modules/master/Master.h"
#include "modules/mount/MountEvents.h"
#include "modules/mount/MountLogic.h"

static IllusionInfo& illusions() { return kept<IllusionInfo>(); }

// Without a type the request holds 0, which the server reads as all lines and updateIllusionInfo()
// as a full replacement.
static void askForIllusions(const Event::EnterGameEnd&) { network().sendMsg(CS_ILLUSION_INFO{}); }

static void celebrate(int id, int starBefore, IllusionOperate kind) {
    const IllusionDetail* known = illusions().getDetailInfo(id, starBefore);
    // A copy, because the gains are cleared below and the stored detail must keep them. If no
    // detail has arrived for that star, the screen opens with an empty one.
    std::optional<IllusionDetail> detail = known ? std::optional(*known) : std::nullopt;
    if (detail && kind == ILLUSION_OPERATE_TYPE_ACTIVATE) {  // without a star yet, there is no gain to show
        detail->addFight = 0;
        detail->addAttribute.clear();
    }
    uiManager().openUI(Screen::IllusionActiveOrStepUpResultUI, {id, detail, kind});
}

static void onActiveResult(const Event::IllusionActiveRefresh& news) {
    // A new illusion has star 0, so the detail of star 0 describes it.
    celebrate(news.id, 0, ILLUSION_OPERATE_TYPE_ACTIVATE);
}

static void onUpStarResult(const Event::IllusionUpStarRefresh& news) {
    if (const IllusionEntry* entry = illusions().getInfoByTypeAndId(news.sType, news.id)) {
        // The entry already has its new star when this event comes. The detail of the star before
        // holds the old values and the gain of the step: after a rise from 2 to 3, the one for
        // star 2 is shown.
        celebrate(news.id, entry->starLevel - 1, ILLUSION_OPERATE_TYPE_UPSTAR);
    }
}

static void onSCIllusionInfo(const SC_ILLUSION_INFO& info) { illusions().updateIllusionInfo(info); }
static void onSCIllusionDetail(const SC_ILLUSION_DETAIL& detail) { illusions().updateCurrentDetailInfo(detail); }
static void onSCActiveIllusion(const SC_ACTIVE_ILLUSION& answer) {
    // A refusal changes nothing and raises no event, so no result screen opens.
    if (answer.result == Granted::yes) illusions().updateIllusionActive(answer.type, answer.id);
}
static void onSCIllusionUpStar(const SC_ILLUSION_UP_STAR& answer) {
    if (answer.result == Granted::yes) illusions().updateIllsionUpStar(answer.type, answer.id);
}

static Item::NeededCount neededJade(int itemTId) {
    // Supplies the star of each illusion that is asked about. One that is unknown or not active
    // counts as star 0.
    return conf::neededForStars(itemTId, [](int illusionId) {
        const IllusionRow* row = conf::illusion_active_cfg().find(illusionId);
        const IllusionEntry* own = row ? illusions().getInfoByTypeAndId(row->type, row->id) : nullptr;
        return own ? own->starLevel : 0;
    });
}

struct IllusionWay {
    MountType type;
    int gainWay, useCode;
    StrongerCheck advice;
};
// The order matters: lineOf() takes the first row that fits, so earlier lines win when several
// could use the jade.
static constexpr IllusionWay ways[] = {{TYPE_ZQ, 133, 128, StrongerCheck::mountIllusion},
                                       {TYPE_SB, 134, 129, StrongerCheck::shenBinIllusion},
                                       {TYPE_XY, 135, 130, StrongerCheck::wingIllusion},
                                       {TYPE_LC, 136, 131, StrongerCheck::petIllusion}};

static bool canRaise(const IllusionWay& way) { return Illusion::checkHasIllusionCanBeUpStarByType(way.type); }

static bool ownsUpgradable(const IllusionWay& way) {
    // Looser than canRaise(): neither the materials in the bag nor the opening of the line is
    // considered, just an active illusion below its highest star.
    return std::ranges::any_of(conf::illusion_active_cfg().rows(), [&way](const IllusionRow& row) {
        const IllusionEntry* own = row.type == way.type ? illusions().getInfoByTypeAndId(row.type, row.id) : nullptr;
        return own && own->starLevel < own->maxStarLevel;
    });
}

// Jade upgrades illusions of all lines. Returns one that can use it now, or else later.
static MountType lineOf(int itemTId, MountType usual) {
    if (!neededJade(itemTId)) return usual;
    // The strict test goes over all lines before the loose one starts. If the sole active illusion
    // is of TYPE_LC and the jade is too little for its next star, the first pass finds nothing and
    // the second returns TYPE_LC, whatever line the use code belongs to.
    for (auto* suits : {canRaise, ownsUpgradable}) {
        if (const IllusionWay* way = findIf(ways, suits)) return way->type;
    }
    return usual;
}

static void addWays(const IllusionWay& way) {
    std::string badge = std::string("illusion_") + MountDefine::kindOf(way.type).funStr;
    gainWays().add(way.gainWay, [=](int) { Illusion::openIllusion(way.type); });
    useCodes().add(way.useCode, [=](const BagUnit& unit) { Illusion::openIllusion(lineOf(unit.itemTId, way.type)); });
    // The condition depends on active illusions and their stars, on the bag and on the line's
    // step. Each has its event here; without it the badge would keep an outdated state.
    badges()
        .add<Event::IllusionInfoListRefresh, Event::IllusionDetailInfoUpdate, Event::BagRefresh, Event::MountUIStepSet>(
            badge, [=] { return Illusion::hasSomethingToDo(way.type); });
    // Refers to the badge by name, so it must be the same string as above.
    hud().addStronger(way.advice, badge);
}

static Item::NeededCount neededIllusion(const DressTipRow& look) {
    const IllusionRow* row = conf::illusion_active_cfg().find(look.award);
    // The look's award is the illusion's id. One piece is needed until that illusion is active,
    // then none.
    return row && illusions().getInfoByTypeAndId(row->type, row->id) ? 0 : 1;
}

// The growth lines' pages link to their illusions.
static void addToLines() {
    lineLooks() = {.areOffered = [](MountType type) {
        return Illusion::isOpen() && Illusion::hasIllusions(type);
    }, .hasSomethingToDo = Illusion::hasSomethingToDo, .open = Illusion::openIllusion};
    // The lines' pages now also ask for illusions through hasSomethingToDo, so their badges must
    // follow the illusion events as well.
    auto refresh = [](const char* lines) {
        badges().refreshOn<Event::IllusionInfoListRefresh>(lines);
        badges().refreshOn<Event::IllusionDetailInfoUpdate>(lines);
    };
    refresh("pet");
    for (const MountKind& kind : MountDefine::TAB_LIST) refresh(kind.funStr);
}

static const Feature illusion("illusion", [](Client& client) {
    client.hear(askForIllusions);
    client.hear(onActiveResult);
    client.hear(onUpStarResult);
    client.on(onSCIllusionInfo);
    client.on(onSCIllusionDetail);
    client.on(onSCActiveIllusion);
    client.on(onSCIllusionUpStar);
    client.uiManager.add<IllusionWindowUI>(Screen::IllusionWindowUI, {.layout = IllusionWindowUI::layout}, TYPE_ZQ);
    client.uiManager.add<IllusionActiveOrStepUpResultUI>(
        Screen::IllusionActiveOrStepUpResultUI,
        {.foreground = Foreground::presentation, .layout = "illusion/IllusionActiveOrStepUpResultUISkin"},
        {.id = 1111501,
         .detail = IllusionDetail{.type = TYPE_ZQ,
                                  .id = 1111501,
                                  .fight = 1280,
                                  .attribute = {{21, 60}, {22, 40}, {25, 600}, {26, 12}},
                                  .addFight = 213,
                                  .addAttribute = {{21, 10}, {22, 6}, {25, 100}, {26, 2}}}});
    popUps().add(Screen::IllusionActiveOrStepUpResultUI, Turn::award);
    for (const IllusionWay& way : ways) addWays(way);
    addToLines();
    Item::addNeed(DressTipRow::illusion, neededIllusion);
    Item::addNeed(neededJade);
});
