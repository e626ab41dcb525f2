#pragma once

#include "modules/item/AwardList.h"

#include <optional>
#include <utility>

// While the player takes all mails at once, what they bring is gathered and shown together: untilConnect<MailBatch>()
class MailBatch {
public:
    void begin(int mailCount) {
        mailsLeft_ = mailCount;
        gathered_.clear();
    }
    bool getMailFlag() const { return mailsLeft_ > 0; }

    // What one mail has brought. With the last one the batch ends, and gives all.
    std::optional<Awards> insertMailList(const Awards& awards) {
        gathered_.insert(gathered_.end(), awards.begin(), awards.end());
        if (--mailsLeft_ > 0) return {};
        return finish();
    }

    Awards finish() {  // also before its time, when a mail was refused
        mailsLeft_ = 0;
        return std::exchange(gathered_, {});
    }

private:
    int mailsLeft_ = 0;
    Awards gathered_;
};
