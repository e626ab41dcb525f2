/*
 * Keeps the growth lines of the players on the server and changes them on packets, item uses,
 * deeds, passing time and a command. A change of step goes through moveToStep, which empties the
 * bar and updates figure and skills; setLineStep adds the messages to the client, and riseTo also
 * the awards and deeds. An attempt pays first and then ends in winStar or addBlessing. These
 * helpers rely on their callers for checks, such as that the line is below its last step. The
 * Feature object at the end connects the functions to the game.
 */
#include "config/FunctionOpenRow.h"
#include "config/GrowthLineRow.h"
#include "config/ItemRow.h"
#include "modules/bag/BagServer.h"
#include "modules/funcOpen/FuncOpenServer.h"
#include "modules/illusion/IllusionServer.h"
#include "modules/item/NeededServer.h"
#include "modules/master/SkillServer.h"
#include "modules/mount/MountInfo.h"
#include "modules/mount/MountServer.h"
#include "modules/public/PublicDefine.h"
#include "modules/shop/ShopServer.h"
#include "server/Awards.h"
#include "server/Bots.h"
#include "server/Deeds.h"
#include "server/Fight.h"

namespace server {

using MountDefine::getBigStepByStep;

// Added by each failed attempt. The handlers also count it in advance, to see whether the next
// attempt would fill the bar.
constexpr int blessingOfTry = 10;
constexpr std::int64_t blessingSeconds = secondsOfDay;
constexpr int triesForNewLine = 5;

struct GrowthLines {
    std::map<int, GrowthLine> lines;  // by MountType
    RECORD(lines)
};

// Creates the line with its default values on first access, so callers needn't check that it
// exists. The reference stays valid when other lines are added, because a std::map doesn't move
// its elements.
GrowthLine& lineOf(Player& player, MountType type) { return player.get<GrowthLines>().lines[type]; }

// A figure of 0 marks a line that hasn't started. Its stored step doesn't count then.
int reachedStep(Player& player, MountType type) {
    const GrowthLine& line = lineOf(player, type);
    return line.figure == 0 ? 0 : line.step;
}

static const StepRow& rowOf(Player& player, MountType type) {
    return conf::steps(MountDefine::kindOf(type).stepTable).at(lineOf(player, type).step);
}

// The number comes from the client. An unknown line and one whose function isn't open both give
// null, so the handlers answer both with the same error.
static const MountKind* findOpenKind(Player& player, int number) {
    const MountKind* kind = MountDefine::findKind(number);
    return kind && isOpen(player, kind->function) ? kind : nullptr;
}

// ---- packets

// Includes previews of the next step and of the first step in each later big step.
static void sendAttributes(Player& player, MountType type) {
    LineAttributes now = attributesOf(player, type);
    SC_ADVANCED_ATTR packet{.funType = type,
                            .curPower = fightPowerOf(toAttributes(now)),
                            .curPro = now,
                            .drugPro = pillAttributes(player, type)};
    int next = lineOf(player, type).step + 1;
    for (int step = next; step <= MountDefine::kindOf(type).lastStep(); ++step) {
        // From step 8, with six steps to a big step, the previews are for 9, 13, 19 and so on.
        // From step 12 the next step is itself the first of a big step and is listed once. At the
        // last step the list stays empty.
        if (step != next && MountDefine::getStarByStep(step) != 0) continue;
        LineAttributes then = attributesAt(player, type, step);
        packet.nextPro.push_back({step, fightPowerOf(toAttributes(then)), then});
    }
    player.send(packet);
}

void tellLine(Player& player, MountType type) {
    const GrowthLine& line = lineOf(player, type);
    player.send(SC_ADVANCED_INFO{.funType = type,
                                 .step = line.step,
                                 .lucky = line.lucky,
                                 .time = line.clearedAt,
                                 .resid = line.figure,
                                 .times1 = line.growthPills,
                                 .times2 = line.aptitudePills,
                                 .property = blessingAttributesOf(player, type)});
    sendAttributes(player, type);
}

static void onCSAdvancedInfo(Player& player, const CS_ADVANCED_INFO& request) {
    if (const MountKind* kind = findOpenKind(player, request.funType)) tellLine(player, kind->sType);
    else player.send(SC_ADVANCED_ERROR{});
}

// Lines that haven't started are left out. Blessings and attributes aren't included; tellLine
// sends those for a single line.
static void sendSteps(Player& player) {
    SC_STEP_DATA steps;
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        const GrowthLine& line = lineOf(player, kind.sType);
        if (line.figure != 0) steps.list.push_back({kind.sType, line.step, line.growthPills, line.aptitudePills});
    }
    player.send(steps);
}

