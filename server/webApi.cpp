/*
 * Answers the web requests that a client makes around its login and updates, from inside the
 * program's own server. answerWeb() covers the login, the bulletin and the server list,
 * answerUpdates() the version file, manifests and content, and answerVoice() the voice clips. Each
 * registers handlers on web, which run later, once per request, and share the state in game. JSON
 * answers are put together with object() and pair(). Update files come from a saved folder if it
 * fits the installed content, and otherwise from the installation itself.
 */
#include "core/Client.h"
#include "core/utils/Time.h"
#include "core/utils/Url.h"
#include "platform/base/Json.h"
#include "platform/engine/Files.h"
#include "platform/zr/Digest.h"
#include "platform/zr/Update.h"
#include "server/StandIn.h"

#include <filesystem>

namespace server {

using Fields = std::map<std::string, std::string>;

static std::string field(const Fields& fields, const char* name) { return valueIn(fields, name); }

// Sets the fields in the order of the arguments. pair() turns each value into a Value first, so
// numbers, strings and nested objects can be mixed in one call.
template <class... Pairs> static Value object(Pairs... pairs) {
    Value value;
    (value.set(pairs.first, pairs.second), ...);
    return value;
}
static std::pair<const char*, Value> pair(const char* name, Value value) { return {name, std::move(value)}; }

static constexpr const char* bulletin =
    "<font color='#a8480e' size='24'>云海初开，仙途启程</font><br/><br/>"
    "各位少侠：<br/>"
    "“青云初晓”已经开放。青岚谷的茶已经沏好，集市的灯笼也都点上了，只等故人来。<br/><br/>"
    "<font color='#14594a'>初到此地</font><br/>"
    "· 选一位侠客或仙子，为自己取一个好名字。<br/>"
    "· 商城备有薄礼，元宝已存入各位的行囊。<br/>"
    "· 连接若有中断，会自行恢复，不必惊慌。<br/><br/>"
    "江湖路远，愿诸君一路顺风。";

// Start of the day plus 24 and 12 hours: at 00:10 or at 15:00 on the 3rd, the result is noon on
// the 4th.
static std::int64_t noonTomorrow(std::int64_t now) {
    return Time::getZoreTime({now}).seconds + secondsOfDay + secondsOfDay / 2;
}

// One server of the list opens only at noon on the day after the first start.
struct AnnouncedServer {
    std::int64_t opens = 0;
    // Stored once, because noonTomorrow() moves on with each day and the server would never open.
    void begin(Game& game) { opens = noonTomorrow(game.now() - game.skipped()); }
    RECORD(opens)
};

// A new account starts on the server with the highest number, so that server has to work.
Value StandIn::serverList() {
    // without skipped time, because clients compare it with their own clocks
    std::int64_t now = game.now() - game.skipped(), announced = noonTomorrow(now);
    // The earlier time counts. On the first day both are the same noon; on later days the stored
    // one is smaller and soon lies in the past. If the clock was set back, the opening is still no
    // further away than tomorrow's noon.
    game.commit([&] { announced = std::min(announced, game.world<AnnouncedServer>().opens); });
    auto entry = [&](int id, const char* name, const char* status, const char* style, std::int64_t openTime) {
        // Servers 1 to 4 belong to group 1, the later ones to group 2; 4, 7 and 8 are recommended.
        // All lead to the same address and port, so they differ only in how the list shows them.
        return object(pair("srv_id", id), pair("srv_name", name), pair("srv_type", id > 4 ? 2 : 1),
                      pair("status", status), pair("style_status", style),
                      pair("is_recommend", id >= 7 || id == 4 ? "1" : "0"), pair("is_hot_update", "0"),
                      pair("open_time", std::to_string(openTime)), pair("domain", "127.0.0.1"),
                      pair("client_port", gamePort()), pair("logsrv_id", id));
    };
    constexpr std::int64_t secondsOfYear = 31536000;
    Value servers;
    servers.add(entry(1, "太虚古境", "5", "0", now - 2 * secondsOfYear));
    servers.add(entry(2, "剑冢寒潭", "0", "0", now - secondsOfYear));
    servers.add(entry(3, "紫霄云海", "1", "2", now - secondsOfYear));
    servers.add(entry(4, "落霞孤峰", "1", "1", now - 2592000));
    servers.add(entry(5, "明日新境", "1", "0", announced));
    // The one server with an update of its own: these two fields replace or extend what entry()
    // has set. Its files are served by answerUpdates(), under /ahead/android/.
    Value ahead = entry(7, "先锋试炼", "1", "0", now - 172800);
    ahead.set("is_hot_update", "1");
    ahead.set("hot_update_url", web.address() + "/ahead");
    servers.add(ahead);
    servers.add(entry(8, "青云初晓", "1", "0", now - secondsOfDay));
    // An entry without most fields and with a port that is no number. Its id stays below 8, so it
    // doesn't become the server for new accounts.
    if (malformedServer) servers.add(object(pair("srv_id", 6), pair("srv_name", "?"), pair("client_port", "none")));
    Value groups;
    groups.add(object(pair("srv_type", 1), pair("type_name", "旧日山河")));
    groups.add(object(pair("srv_type", 2), pair("type_name", "新开仙境")));
    return object(pair("srv_list", servers), pair("group_list", groups));
}

void StandIn::answerWeb() {
    auto accepted = [](const Fields&) { return successJson({}); };
    web.onSigned("/Api/ClientServer/", accepted);  // error and login-step logs

    web.onSigned("/ApiServer/getHotUpdateInfo/", [this](const Fields&) {
        return successJson(object(pair("hot_update_url", web.address() + "/update"), pair("client_version", 1)));
    });
    web.on("/ApiServer/newPackageUploadJump/",
           [](const WebRequest&) { return WebReply{.body = "OK", .type = "text/html"}; });
    web.onSigned("/Api/Bulletin/getLoginBulletin/", [](const Fields&) {
        return successJson(
            object(pair("title", "公告"), pair("version", "1"), pair("content", Url::urlEncode(bulletin))));
    });
    web.onSigned("/ApiServer/getPfSrvList/", [this](const Fields&) { return successJson(serverList()); });

    web.onSigned("/User/Login/", [this](const Fields& fields) {
        std::string id = field(fields, "account_id");
        if (id.empty()) return webError(1012, "1012");  // the platform's login has expired
        // Each login replaces the account's token in game.tokens, so just the latest one is kept
        // there. The access_token below is random too, but isn't stored.
        const auto& token = game.tokens[id] = randomText();
        return successJson(object(pair("account_id", id), pair("user_id", id), pair("time", game.now()),
                                  pair("token", token.reveal()), pair("adult", 2), pair("access_token", randomText())));
    });
}

// The folder of the content package, without downloaded files. Ends in "/".
static std::string installation() {
    require(Client::isComplete(), "no content");
    constexpr std::string_view neverDownloaded = "settings/client.json";
    // The path found minus the 20 characters of the name: "/x/settings/client.json" becomes "/x/".
    // It has to be a file that is never downloaded, or the search could end in the download
    // folder.
    std::string file = files().find(std::string(neverDownloaded));
    return file.substr(0, file.size() - neverDownloaded.size());
}

static Value versionIn(const std::string& folder) { return parseJson(engine::readFile(folder + update::versionFile)); }

// The installation's own content, as an update server would offer it. The manifest takes a while to make, so it is
// empty unless the client has another version.
static std::string ownContent(const std::string& name) {
    const std::string content = installation();
    if (update::isContentPath(name)) return engine::readFile(content + name);

    Value version = versionIn(content);
    // files() reads the version that the client uses now, which may be a downloaded one; version
    // is that of the installation.
    bool isInstalled = parseJson(files().read(update::versionFile))["packageVersion"] == version["packageVersion"];
    auto baseManifest = [&] {
        return update::manifestText(isInstalled ? update::Manifest() : update::baseOf(content));
    };
    if (name == update::baseManifestFile) return baseManifest();

    Value extList = Value::Object();
    for (const auto& [pack, manifest] : update::packsOf(content)) {
        // A request for one pack's manifest ends here. For other names the loop runs through and
        // collects the checksums that the version file needs.
        if (name == update::getExtFileMapPath(pack)) return update::manifestText(manifest);
        extList.set(pack, zr::MD5(update::manifestText(manifest)));
    }
    require(name == update::versionFile, "no such file");
    version.set("extList", extList);
    // Must be the checksum of exactly the text that a request for the base manifest gets, so both
    // come from the same lambda, also when the manifest is empty.
    version.set("fileMapMd5", zr::MD5(baseManifest()));
    return toJson(version);
}

// An update that was made for other content, such as that of last week, would replace newer files by older ones.
static bool hasUpdate(const std::string& folder) {
    if (!std::filesystem::exists(folder + update::versionFile)) return false;
    // Compares the content for which the update was made with the installed one, not with what the
    // client has downloaded since.
    if (versionIn(folder)["contentSum"] == versionIn(installation())["contentSum"]) return true;
    warnOnce("the update in " + folder + " isn't offered: it was made for other content");
    return false;
}

void StandIn::answerUpdates(const std::string& folder) {
    for (const std::string path : {"/update/", "/ahead/android/"}) {
        // Without a folder, updates would be just "/update/", at the root of the file system;
        // isSaved prevents that it is looked up. hasUpdate() is asked at each request, so an
        // update saved while the server runs is noticed.
        web.serveFiles(path, [updates = folder + path, isSaved = !folder.empty()](const std::string& name) {
            return isSaved && hasUpdate(updates) ? engine::readFile(engine::safePath(updates, name)) : ownContent(name);
        });
    }
}

// The file in this field of a multipart form; "" if there is none.
static std::string uploadedFile(const WebRequest& request, const std::string& fieldName) {
    std::string_view body = request.body;
    // The body's first line is the boundary. With the line break before it, it matches only where
    // a part ends, so line breaks within a clip do no harm.
    std::string boundary = "\r\n" + std::string(body.substr(0, body.find("\r\n")));
    std::size_t headEnd = body.find("\r\n\r\n", body.find(" name=\"" + fieldName + '"'));
    std::size_t end = body.find(boundary, headEnd);
    // If the field is missing, npos passes through both searches and gives "". With headEnd 100
    // and end 110, the file is the 6 bytes from 104. An end before 104 would make the length wrap
    // around.
    return end == body.npos || end < headEnd + 4 ? "" : std::string(body.substr(headEnd + 4, end - headEnd - 4));
}

// Voice clips are saved like players' records, so their names never become paths.
void StandIn::answerVoice() {
    constexpr std::int64_t nobody = 0;
    constexpr std::size_t longestClip = 2 << 20;
    static const std::string warehouse = "/warehouse/";
    web.on("/upload.php", [this](const WebRequest& request) {
        std::string name = field(request.query, "file"), clip = uploadedFile(request, "inputfile");
        // Refusing empty clips lets the download below take an empty record as "not found".
        if (name.empty() || clip.empty() || clip.size() > longestClip) return WebReply{.status = 400};
        game.store.write(nobody, warehouse + name, clip);
        return WebReply{.body = "OK", .type = "text/plain"};
    });
    web.on(warehouse, [this](const WebRequest& request) {
        // The request's path is the key itself: a clip uploaded with file=a1 is stored as
        // /warehouse/a1 and fetched by that path.
        std::string clip = game.store.read(nobody, request.path);
        return clip.empty() ? WebReply{.status = 404} : fileReply(std::move(clip));
    });
}

}
