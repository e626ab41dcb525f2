// What the web services answer, in the order in which a client asks.

#include "core/utils/Url.h"
#include "server/StandIn.h"

namespace server {

using Fields = std::map<std::string, std::string>;

static std::string field(const Fields& fields, const char* name) {
    auto found = fields.find(name);
    return found == fields.end() ? "" : found->second;
}

template <class... Pairs> static Value object(Pairs... pairs) {
    Value value;
    (value.set(pairs.first, pairs.second), ...);
    return value;
}
static std::pair<const char*, Value> is(const char* name, Value value) { return {name, std::move(value)}; }

static constexpr const char* bulletin =
    "<font color='#a8480e' size='24'>云海初开，仙途启程</font><br/><br/>"
    "各位少侠：<br/>"
    "「青云初晓」今日开放。青岚谷的茶已经沏好，集市的灯笼也都点上了，只等故人来。<br/><br/>"
    "<font color='#14594a'>初到此地</font><br/>"
    "· 选一位侠客或仙子，为自己取一个好名字。<br/>"
    "· 珍宝阁备有薄礼，元宝已存入各位的行囊。<br/>"
    "· 连接若有中断，会自行恢复，不必惊慌。<br/><br/>"
    "江湖路远，愿诸君一路顺风。";

// A fresh account starts on the server with the highest number, so that is the one that works best.
Value StandIn::serverList() const {
    std::int64_t now = game.now();
    auto entry = [&](int id, const char* name, const char* status, const char* style, std::int64_t openTime) {
        return object(is("srv_id", id), is("srv_name", name), is("srv_type", id > 4 ? 2 : 1), is("status", status),
                      is("style_status", style), is("is_recommend", id == 8 ? "1" : "0"), is("is_hot_update", "0"),
                      is("open_time", std::to_string(openTime)), is("domain", "127.0.0.1"),
                      is("client_port", gamePort()), is("logsrv_id", id));
    };
    constexpr std::int64_t lastYear = 31536000;
    Value servers;
    servers.add(entry(1, "太虚古境", "5", "0", now - 2 * lastYear));
    servers.add(entry(2, "剑冢寒潭", "0", "0", now - lastYear));
    servers.add(entry(3, "紫霄云海", "1", "2", now - lastYear));
    servers.add(entry(4, "落霞孤峰", "1", "1", now - 2592000));
    servers.add(entry(5, "明日新境", "1", "0", now + 86400));
    servers.add(entry(8, "青云初晓", "1", "0", now - 86400));
    if (malformedServer) servers.add(object(is("srv_id", 6), is("srv_name", "?"), is("client_port", "none")));
    Value groups;
    groups.add(object(is("srv_type", 1), is("type_name", "旧日山河")));
    groups.add(object(is("srv_type", 2), is("type_name", "新开仙境")));
    return object(is("srv_list", servers), is("group_list", groups));
}

void StandIn::answerWeb() {
    auto accepted = [](const Fields&) { return webReply({}); };
    web.onSigned("/Api/ClientServer/", accepted);       // error and login-step logs

    web.onSigned("/ApiServer/getHotUpdateInfo/", [this](const Fields&) {
        return webReply(object(is("hot_update_url", web.address() + "/update"), is("client_version", 1)));
    });
    web.on("/ApiServer/newPackageUploadJump/", [](const WebRequest&) {
        return WebReply{.body = "OK", .type = "text/html"};
    });
    web.onSigned("/Api/Bulletin/getLoginBulletin/", [](const Fields&) {
        return webReply(object(is("title", "公告"), is("version", 1), is("content", Url::urlEncode(bulletin))));
    });
    web.onSigned("/ApiServer/getPfSrvList/", [this](const Fields&) { return webReply(serverList()); });

    web.onSigned("/User/Login/", [this](const Fields& fields) {
        std::string id = field(fields, "account_id");
        if (id.empty()) return webError(1012, "1012");  // the platform shall ask again
        return webReply(object(is("account_id", id), is("user_id", id), is("time", game.now()),
                               is("token", randomText()), is("adult", 2), is("access_token", randomText())));
    });
}

}
