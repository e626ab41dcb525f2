#pragma once

#include "core/Kept.h"
#include "modules/item/AwardList.h"

#include <optional>
#include <utility>

// Collects the awards while the player takes all mails at once, to show them together
class MailBatch : public NewAtLogin {  // kept<MailBatch>()
public:
    void begin(int mailCount) {
        mailsLeft_ = mailCount;
        gathered_.clear();
    }
    bool getMailFlag() const { return mailsLeft_ > 0; }  // the player is taking all mails

    // Adds a mail's awards. The last mail ends the batch and returns all of them.
    std::optional<Awards> insertMailList(const Awards& awards) {
        gathered_.insert(gathered_.end(), awards.begin(), awards.end());
        if (--mailsLeft_ > 0) return {};
        return finish();
    }

    Awards finish() {  // returns what wasn't shown yet
        mailsLeft_ = 0;
        return std::exchange(gathered_, {});
    }

private:
    int mailsLeft_ = 0;
    Awards gathered_;
};
