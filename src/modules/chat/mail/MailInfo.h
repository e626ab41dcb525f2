#pragma once

#include "protocol/MailProtocol.h"

namespace Event {
struct MailListRefresh {};
struct MailNoReadNumChange {};
}

// The player's mailbox: moduleInfo<MailInfo>()
class MailInfo {
public:
    void reset();  // after a lost connection it stays until the next list, and only more mails than before are news

    // Unread ones first, then those with something to take, then the rest; each of these newest first.
    const std::vector<MailVo>& getMailList() const { return mailList_; }
    MailVo* getOneMailVo(std::int64_t mailId);
    void addMails(const std::vector<MailVo>& mails);  // of one that is known only the state changes
    void delOneMail(std::int64_t mailId);
    std::vector<std::int64_t> getCanDelMailList() const;

    int noReadMailNum() const { return noReadMailNum_; }
    int noGetItemNum() const { return noGetItemNum_; }  // mails with something to take
    void setNoReadMailNum(std::int64_t count);
    void setNoGetItemNum(int count);

    int waiting() const { return std::max(noReadMailNum_, noGetItemNum_); }  // to be read, or to be taken from
    void refreshMailTipIcon(bool isNews = true) const;

    static bool isServerMailClose();

private:
    void tellCounts(bool areMore);

    std::vector<MailVo> mailList_;
    bool isListOld_ = false;  // some of them may have gone
    int noReadMailNum_ = 0, noGetItemNum_ = 0;
};
