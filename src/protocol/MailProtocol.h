/*
 * Lets the player list, read, claim and delete mails. SC_MAIL_LIST brings the mails page by page,
 * and requests then refer to them by id. SC_MAIL_RESPONSE names the operation and the mails that
 * it concerned.
 */
#pragma once

#include "core/net/Packet.h"
#include "protocol/Award.h"

// Numbered from 0 in this order; the numbers are part of the packet, so a new state belongs at the
// end.
enum class MailState : int { NOREAD, READED, GETED };  // GETED: its attachments were claimed
// In seconds: 1,296,000, which is 15 days.
constexpr std::int64_t mailLifetime = 15 * 24 * 3600;

struct MailVo {
    std::int64_t id = 0;
    std::string title, content;  // plain texts
    std::int64_t time = 0;
    Awards awardList = {};
    MailState state = MailState::NOREAD;
    RECORD(id, title, content, time, awardList, state)

    bool hasAward() const { return !awardList.empty(); }
    bool hasGetedAward() const { return state == MailState::GETED; }
    // True for an unread mail as well as a read one, as long as it has attachments; without
    // attachments it is false in every state.
    bool awaitsTaking() const { return hasAward() && !hasGetedAward(); }
};

struct SC_MAIL_NUM {
    int noRead = 0, noGetItem = 0;
    RECORD(noRead, noGetItem)
};
struct SC_MAIL_ADD {
    int count = 0;
    RECORD(count)
};
struct CS_MAIL_LIST {
    int kind = 2, page = 1;  // the client always requests all mails
    RECORD(kind, page)
};
struct SC_MAIL_LIST {
    int kind = 2, page = 1, pages = 1;
    std::vector<MailVo> list;
    RECORD(kind, page, pages, list)
};
struct CS_MAIL_READ {
    std::int64_t mailId = 0;
    RECORD(mailId)
};
struct CS_MAIL_RECEIVE {
    static constexpr PacketKind packetKind = ONCE;
    std::int64_t mailId = 0;  // 0: claims the attachments of all mails
    RECORD(mailId)
};
struct CS_MAIL_DELETE {
    static constexpr PacketKind packetKind = SPENDS;
    std::vector<std::int64_t> mailIds;
    RECORD(mailIds)
};
struct SC_MAIL_DELETE {
    std::int64_t mailId = 0;
    RECORD(mailId)
};
struct SC_MAIL_RESPONSE {
    // Starts at 1, so the default 0 of `operation` matches none of these.
    enum Operation : int { read = 1, taken, deleted };
    int result = 0;  // a text to show; 0: none
    Operation operation{};
    std::vector<std::int64_t> mailIds;
    RECORD(result, operation, mailIds)
};
