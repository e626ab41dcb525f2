/*
 * Shows a marriage proposal with a countdown and sends at most one answer to it. onShow() stores
 * the proposer and the end time, and showTimeLeft() then runs every second. Closing the dialog
 * without agreeing sends the refusal from onHide(), unless hasReplied_ is already set.
 */
#include "modules/marry/ui/ProposeUI.h"

#include "config/MarryDefine.h"
#include "core/Client.h"
#include "core/SystemEvents.h"
#include "core/base/TapMeaning.h"
#include "core/ui/Helpers.h"
#include "core/utils/ColorText.h"
#include "core/utils/Common.h"
#include "modules/marry/MarryInfo.h"

#include <fmt/format.h>

static constexpr int textAgree = 6161, textRefuse = 120328, textWhatItBrings = 120301, textProposal = 100345;

void ProposeUI::build() {
    agree->setString(lang(textAgree));
    info->setVerticalSpace(10);
    info->setString(lang(textWhatItBrings));
    // reply() has to run before closeUI(): it sets hasReplied_, so that onHide() sends no refusal
    // after the agreement.
    agree->onClick = [this] {
        reply(PROPOSAL_AGREE);
        closeUI();
    };
    refuse->onClick = [this] { closeUI(); };
}

void ProposeUI::onShow(const SC_PROPOSE_TARGET& proposal) {
    requireReading(*this);
    friendId_ = proposal.roleId;
    hasReplied_ = false;
    text->setString(richLang(textProposal, Common::stripServerName(proposal.name), proposal.intimate));
    for (int type = 1; type <= MarryDefine::weddingTypes; ++type) {
        types->getChild("type" + std::to_string(type))->setVisible(type == proposal.weddingType);
    }
    // If no end time is known, the full time limit is counted from now.
    ends_ = MarryInfo::getInfo().proposalEnds.value_or(gameClock().getServerTime() + secondsForProposal);
    every(1, [this] { showTimeLeft(); });
    showTimeLeft();
    listen<Event::Disconnect>([this](const Event::Disconnect&) {
        hasReplied_ = true;  // no answer is sent, as it wouldn't arrive
        closeUI();
    });
}

// The time limit runs on while a fight delays the dialog. If the server's packet that ends the proposal doesn't arrive,
// the dialog closes itself.
void ProposeUI::showTimeLeft() {
    constexpr int secondsForThePacket = 3;
    std::int64_t left = ends_ - gameClock().getServerTime();
    refuseCaption->setString(
        fmt::format("<font u='2'>{}</font> ({})", lang(textRefuse), std::max<std::int64_t>(0, left)));
    // With an end at 100, the caption shows 0 from 100 on; at 103 left is -3 and the dialog
    // closes.
    if (left <= -secondsForThePacket) closeUI();
}

void ProposeUI::onHide() { reply(PROPOSAL_REFUSE); }

void ProposeUI::reply(int answer) {
    if (hasReplied_) return;
    hasReplied_ = true;
    network().sendMsg(CS_PROPOSE_REPLY{answer, client().clock.getServerTime(), friendId_});
}