// ---- steps and figures

void showFigure(Player& player, MountType type, int figure) {
    // The line's record and the player's value under figureKey must stay equal, so a figure is
    // changed only here.
    lineOf(player, type).figure = figure;
    player.set(MountDefine::kindOf(type).figureKey, figure);
}

// A new big step changes the shown figure at once, unless the player has chosen an illusion or an earlier figure.
static void moveToStep(Player& player, MountType type, int step) {
    GrowthLine& line = lineOf(player, type);
    const bool isMan = player.data.sex == SEX_MAN;
    // Must be worked out before line.step changes, because rowOf reads the row of the current
    // step. Example: on the way from step 12 to 13, a player who wears the figure of row 12 gets
    // that of row 13, while one who went back to the figure of step 1 keeps it.
    bool looksNew = line.figure == 0 || (getBigStepByStep(step) != getBigStepByStep(line.step) &&
                                         line.figure == rowOf(player, type).figureFor(isMan));
    line.step = step;
    line.lucky = 0;
    line.clearedAt = 0;
    const StepRow& row = rowOf(player, type);
    if (looksNew) showFigure(player, type, row.figureFor(isMan));
    // Only skills still at level 0 are raised, so reaching the same step again doesn't raise a
    // skill twice.
    for (int skill : row.skill) {
        if (skillLevel(player, skill) == 0) raiseSkill(player, skill);
    }
}

// Any number is accepted and brought into the range of the line. Setting the step that the line
// already has still empties the bar and its expiry time. Unlike riseTo, this gives no awards and
// reports no step deeds.
void setLineStep(Player& player, MountType type, int step) {
    moveToStep(player, type, std::clamp(step, 1, MountDefine::kindOf(type).lastStep()));
    tellLine(player, type);
    refreshAttributes(player);
}

static void onCSAdvancedFigure(Player& player, const CS_ADVANCED_FIGURE& request) {
    const MountKind* kind = findOpenKind(player, request.funType);
    // Step 0 stands for a figure that belongs to no step of the line. It also covers a missing
    // kind, so that the next line doesn't dereference the null pointer.
    int step = kind && kind->canChangeFigure() ? MountInfo::getStepByModelID(kind->sType, request.figure) : 0;
    bool isOfHisSteps = step != 0 && step <= lineOf(player, kind->sType).step;
    if (!isOfHisSteps && !(kind && ownsIllusionFigure(player, kind->sType, request.figure))) {
        return player.send(SC_ADVANCED_ERROR{});
    }
    // An illusion can be put on before the line has started. This must come before showFigure:
    // with figure 0, setLineStep shows the figure of step 1 and would replace the requested one.
    if (lineOf(player, kind->sType).figure == 0) setLineStep(player, kind->sType, 1);
    showFigure(player, kind->sType, request.figure);
    player.send(SC_ADVANCED_FIGURE{kind->sType, request.figure});
}

// ---- attempts

bool hasMaterial(Player& player, const MountKind& kind) {
    // With 2 plain items and 3 finer ones worth 3 each, the player holds 2 + 9 = 11. Material that
    // could be bought doesn't count.
    std::int64_t held = countItem(player, kind.allUseTId) + countItem(player, kind.finerTId()) * kind.worthOfFiner();
    return held >= rowOf(player, kind.sType).material_num;
}

