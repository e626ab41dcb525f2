// What the web services answer, in the order in which a client asks.

#include "core/utils/Url.h"
#include "platform/base/Json.h"
#include "platform/zr/Digest.h"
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
                      is("style_status", style), is("is_recommend", id >= 7 || id == 4 ? "1" : "0"),
                      is("is_hot_update", "0"), is("open_time", std::to_string(openTime)), is("domain", "127.0.0.1"),
                      is("client_port", gamePort()), is("logsrv_id", id));
    };
    constexpr std::int64_t lastYear = 31536000;
    Value servers;
    servers.add(entry(1, "太虚古境", "5", "0", now - 2 * lastYear));
    servers.add(entry(2, "剑冢寒潭", "0", "0", now - lastYear));
    servers.add(entry(3, "紫霄云海", "1", "2", now - lastYear));
    servers.add(entry(4, "落霞孤峰", "1", "1", now - 2592000));
    servers.add(entry(5, "明日新境", "1", "0", now + 86400));
    Value ahead = entry(7, "先锋试炼", "1", "0", now - 172800);
    ahead.set("is_hot_update", "1");
    ahead.set("hot_update_url", web.address() + "/ahead");
    servers.add(ahead);
    servers.add(entry(8, "青云初晓", "1", "0", now - 86400));
    if (malformedServer) servers.add(object(is("srv_id", 6), is("srv_name", "?"), is("client_port", "none")));
    Value groups;
    groups.add(object(is("srv_type", 1), is("type_name", "旧日山河")));
    groups.add(object(is("srv_type", 2), is("type_name", "新开仙境")));
    return object(is("srv_list", servers), is("group_list", groups));
}

void StandIn::answerWeb() {
    auto accepted = [](const Fields&) { return webReply({}); };
    web.onSigned("/Api/ClientServer/", accepted);  // error and login-step logs

    web.onSigned("/ApiServer/getHotUpdateInfo/", [this](const Fields&) {
        return webReply(object(is("hot_update_url", web.address() + "/update"), is("client_version", 1)));
    });
    web.on("/ApiServer/newPackageUploadJump/",
           [](const WebRequest&) { return WebReply{.body = "OK", .type = "text/html"}; });
    web.onSigned("/Api/Bulletin/getLoginBulletin/", [](const Fields&) {
        return webReply(object(is("title", "公告"), is("version", 1), is("content", Url::urlEncode(bulletin))));
    });
    web.onSigned("/ApiServer/getPfSrvList/", [this](const Fields&) { return webReply(serverList()); });

    web.onSigned("/User/Login/", [this](const Fields& fields) {
        std::string id = field(fields, "account_id");
        if (id.empty()) return webError(1012, "1012");  // the platform shall ask again
        const auto& token = game.tokens[id] = randomText();
        return webReply(object(is("account_id", id), is("user_id", id), is("time", game.now()),
                               is("token", token.reveal()), is("adult", 2), is("access_token", randomText())));
    });
}

// Whatever lies in update/ and ahead/ of the servers' folder is handed out. Without it there is nothing new: the first
// version, whose one pack is empty.
void StandIn::answerUpdates(const std::string& folder) {
    const std::string manifest = "return{\n}", sum = zr::MD5(manifest);
    Value version = object(is("packageVersion", 1), is("fileMapMd5", sum), is("extList", object(is("ext1", sum))),
                           is("extZipList", Value::Object()));
    const Web::Files nothingNew{
        {"version.json", toJson(version)}, {"fileMap.txt", manifest}, {"ext/fileMap_ext1.txt", manifest}};
    for (const char* path : {"/update/", "/ahead/android/"}) {
        web.serveFiles(path, folder.empty() ? "" : folder + path, nothingNew);
    }
}

// The file in a form of several parts; "" where there is none.
static std::string uploaded(const WebRequest& request, const std::string& fieldName) {
    std::string_view body = request.body;
    std::string boundary = "\r\n" + std::string(body.substr(0, body.find("\r\n")));
    std::size_t headEnd = body.find("\r\n\r\n", body.find(" name=\"" + fieldName + '"'));
    std::size_t end = body.find(boundary, headEnd);
    return end == body.npos || end < headEnd + 4 ? "" : std::string(body.substr(headEnd + 4, end - headEnd - 4));
}

// Clips are kept beside the players, so their names never become paths.
void StandIn::answerVoice() {
    constexpr std::int64_t nobody = 0;
    constexpr std::size_t longestClip = 2 << 20;
    static const std::string warehouse = "/warehouse/";
    web.on("/upload.php", [this](const WebRequest& request) {
        std::string name = field(request.query, "file"), clip = uploaded(request, "inputfile");
        if (name.empty() || clip.empty() || clip.size() > longestClip) return WebReply{.status = 400};
        game.store.write(nobody, warehouse + name, clip);
        return WebReply{.body = "OK", .type = "text/plain"};
    });
    web.on(warehouse, [this](const WebRequest& request) {
        std::string clip = game.store.read(nobody, request.path);
        return clip.empty() ? WebReply{.status = 404} : fileReply(std::move(clip));
    });
}

}
