#pragma once

#include "core/Kept.h"
#include "protocol/MailProtocol.h"

#include <algorithm>

namespace Event {
struct MailListRefresh {};
struct MailNoReadNumChange {};
}

// The player's mailbox: kept<MailInfo>()
class MailInfo : public NewAtLogin {
public:
    void reset();  // keeps the counts after a lost connection, so that only additional mails are announced

    // Unread mails first, then those with attachments to take; newest first in each group.
    const std::vector<MailVo>& getMailList() const { return mailList_; }
    MailVo* getOneMailVo(std::int64_t mailId);
    void addMails(const std::vector<MailVo>& mails);  // mails that are in the list already only change their state
    void delOneMail(std::int64_t mailId);
    std::vector<std::int64_t> getCanDelMailList() const;

    int noReadMailNum() const { return noReadMailNum_; }
    int noGetItemNum() const { return noGetItemNum_; }  // mails with attachments to take
    void setNoReadMailNum(std::int64_t count);
    void setNoGetItemNum(int count);

    int waitingCount() const { return std::max(noReadMailNum_, noGetItemNum_); }
    void refreshMailTipIcon(bool isNews = true) const;

    static bool isServerMailClose();  // the server has switched off mail

private:
    void tellCounts(bool areMore);

    std::vector<MailVo> mailList_;
    bool isListOld_ = false;  // received before the connection was lost: some mails may have been deleted since
    int noReadMailNum_ = 0, noGetItemNum_ = 0;
};