// Missing plain material is replaced by the finer kind. The unused part of a finer item is given back as plain
// material. Sends an error if the player can't pay.
static bool takeMaterial(Player& player, const MountKind& kind, std::int64_t count, bool buysMissing) {
    const std::int64_t plain = std::min(count, countItem(player, kind.allUseTId)), worth = kind.worthOfFiner();
    // Rounds up to whole finer items. For a count of 10 with 2 plain items and a worth of 3, (8 +
    // 2) / 3 = 3 finer ones are taken if the player has them, and missing becomes 10 - 2 - 9 = -1.
    // The worth must not be 0.
    const std::int64_t finer = std::min((count - plain + worth - 1) / worth, countItem(player, kind.finerTId()));
    const std::int64_t missing = count - plain - finer * worth;
    // Both refusals come before any item is taken, so a failed payment costs no material.
    if (missing > 0 && !buysMissing) {
        player.send(SC_ADVANCED_ERROR{ITEM_NOT_ENOUGH, {kind.allUseTId, missing}});
        return false;
    }
    if (missing > 0 && !payForMissing(player, kind.allUseTId, missing)) {
        player.send(SC_ADVANCED_ERROR{GOLD_NOT_ENOUGH, {}});
        return false;
    }
    if (plain > 0) takeItem(player, kind.allUseTId, plain);
    if (finer > 0) takeItem(player, kind.finerTId(), finer);
    // A negative number is the unused rest of the last finer item: -1 gives one plain item back.
    if (missing < 0) grant(player, {{kind.allUseTId, -missing}}, BagSource::OTHER);
    return true;
}

// Gives the awards of all steps on the way. The client gets a single update.
static void riseTo(Player& player, MountType type, int goal) {
    const int from = lineOf(player, type).step;
    Awards awards;
    for (int step = from; step < goal; ++step) {
        // A row holds the award for leaving its step, so it is read before the move. A rise from 4
        // to 7 collects the awards of rows 4, 5 and 6.
        Awards ofStar = awardsFor(player.data.sex, rowOf(player, type).step_award);
        awards.insert(awards.end(), ofStar.begin(), ofStar.end());
        moveToStep(player, type, step + 1);
    }
    tellLine(player, type);
    refreshAttributes(player);
    if (!awards.empty()) grant(player, mergeSame(awards), BagSource::OTHER);
    // The deeds follow one by one after all moves, so whoever handles the first one already finds
    // the line at its goal.
    for (int step = from; step < goal; ++step) did(player, {Did::step, type, step + 1});
}

// Doesn't check for the last step. onCSAdvancedStep does so itself, and whyNoStepPill refuses a
// pill at the top.
static void winStar(Player& player, MountType type) { riseTo(player, type, lineOf(player, type).step + 1); }

static void addBlessing(Player& player, MountType type, const StepRow& row) {
    GrowthLine& line = lineOf(player, type);
    line.lucky += blessingOfTry;
    // The first failure starts the time, and later ones don't extend it. moveToStep sets it back
    // to 0, so the next step starts with a new period.
    if (row.is_clear_bless == 1 && line.clearedAt == 0) line.clearedAt = player.game.now() + blessingSeconds;
    player.send(SC_ADVANCED_STEP{.funType = type,
                                 .step = line.step,
                                 .lucky = line.lucky,
                                 .overtime = line.clearedAt,
                                 .tempPro = blessingAttributesOf(player, type)});
    // The blessing adds temporary attributes, so the line's attributes and the player's totals
    // change even though the step doesn't.
    sendAttributes(player, type);
    refreshAttributes(player);
}

