/*
 * Holds the client's copy of the mailbox: a sorted list and two counts. The two are independent:
 * adding or deleting mails leaves the counts alone, which change through their setters. A changed
 * count is announced by an event and may refresh the icon on the HUD.
 */
#include "modules/chat/mail/MailInfo.h"

#include "core/Client.h"
#include "modules/battleScene/Hud.h"
#include "modules/chat/ChatInfo.h"
#include "modules/chat/ChatInterface.h"
#include "modules/master/ClosedEntry.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"

MailVo* MailInfo::getOneMailVo(std::int64_t mailId) { return findIn(mailList_, mailId, &MailVo::id); }

// Sorted in descending order: an unread mail of time 100 gives (2, 100, id) and stands before a
// finished one of time 900 with (0, 900, id). The id decides between mails of the same second.
static auto urgencyOf(const MailVo& mail) {
    int group = mail.state == MailState::NOREAD ? 2 : mail.awaitsTaking() ? 1 : 0;
    return std::tuple(group, mail.time, mail.id);
}

void MailInfo::reset() {
    isListOld_ = master().login().isReconnecting();
    if (!isListOld_) *this = {};
}

void MailInfo::addMails(const std::vector<MailVo>& mails) {
    // The first list after a reconnect replaces the old one; later lists are merged.
    if (std::exchange(isListOld_, false)) mailList_.clear();
    for (const MailVo& mail : mails) {
        if (MailVo* known = getOneMailVo(mail.id)) known->state = mail.state;
        else mailList_.push_back(mail);
    }
    std::ranges::sort(mailList_, std::greater(), urgencyOf);
}

void MailInfo::delOneMail(std::int64_t mailId) {
    std::erase_if(mailList_, [mailId](const MailVo& mail) { return mail.id == mailId; });
}

std::vector<std::int64_t> MailInfo::getCanDelMailList() const {
    std::vector<std::int64_t> ids;
    for (const MailVo& mail : mailList_) {
        if (mail.state != MailState::NOREAD && !mail.awaitsTaking()) ids.push_back(mail.id);
    }
    return ids;
}

void MailInfo::tellCounts(bool areMore) {
    eventBus().dispatch(Event::MailNoReadNumChange{});
    if (areMore) eventBus().dispatch(Event::newMessageNotice{});
    // A drop from 3 to 2 leaves the icon as it is; a drop to 0 has to hide it.
    if (areMore || waitingCount() == 0) refreshMailTipIcon();
}

void MailInfo::setNoReadMailNum(std::int64_t count) {
    int before =
        std::exchange(noReadMailNum_, int(std::clamp<std::int64_t>(count, 0, std::numeric_limits<int>::max())));
    tellCounts(noReadMailNum_ > before);
}

void MailInfo::setNoGetItemNum(int count) {
    int before = std::exchange(noGetItemNum_, count);
    tellCounts(noGetItemNum_ > before);
}

void MailInfo::refreshMailTipIcon(bool isNews) const {
    bool isInSight = kept<ChatInfo>().shownChannel == ChannelType::MAIL;
    hud().showMessageIcon(MessageIcon::newmail, !isInSight && waitingCount() > 0, isNews);
}

bool MailInfo::isServerMailClose() { return master().isClosedEntry(ENTRY_MAIL); }
