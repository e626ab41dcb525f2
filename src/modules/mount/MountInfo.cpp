/*
 * Keeps the state of the growth lines up to date from the server's packets and tells the rest of
 * the client through events. Each handler finds the line by its number, stores the new values and
 * then dispatches, so listeners already see the new state. Steps and blessings come in one packet,
 * attributes and power in another; between the two, a rise is described with the preview sent
 * earlier.
 */
#include "modules/mount/MountInfo.h"

#include "core/base/EventDispatcher.h"
#include "modules/master/PlayerDataUpdate.h"

const StepPreview* LineState::previewOf(int wanted) const { return findIn(nextPro, wanted, &StepPreview::stepNum); }

LineAttributes LineState::getCurProWithoutTempPro() const {
    LineAttributes lasting = curPro;
    for (LineAttribute& attribute : lasting) {
        std::int64_t whole = attribute.value;
        for (const LineAttribute& temporary : tempPro) {
            // Only a part smaller than the whole is taken off, so an attribute never falls to zero
            // or below: 500 with 80 temporary gives 420, but with 500 temporary it stays 500.
            bool isPart = temporary.type == attribute.type && temporary.type > 0 && temporary.value < whole;
            if (isPart) attribute.value = whole - temporary.value;
        }
    }
    return lasting;
}

void MountInfo::clearData() {
    // Step 0 instead of the default 1 marks the lines as unknown, so that setMountTypeInfo()
    // doesn't take the first step it receives for a rise.
    lines_.fill({.step = 0});
    funType = {};
}

// The number is checked first because operator[] uses it, less one, as an index into lines_.
LineState* MountInfo::find(int kind) { return MountDefine::findKind(kind) ? &(*this)[MountType(kind)] : nullptr; }

static void setBlessing(LineState& line, int lucky, std::int64_t expiresAt, const LineAttributes& gives) {
    line.lucky = lucky;
    line.expiresAt = expiresAt;
    // With an expiry at 1000 and a server time of 940, 60 seconds are left. The value isn't
    // updated here as time passes; it belongs to the moment of the packet.
    line.checkTime = expiresAt > 0 ? expiresAt - gameClock().getServerTime().seconds : 0;
    line.tempPro = gives;
}

void MountInfo::initDataAtGameStar(const std::vector<StepData>& list) {
    for (const StepData& sent : list) {
        LineState* line = find(sent.stepType);
        if (!line) continue;
        // Stored without a MountUIStepChange. Once the step isn't 0, a higher one in
        // setMountTypeInfo() counts as a rise.
        line->step = sent.step;
        line->usecz_times = sent.growNum;
        line->usezz_times = sent.aptitudeNum;
    }
    eventBus().dispatch(Event::MountRedNotice{});
}

// The new attributes arrive with the next packet. Until then the preview's attributes are used, or the old ones.
static Event::MountUIStepChange riseOf(MountType type, const LineState& before, int step) {
    // The blessing's share is left out, so that old and new attributes compare only what lasts.
    // Without a preview both sides are equal and no gain appears.
    LineAttributes old = before.getCurProWithoutTempPro();
    const StepPreview* preview = before.previewOf(step);
    return {.funType = type,
            .oldStep = before.step,
            .step = step,
            .prePower = before.curPower,
            .curPower = preview ? preview->power : before.curPower,
            .oldProperty = old,
            .curProperty = preview ? preview->nextPro : old,
            .oldLucky = before.lucky};
}

void MountInfo::setMountTypeInfo(const SC_ADVANCED_INFO& info) {
    LineState* line = find(info.funType);
    if (!line) return;
    auto type = MountType(info.funType);
    // A copy is needed because the lines below overwrite the step and the blessing that riseOf()
    // reports as the old ones.
    const LineState before = *line;
    line->step = info.step;
    line->figure = info.resid;
    line->usecz_times = info.times1;
    line->usezz_times = info.times2;
    setBlessing(*line, info.lucky, info.time, info.property);

    std::int64_t power = line->nextPower;
    // Going from 12 to 13 is a rise; from 0 to 13 is only the first data after a login and causes
    // just the refresh events.
    if (before.step != 0 && before.step < info.step) {
        Event::MountUIStepChange rise = riseOf(type, before, info.step);
        power = rise.curPower;
        eventBus().dispatch(rise);
        checkUseLeveupDrup(type, info.step);
    }
    eventBus().dispatch(Event::MountUIRefresh{type});
    eventBus().dispatch(Event::MountUIStepSet{type, before.step, info.step, power});
    eventBus().dispatch(Event::MountRedNotice{});
}

// Shows the figure of the pet's mount that belongs to this step, without waiting for a packet.
static void followWithPetMount(int step) {
    int figure = MountInfo::getModelIDByStep(TYPE_LQ, step);
    // If the figure is already shown, nothing is updated or pushed.
    if (figure == master().attributes().petRideFigure) return;
    updatePlayerData(UPDATE_PET_RIDE_FIGURE, figure);
    pushDataCache();
}

void MountInfo::updateStepData(const SC_ADVANCED_STEP& data) {
    LineState* line = find(data.funType);
    if (!line) return;
    // Has to be read before setBlessing() replaces it, since the event lets listeners compare the
    // old blessing with the new one.
    int preLucky = line->lucky;
    line->step = data.step;
    line->hasNewBlessing = true;
    setBlessing(*line, data.lucky, data.overtime, data.tempPro);
    eventBus().dispatch(Event::MountRedNotice{});
    eventBus().dispatch(Event::MountUIStepUpdate{MountType(data.funType), preLucky});
    if (data.funType == TYPE_LQ) followWithPetMount(data.step);
}

void MountInfo::setMountTypeAttr(const SC_ADVANCED_ATTR& attr) {
    LineState* line = find(attr.funType);
    if (!line) return;
    // The last preview supplies the next power. If none are sent, the earlier nextPower stays,
    // although nextPro itself becomes empty below.
    if (!attr.nextPro.empty()) line->nextPower = attr.nextPro.back().power;
    line->curPower = attr.curPower;
    line->curPro = attr.curPro;
    line->nextPro = attr.nextPro;
    line->drugPro = attr.drugPro;
    eventBus().dispatch(Event::MountUIAttrUpdate{});
    eventBus().dispatch(Event::MountRedNotice{});
    eventBus().dispatch(Event::UpdateStrong{});
}

void MountInfo::setMountFigureID(int kind, int figure) {
    LineState* line = find(kind);
    if (!line) return;
    // Only the stored figure changes here; the player's own attribute with the shown figure isn't
    // touched.
    line->figure = figure;
    eventBus().dispatch(Event::MountUIFigureChanged{MountType(kind), figure});
}

void MountInfo::updateAptiTimes(int kind, int times) {
    if (LineState* line = find(kind)) line->usezz_times = times;
    // The event carries the count but not the line, so a listener that needs the line has to know
    // it from elsewhere.
    eventBus().dispatch(Event::MountUIUpdateAptiTimes{times});
}

void MountInfo::updateNedianTimes(int kind, int times) {
    // The new total replaces the old one; it isn't added to it.
    if (LineState* line = find(kind)) line->usecz_times = times;
    eventBus().dispatch(Event::MountUIUpdateNeidianTimes{times});
}