// An attempt that fills the bar always succeeds. Before that, the chance rises with the bar.
static void onCSAdvancedStep(Player& player, const CS_ADVANCED_STEP& request) {
    const MountKind* kind = findOpenKind(player, request.funType);
    if (!kind || lineOf(player, kind->sType).step >= kind->lastStep()) return player.send(SC_ADVANCED_ERROR{});
    const StepRow& row = rowOf(player, kind->sType);
    // The material is spent whether the attempt wins or not. takeMaterial has already sent the
    // error if it fails.
    if (!takeMaterial(player, *kind, row.material_num, request.isAuto == 1)) return;
    int lucky = lineOf(player, kind->sType).lucky;
    // With a prob_lucky of 100, an empty bar passes 0 to the dice and a bar at 40 passes 20. At 90
    // the attempt would reach 100, so it wins without the dice.
    bool wins = lucky + blessingOfTry >= row.prob_lucky || player.game.dice.chance(50.0 * lucky / row.prob_lucky);
    if (wins) winStar(player, kind->sType);
    else addBlessing(player, kind->sType, row);
    did(player, {Did::bless, kind->sType});
}

static void clearExpiredBlessings(Game& game, double) {
    for (Player* player : game.online()) {
        for (auto& [type, line] : player->get<GrowthLines>().lines) {
            // Setting the same step clears the blessing and its time, so the next pass skips this
            // line. Lines added to the map meanwhile don't invalidate the iteration.
            if (line.clearedAt != 0 && line.clearedAt <= game.now()) setLineStep(*player, MountType(type), line.step);
        }
    }
}

// ---- pills

static const MountKind& kindForPill(const ItemRow& pill) {
    const ItemLimit* limit = ItemLimitCnf(pill.id);
    require(limit, "no growth line takes " + pill.name);
    // The result is dereferenced at once, so each moduleType in the limits of pills needs a line
    // with that equipType.
    return *findIn(MountDefine::TAB_LIST, limit->moduleType, &MountKind::equipType);
}

static bool isAptitudePill(const ItemRow& pill) { return pill.minlv == APTITUDE_PILL_MINLV; }

// Returns a reference, through which feedPills raises the count.
static int& takenPills(Player& player, const ItemRow& pill) {
    GrowthLine& line = lineOf(player, kindForPill(pill).sType);
    return isAptitudePill(pill) ? line.aptitudePills : line.growthPills;
}

static int whyNoPills(Player& player, const ItemRow& pill, std::int64_t count) {
    const MountKind& kind = kindForPill(pill);
    const StepRow& row = rowOf(player, kind.sType);
    int max = isAptitudePill(pill) ? row.apti_num : row.inner_alchemy_num, taken = takenPills(player, pill);
    // A request is accepted or refused as a whole: with a cap of 5 and 3 taken, two pills pass and
    // three don't. The cap is that of the current step.
    return count <= max - taken ? 0 : kind.textOfFull(pill.id, taken);
}

static void feedPills(Player& player, const ItemRow& pill, std::int64_t count) {
    MountType type = kindForPill(pill).sType;
    // The count fits an int, because whyNoPills has limited it to what is left below the cap.
    int taken = takenPills(player, pill) += int(count);
    if (isAptitudePill(pill)) player.send(SC_ADVANCED_USE_APTI{type, taken});
    else player.send(SC_ADVANCED_USE_NEIDAN{type, taken});
    sendAttributes(player, type);
    refreshAttributes(player);
    did(player, {Did::pill, type, count});
}

static int whyNoStepPill(Player& player, const ItemRow& pill, std::int64_t count) {
    constexpr int textAtItsTop = 50137009, textNotNow = 50137002;
    auto type = MountType(pill.effect_param1);
    // takeStepPill ignores its count and has the effect of one pill, so more than one at a time is
    // refused.
    if (count != 1) return textNotNow;
    return lineOf(player, type).step < MountDefine::kindOf(type).lastStep() ? 0 : textAtItsTop;
}

