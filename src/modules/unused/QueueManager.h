#pragma once
// Queues that survive a restart: values come back in their order, in this run or a later one.

#include "modules/unused/ZRDB.h"

#include <optional>

class QueueManager {
public:
    explicit QueueManager(ZRDB& db = ZRDB::instance()) : db_(db) {}  // `db` must be open

    struct Item {
        std::int64_t id = 0;
        Value value;
    };

    class Queue {
    public:
        void push(const Value& value);  // a text or number
        std::optional<Item> pop();      // the oldest
        // A web request to be sent later; `data` makes it a POST. It comes back as JSON text with the fields reqType
        // and url, and for a POST reqDataSize and reqData.
        void pushRequest(const std::string& url, const std::optional<std::string>& data = {});

    private:
        friend class QueueManager;
        Queue(ZRDB& db, std::string name) : db_(db), name_(std::move(name)) {}
        ZRDB& db_;
        std::string name_;
    };
    Queue getQueue(const std::string& name);

private:
    ZRDB& db_;
};
