/*
 * Keeps all queues in one database table, with a row for each value and the queue's name in a
 * column. The autoincrement id gives the order: push adds a row, and pop takes the first one by id
 * and deletes it.
 */
#include "modules/unused/QueueManager.h"

#include "platform/base/Json.h"

QueueManager::Queue QueueManager::getQueue(const std::string& name) {
    db_.checkTb("queue", {{"id", "INTEGER", "PRIMARY KEY AUTOINCREMENT"}, {"name", "TEXT", ""}, {"value", "", ""}});
    return Queue(db_, name);
}

void QueueManager::Queue::push(const Value& value) { db_.insert("queue", {{"name", name_}, {"value", value}}); }

std::optional<QueueManager::Item> QueueManager::Queue::pop() {
    ZRDB::Rows oldest = db_.find("queue", {{"name", name_}}, {.by = "id", .limit = 1});
    if (oldest.empty()) return std::nullopt;
    Item item{oldest[0]["id"].whole(), oldest[0]["value"]};
    db_.remove("queue", {{"id", item.id}});
    return item;
}

void QueueManager::Queue::pushRequest(const std::string& url, const std::optional<std::string>& data) {
    Value request = Value::Object{{"reqType", data ? "POST" : "GET"}, {"url", url}};
    // Data that is present but empty still makes a POST, with a reqDataSize of 0.
    if (data) {
        request.set("reqDataSize", data->size());
        request.set("reqData", *data);
    }
    push(toJson(request));
}