static Item::NeededCount neededForLines(Player& player, int itemTId) {
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        const GrowthLine& line = lineOf(player, kind.sType);
        // The first line in the order of TAB_LIST that needs the item decides the answer.
        if (auto needed = kind.needed(itemTId, line.step, line.aptitudePills, line.growthPills)) return needed;
    }
    return {};
}

// A line that is too high for the pill gets the blessing of an attempt instead.
static void takeStepPill(Player& player, const ItemRow& pill, std::int64_t) {
    auto type = MountType(pill.effect_param1);
    const GrowthLine& line = lineOf(player, type);
    const int bigStep = getBigStepByStep(line.step);
    // With an effect_param2 of 4, a line at step 8, in big step 2, rises to step 13 and gets the
    // awards of rows 8 to 12. In big step 4 or above, the pill no longer does this.
    if (bigStep < pill.effect_param2) {
        riseTo(player, type,
               std::min(MountDefine::getStepByBigStep(bigStep + 1), MountDefine::kindOf(type).lastStep()));
    } else if (line.lucky + blessingOfTry < rowOf(player, type).prob_lucky) {
        // No dice here, unlike in an attempt: the pill wins a star only when its blessing would
        // fill the bar.
        addBlessing(player, type, rowOf(player, type));
    } else {
        winStar(player, type);
    }
}

// ---- equipment

bool isStepHighEnoughFor(Player& player, const BagUnit& piece) {
    const MountKind* kind =
        findIn(MountDefine::TAB_LIST, conf::item_data().at(piece.itemTId).type, &MountKind::equipType);
    // A piece whose step has no row in the limit table can't be worn.
    const StepLimitRow* limit = conf::advanced_step_limit().find(piece.step);
    return kind && limit && isOpen(player, kind->function) && limit->step <= lineOf(player, kind->sType).step;
}

static void onCSGrowthEquipStep(Player& player, const CS_GROWTH_EQUIP_STEP& request) {
    constexpr int textNoSuchItem = 100425, textLineTooLow = 50146001;
    const MountKind* kind = findIn(MountDefine::TAB_LIST, request.bagType, &MountKind::bagType);
    const BagUnit* worn = kind ? findUnit(player, request.bagType, request.itemId) : nullptr;
    const BagUnit* better = findUnit(player, BagType::BAG, request.targetItemId);
    // Both pieces must be of the same template. They may differ in step and in what has been done
    // to them.
    if (!worn || !better || better->itemTId != worn->itemTId)
        return player.send(SC_GROWTH_EQUIP_STEP{textNoSuchItem, {}});
    // Place and details are copied before the swap, as the worn piece leaves its place in it. The
    // new piece is then looked up by that place.
    int place = worn->pos;
    EquipDetail before = detailOf(*worn);
    if (!wearFromBag(player, request.targetItemId)) return player.send(SC_GROWTH_EQUIP_STEP{textLineTooLow, {}});
    EquipDetail after = detailOf(*unitAt(player, request.bagType, place));
    before.bagType = after.bagType = request.bagType;
    player.send(SC_GROWTH_EQUIP_STEP{0, {before, after}});
}

// ---- new lines

// A new line has its first figure, and the player gets material for a few attempts.
static void startLine(Player& player, const MountKind& kind) {
    setLineStep(player, kind.sType, 1);
    Award material{kind.allUseTId, 0};
    // Adds up one attempt for each of steps 1 to 5, so if all of them win, the material leads to
    // step 6.
    for (int step = 1; step <= triesForNewLine; ++step) {
        material.cnt += conf::steps(kind.stepTable).at(step).material_num;
    }
    grant(player, {material}, BagSource::OTHER);
}

static void onLineDeed(Player& player, const Deed& deed) {
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        if (deed.what == Did::open && deed.target == kind.function) startLine(player, kind);
        // A skill changes the attributes of lines whose current row lists it, so just those are
        // sent again.
        if (deed.what != Did::skill || !contains(rowOf(player, kind.sType).skill, deed.target)) continue;
        sendAttributes(player, kind.sType);
    }
}

