/*
 * Shows the suggestion card and a small text bubble. The card's state is the set types_: onShow
 * adds to it, shownType picks the most urgent member, and refresh draws that one from entries
 * fetched anew. A type that is finished or no longer holds leaves through closeEntry, which moves
 * on to the next or closes the card.
 */
#include "modules/dupPages/push/DupPushUI.h"

#include "core/utils/SharedTexts.h"
#include "modules/dupPages/push/PushRules.h"
#include "qkgame/MainUIEvents.h"

static constexpr int secondsShown = 20;

namespace {

using PushType = DupDefine::UI_PUSH_TYPE;

struct PushLook {
    PushType type;
    int title;  // a text's id
    // Empty leaves the z-order as it is.
    std::optional<int> zOrder;
};
constexpr PushLook pushLooks[] = {  // the most urgent first
    {PushType::NEW_DUP, 100178, -5},
    {PushType::SWEEP, 100176, -3},
    {PushType::CHALLENGE, 100177, -6},
    {PushType::MELTING, 100983, {}}};

struct PushIcon {
    DupType kind;
    const char *name, *picture;
};
// Needs an entry for each kind that getPushEntries can put first, because refresh uses the search
// result unchecked.
constexpr PushIcon ResIcon[] = {
    {DupType::ADVANCE, "qk.type.DupPush01", "icon.mounts"},  {DupType::EXP, "qk.type.DupPush02", "icon.skills"},
    {DupType::MATCH, "qk.type.DupPush03", "icon.friends"},   {DupType::STORY, "qk.type.DupPush04", "icon.quests"},
    {DupType::STRESS, "qk.type.DupPush05", "dupPush.tower"}, {DupType::MELTING, "qk.type.DupPush06", "icon.forge"},
};

}

void DupPushUI::build() {
    anchored = isClickThrough = true;
    btnGoto->setString(lang(texts::go));
    btnGoto->onClick = [this] { go(); };
    btnClose->onClick = [this] {
        // Closing by hand silences the suggestions for the day, while letting the countdown run
        // out silences them for half an hour.
        DupPush::restForToday();
        closeUI();
    };
    btnClose->adjustTouchBox(10);
}

void DupPushUI::onShow(const std::vector<Type>& types) {
    if (!types.empty()) types_.insert(types.front());
    listen<Event::DupStateUpdate>(&DupPushUI::refresh);
    listen<Event::MainUIConvoyEffect>([this](const Event::MainUIConvoyEffect& escort) {
        if (escort.flag) closeUI();
    });
    setCountdown(*bg, secondsShown, [this](int left) {
        if (left > 0) return;
        DupPush::restForHalfAnHour();
        closeUI();
    });
    refresh();  // closes the card if there is nothing to suggest
}

void DupPushUI::onHide() {
    // Types are left over if the card was closed without closeEntry, which starts the pause
    // itself.
    if (!types_.empty()) DupPush::dupPushCountDown();
    types_.clear();
}

DupPushUI::Type DupPushUI::shownType() const {
    auto* first = findIf(pushLooks, [&](const PushLook& look) { return types_.contains(look.type); });
    return first ? first->type : Type::NEW_DUP;
}

void DupPushUI::refresh() {
    // Until the data are complete the card stays as it is; the DupStateUpdate sent after login
    // brings it back here.
    if (!network().isLoginDataComplete()) return;
    DupPushEntries entries = DupPush::getPushEntries(shownType());
    // closeEntry calls refresh again for the next type. This ends, because each round removes a
    // type and an empty set closes the card.
    if (entries.empty()) return closeEntry();
    const PushLook& look = *std::ranges::find(pushLooks, shownType(), &PushLook::type);
    const PushIcon& icon = *std::ranges::find(ResIcon, entries.front().dupType, &PushIcon::kind);
    if (look.zOrder) setZOrder(*look.zOrder);
    titletxt->setString(lang(look.title));
    titleIcon->setSpriteFrameByName(icon.name);
    titleIcon->setFrameSize();
    picture->setSpriteFrameByName(icon.picture);
}

void DupPushUI::go() {
    DupPushEntries entries = DupPush::getPushEntries(shownType());
    if (entries.empty()) return;
    // The entries were fetched before this call, which changes what shownType returns.
    closeEntry();
    Dup::ShowDupByType(entries.front().dupType);
}

void DupPushUI::closeEntry() {
    DupPush::dupPushCountDown();
    types_.erase(shownType());
    if (types_.empty()) closeUI();
    else refresh();
}

void DupTipsBubble::onShow(const std::string& text, int kind, float x, float y) {
    tipsTextInfo->setVerticalAlignment(engine::VAlign::middle);
    tipsTextInfo->setString(text);
    // Only these two kinds use x and y; for others the bubble keeps its place.
    bool hasPlace = kind == DupDefine::DupMultiTips || kind == DupDefine::DupTeamTip;
    if (hasPlace) bubble->setPosition(touchArea->convertToNodeSpace({x, y}));
    onTap(*touchArea, [this] { closeUI(); });
}