// Big steps 2, 3 and 4 of a line add a piece each. The step of all pieces is one below the line's big step.
static void equipLine(Player& player, const MountKind& kind) {
    int grade = getBigStepByStep(lineOf(player, kind.sType).step) - 1;
    std::vector<BagUnit> worn;
    for (const auto& [place, templates] : Item::getItemsByType(kind.equipType)) {
        // The places must come in ascending order for this break. At step 19, in big step 4, the
        // grade is 3, and places 1 to 3 get a piece of step 3. In big step 1 the grade is 0, which
        // leaves place 1 and those after it empty.
        if (place > grade) break;
        worn.push_back(newUnit(player.game, {.itemTId = templates.front(), .step = grade}));
        worn.back().pos = place;
    }
    setUnits(player, kind.bagType, worn);
}

// About two steps for every five levels since the line was opened, from step 2 on.
int stepAtLevel(const MountKind& kind, int level) {
    int since = level - conf::function_open().at(kind.function).open_level;
    // A line opened at level 20 is at 2 + 25 * 42 / 100 = 12 at level 45. Before its level it is
    // 0, and it stays at least four steps below the top.
    return since < 0 ? 0 : std::min(2 + since * 42 / 100, kind.lastStep() - 4);
}

// The lines of bots differ from the average by up to a step.
static void prepareLines(Player& player, int level) {
    for (const MountKind& kind : MountDefine::TAB_LIST) {
        int step = stepAtLevel(kind, level);
        if (step == 0) continue;
        // Derived from the id and the line instead of the dice, so a bot keeps its deviation of
        // -1, 0 or 1 at each call. The unsigned sum keeps the remainder from being negative.
        int deviation = player.isBot() ? int((std::uint64_t(player.id) + std::uint64_t(kind.sType)) % 3) - 1 : 0;
        int goal = std::min(step + deviation, kind.lastStep() - 4);
        moveToStep(player, kind.sType, std::max(goal, lineOf(player, kind.sType).step));  // a bot may have more already
        countPastDeed(player, {Did::step, kind.sType, lineOf(player, kind.sType).step});
        // Read from the row of the new step, so this must follow moveToStep. With caps of 20,
        // integer division gives 4 aptitude and 6 growth pills.
        lineOf(player, kind.sType).aptitudePills = rowOf(player, kind.sType).apti_num / 5;
        lineOf(player, kind.sType).growthPills = rowOf(player, kind.sType).inner_alchemy_num / 3;
        equipLine(player, kind);
    }
}

// Command "line TYPE_ZQ 12"
static void setStepByCommand(Player& player, const CommandArgs& words) {
    const MountKind* kind = words.all.empty() ? nullptr : MountDefine::findKind(words.all[0]);
    require(kind, "no such growth line");
    // setLineStep limits the number, so one that is too high leads to the last step.
    setLineStep(player, kind->sType, words.whole(1));
}

static const Feature mount("mount", [](Game& game) {
    game.onEnter(sendSteps);
    game.onStartAtLevel(prepareLines);
    // Bots come through prepareLines again when their level changes, so it must never lower a
    // step.
    onBotLevel(game, prepareLines);
    game.onDeed(onLineDeed);
    game.onPass(clearExpiredBlessings);
    game.on(onCSAdvancedInfo);
    game.on(onCSAdvancedStep);
    game.on(onCSAdvancedFigure);
    game.on(onCSGrowthEquipStep);
    game.on(+[](Player& player, const CS_CALC_ATTR&) { refreshAttributes(player); });
    game.addCommand("line", setStepByCommand);
    onUse(game, ItemEffect::linePill, {.apply = feedPills, .refusal = whyNoPills});
    onUse(game, ItemEffect::lineStep, {.apply = takeStepPill, .refusal = whyNoStepPill});
    onNeed(game, neededForLines);
});

}
