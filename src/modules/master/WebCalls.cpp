// What each web call sends, and what becomes of its reply.

#include "core/Client.h"
#include "core/Config.h"
#include "modules/master/Master.h"
#include "modules/master/WebCall.h"
#include "modules/master/WebLogic.h"
#include "modules/sdk/SdkInfo.h"
#include "platform/base/Decode.h"
#include "platform/base/Json.h"
#include "platform/engine/Http.h"
#include "platform/engine/Store.h"
#include "protocol/PlayerProtocol.h"

constexpr int LOGIN_AGAIN = 1012;                       // the platform's login has run out
// A refused order with this status makes order() call dirtyRechargeGoods.
constexpr int GOODS_CHANGED = 40;

static std::string text(std::int64_t number) { return std::to_string(number); }

// Services write numbers as numbers or as texts.
static std::optional<std::int64_t> numberOf(const Value& value) {
    if (value.isNumber()) return value.whole();
    const std::string& digits = value.text();
    // Takes nothing but digits, so "-5" and "1.5" are no numbers. With at most 18 digits the value
    // always fits into 64 bits, and stoll can't throw.
    if (digits.empty() || digits.size() > 18 || digits.find_first_not_of("0123456789") != digits.npos) return {};
    return std::stoll(digits);
}
static std::int64_t neededNumber(const Value& data, const char* name) {
    auto number = numberOf(data[name]);
    // Throwing is how a reply is rejected: the `done` callbacks read their fields through this and
    // neededText(), and an error names the field that is missing.
    require(bool(number), std::string(name) + ": no number");
    return *number;
}
static const std::string& neededText(const Value& data, const char* name) {
    require(data[name].isText(), std::string(name) + ": no text");
    return data[name].text();
}

static Url::Params updateFields() {
    const SdkInfo& sdk = sdkInfo();
    return {{"pf_id", sdk.getSdkPfid()}, {"version", sdk.version()}, {"devOS", text(sdk.devOS())}};
}

void WebLogic::requestUpdate(Call<void(bool)> done) {
    auto call = std::make_shared<WebCall>();
    call->name = "requestUpdate";
    call->code = ERROR_CODE::WEB_UPDATE;
    call->url = config().ServerWebUrl + "/ApiServer/getHotUpdateInfo/g/2";
    call->fields = updateFields();
    // The player can't go on without this answer, so a refusal is tried again like a failed
    // request.
    call->repeatsRefusals = true;
    call->waits = false;
    call->done = [done](const Value& data) {
        // Both fields are read before the address is stored, so a reply that lacks one leaves the
        // configuration as it was.
        std::string url = neededText(data, "hot_update_url");
        std::int64_t version = neededNumber(data, "client_version");
        config().UpdateURL = url;
        // True means that the installed package is new enough: if the service names 12, an
        // installed 12 gives true and 11 gives false.
        done(version <= sdkInfo().getDeviceInfo().versionCode);
    };
    send(call);
}

std::string WebLogic::packUrl() const {
    // Sends nothing itself. It gives an address with the same fields as requestUpdate(), so the
    // service is told the same platform and version.
    return Url::makeURL(config().ServerWebUrl + "/ApiServer/newPackageUploadJump/g/2", updateFields());
}

// Both ways in send the same request and store the same result. They differ in the name for
// reports and in what runs at the end.
void WebLogic::requestLogin() { login("requestLogin", hooks.onRequestLogin); }
void WebLogic::reloginCheckFCM(Call<void()> done) { login("reloginCheckFCM", std::move(done)); }

void WebLogic::login(const char* name, Call<void()> done) {
    const SdkInfo& sdk = sdkInfo();
    auto call = std::make_shared<WebCall>();
    call->name = name;
    call->code = ERROR_CODE::WEB_LOGIN;
    call->url = config().SdkWebUrl + "/User/Login/g/2/pf/" + Url::urlEncode(sdk.getUserSdkInfo().channel);
    // A map, so that each name is sent once: a field in loginExt replaces the one of the same name
    // set here.
    std::map<std::string, std::string> fields{
        {"account_id", sdk.userId}, {"sid", sdk.loginToken.reveal()}, {"pf_id", sdk.getSdkPfid()},
        {"channel", sdk.getSdkChannelId()}, {"sub_pf", sdk.getSdkSubChannelId()},
        {"test_mode", sdk.getUserSdkInfo().isDebugMode ? "1" : "0"},
        {"devVersion", sdk.getDeviceInfo().versionRelease}, {"device", sdk.getDeviceInfo().model}};
    for (const auto& [field, value] : sdk.loginExt.object()) {
        // Texts go as they are. Other values are written as JSON, since a form field can only be
        // text.
        fields[field] = value.isText() ? value.text() : toJson(value);
    }
    call->fields.assign(fields.begin(), fields.end());
    call->refused = [this](WebCall& call, int status) {
        // Sending the same call again would be refused again when the platform's login has run
        // out, so the button starts that login instead. Any other status clears `again`, which an
        // earlier attempt may have set, and the button repeats this call.
        call.again = status == LOGIN_AGAIN ? hooks.startLogin : Call<void()>();
    };
    call->done = [this, done](const Value& data) {
        // The required fields are checked before anything is stored. A reply without one of them
        // throws here and leaves the account and the token as they were.
        std::string account = neededText(data, "account_id"), token = neededText(data, "token");
        require(data["time"].isNumber(), "time: no number");
        SdkInfo& sdk = sdkInfo();
        sdk.resetChannelId(data["channel"].isNumber() ? text(data["channel"].whole()) : data["channel"].text());
        // The service may leave out user_id, and then the account serves as the platform's user
        // id. A number is turned into text.
        sdk.sdkUid = data["user_id"].isNull() ? account : data["user_id"].isNumber() ? text(data["user_id"].whole())
                                                                                      : data["user_id"].text();
        sdk.userId = account;
        LoginState& state = master().login();
        state.account = account;
        state.loginTime = data["time"].whole();
        state.token = token;
        // A missing or unreadable value becomes 0.
        state.fcm = int(numberOf(data["adult"]).value_or(0));
        if (data["access_token"].isText()) state.access_token = data["access_token"].text();
        // Comes after the account is stored, because the report sends it.
        uploadLoginStep(LOGIN_STEP_WEB_LOGIN);
        hooks.loginRsp(sdk.sdkUid, state.access_token);
        done();
    };
    send(call);
}

// The status decides first, and the style counts only for a server that is neither in maintenance
// nor closed: "5" with style "1" is STATUS_CLOSE, while "1" with style "1" is STATUS_HOT. An
// unknown style gives STATUS_SMOOTH.
static ServerState stateOf(const std::string& status, const std::string& style) {
    if (status == "0") return STATUS_MAINTAIN;
    if (status == "5") return STATUS_CLOSE;
    return style == "1" ? STATUS_HOT : style == "2" ? STATUS_FULL : STATUS_SMOOTH;
}

// Throws when a needed field is missing or malformed. requestServerList() catches that for each
// entry, so one bad server doesn't cost the whole list.
static std::pair<int, ServerEntry> serverOf(const Value& entry) {
    ServerEntry server;
    int id = int(neededNumber(entry, "srv_id"));
    server.name = neededText(entry, "srv_name");
    server.group = int(neededNumber(entry, "srv_type"));
    server.ip = entry["domain"].text();
    server.port = int(neededNumber(entry, "client_port"));
    require(server.port > 0 && server.port < 65536, "client_port: no port");
    server.state = stateOf(neededText(entry, "status"), neededText(entry, "style_status"));
    server.recommend = neededText(entry, "is_recommend") == "1";
    server.update = neededText(entry, "is_hot_update") == "1";
    if (server.update) server.updateurl = entry["hot_update_url"].text();
    server.openTime = neededText(entry, "open_time");
    // Worked out once, when the list arrives; a server that opens later needs a new list to count
    // as open. An open time that isn't made of digits alone is taken as 0, so that server counts
    // as open.
    server.isOpen = numberOf(entry["open_time"]).value_or(0) <= gameClock().time();
    server.logServerId = int(numberOf(entry["logsrv_id"]).value_or(0));
    return {id, server};
}

// Lists come as lists or as objects with numbers for names.
static std::vector<Value> items(const Value& value, const char* name) {
    if (value.isList()) return value.list();
    require(value.isObject(), std::string(name) + ": no list");
    // Sorted by number, because as texts "10" would come before "9".
    std::map<std::int64_t, Value> sorted;
    for (const auto& [key, item] : value.object()) sorted[numberOf(Value(key)).value_or(0)] = item;
    std::vector<Value> list;
    for (auto& [key, item] : sorted) list.push_back(item);
    return list;
}

void WebLogic::requestServerList(Call<void()> done) {
    const SdkInfo& sdk = sdkInfo();
    auto call = std::make_shared<WebCall>();
    call->name = "requestServerList";
    call->code = ERROR_CODE::WEB_SERVER;
    call->url = config().ServerWebUrl + "/ApiServer/getPfSrvList/g/2";
    call->fields = {{"pf_id", sdk.getSdkPfid()}, {"channel_id", sdk.getSdkChannelId()},
                    {"part_id", text(sdk.getDeviceInfo().part_id)}, {"user_name", master().login().account},
                    {"login_code", master().login().token.reveal()}};
    // The Windows client sends neither version nor system.
    if (!sdk.isWin32) {
        call->fields.push_back({"version", sdk.version()});
        call->fields.push_back({"devOS", text(sdk.devOS())});
    }
    call->done = [this, done](const Value& data) {
        // Filled apart from the current directory and moved in at the end. If one of the two lists
        // is missing, the call fails and the old directory stays whole.
        ServerDirectory directory;
        for (const Value& entry : items(data["srv_list"], "srv_list")) {
            try {
                directory.serverList.insert(serverOf(entry));
            } catch (const Error& wrong) {              // the others stay
                uploadError("WebLogic requestServerList error server list error");
                warnOnce(std::string("server list error: ") + wrong.what());
            }
        }
        for (const Value& group : items(data["group_list"], "group_list")) {
            auto id = numberOf(group["srv_type"]);
            // A group without a number or a name is left out without a report.
            if (id && group["type_name"].isText()) directory.serverGroupList[int(*id)] = group["type_name"].text();
        }
        // Must come before done(), which may already read the new servers.
        master().servers() = std::move(directory);
        done();
    };
    send(call);
}

void WebLogic::requestLoginNotice(Call<void(const Value&)> done) {
    auto call = std::make_shared<WebCall>();
    call->name = "requestLoginNotice";
    call->url = config().WebUrl + "/Api/Bulletin/getLoginBulletin/g/2";
    call->fields = {{"pf_id", sdkInfo().getSdkPfid()}, {"channel_id", sdkInfo().getSdkChannelId()}};
    call->reply = WebCall::WholeReply;
    // The notice is an extra: a failure isn't shown, there is no indicator, and after 5 seconds it
    // is given up, so it can't hold up the login.
    call->givingUp = WebCall::BeSilent;
    call->waits = false;
    call->timeout = 5;
    call->done = std::move(done);
    send(call);
}

// Goods and gold share order(). The platform must allow the kind in question, otherwise this
// throws before anything is sent.
void WebLogic::requestPayGoods(const Value& goods) {
    require(sdkInfo().getUserSdkInfo().isPayGoods, "this platform sells no goods");
    order("requestPayGoods", ERROR_CODE::WEB_GOODS, goods, false);
}

void WebLogic::requestPayGold(const Value& goods) {
    require(sdkInfo().getUserSdkInfo().isPayGold, "this platform sells no gold");
    order("requestPayGold", ERROR_CODE::WEB_GOLD, goods, true);
}

// A missing value becomes an empty field. A text goes without quotes, so the text "6" and the
// number 6 are sent alike.
static std::string plain(const Value& value) {
    return value.isText() ? value.text() : value.isNull() ? "" : toJson(value);
}

void WebLogic::order(const char* name, const char* code, const Value& goods, bool isGold) {
    const SdkInfo& sdk = sdkInfo();
    const PlayerData& player = master().attributes();
    // One channel knows its players by the platform's user id, the others by the login account.
    // The same value goes into `ext` below, so request and payment name the same account.
    std::string account = sdk.getUserSdkInfo().channel == CHANNEL_TALMOR ? sdk.sdkUid : master().login().account;
    // Gold has a fixed item id and is sent with the money "0", whatever `goods` says about them.
    std::string item = isGold ? GOLD_GOODS_ID : plain(goods["item_id"]), playerId = text(std::int64_t(player.playerId));
    auto call = std::make_shared<WebCall>();
    call->name = name;
    call->code = code;
    call->url = config().SdkWebUrl + "/Pay/order/g/2/pf/" + Url::urlEncode(sdk.getUserSdkInfo().channel);
    call->fields = {{"devOS", text(sdk.devOS())}, {"pf_id", sdk.getSdkPfid()}, {"channel", sdk.getSdkChannelId()},
                    {"sub_pf", sdk.getSdkSubChannelId()}, {"srv_id", text(master().login().serverId)},
                    {"account_id", account}, {"player_id", playerId}, {"itemId", item},
                    {"money", isGold ? "0" : plain(goods["price"])}, {"moneyType", plain(goods["moneyType"])}};
    if (!isGold) {
        call->fields.push_back({"player_name", player.playerName});
        call->fields.push_back({"level", text(player.level)});
    }
    call->givingUp = WebCall::Tell;
    call->refused = [this](WebCall&, int status) { if (status == GOODS_CHANGED) hooks.dirtyRechargeGoods(); };
    // Captures copies, because order() has returned when the reply comes, and `goods` and the
    // player may have changed by then.
    call->done = [=, this, pfid = sdk.getSdkPfid()](const Value& data) {
        PayOrder order{neededText(data, "order_id"), neededText(data, "url"), "", goods, isGold};
        if (!isGold) {
            // Joins the order to item and player in one text, as in
            // "orderId=A7#itemId=3#pf_id=2#account_id=u1#playerId=9". For gold it stays empty.
            order.ext = "orderId=" + order.orderId + "#itemId=" + item + "#pf_id=" + pfid + "#account_id=" + account +
                        "#playerId=" + playerId;
        }
        hooks.pay(order);
    };
    send(call);
}

// Purchases that were paid for, and that the web service doesn't know yet.
static constexpr const char* unverified = "unverifiedPurchases";

static Value::List purchases() {
    std::string damage;
    // If nothing was ever stored, the default "[]" gives an empty list.
    return parseJson(store().getString(unverified, "[]"), &damage).list();
}
static void keepPurchases(Value::List purchases) {
    store().setString(unverified, toJson(std::move(purchases)));
    // Written out at once: the player has paid, and the purchase must still be there if the client
    // ends right after.
    store().flush();
}

void WebLogic::googlePayCallback(const std::string& purchase) {
    require(sdkInfo().getUserSdkInfo().isPayGoods, "this platform sells no goods");
    parseJson(purchase);                                // a damaged one throws, and isn't kept
    Value::List kept = purchases();
    kept.push_back(purchase);
    // Kept before it is sent. If the call fails or the client ends meanwhile, verifyPurchases()
    // can send it again.
    keepPurchases(std::move(kept));
    verify(purchase);
}

void WebLogic::verifyPurchases() {
    // Sends one call for each purchase, so that a refused one doesn't keep the others from being
    // confirmed. The loop runs over its own copy of the list, which the replies don't touch.
    for (const Value& purchase : purchases()) verify(purchase.text());
}

void WebLogic::verify(const std::string& purchase) {
    auto call = std::make_shared<WebCall>();
    call->name = "googlePayCallback";
    call->code = ERROR_CODE::WEB_PAY_BACK;
    call->url = config().SdkWebUrl + "/Pay/verify/g/2/pf/" + Url::urlEncode(sdkInfo().getUserSdkInfo().channel);
    const Value told = parseJson(purchase);
    // The fields of the purchase become the fields of the request, under the names they already
    // have.
    for (const auto& [field, value] : told.object()) call->fields.push_back({field, plain(value)});
    call->reply = WebCall::PlainText;
    call->givingUp = WebCall::Tell;
    call->done = [purchase](const Value& reply) {
        // Any other answer throws before the list is changed, so the purchase stays for the next
        // verifyPurchases().
        require(reply.text() == "success", "answer is no success");
        // Read anew, since other purchases may have been added or confirmed while this call was
        // under way.
        Value::List left = purchases();
        // Compares the whole text, so a purchase must be kept exactly as it came. Equal entries
        // all go at once, which also clears one that was reported twice.
        std::erase(left, Value(purchase));
        keepPurchases(std::move(left));
    };
    send(call);
}

void WebLogic::uploadVoice(const std::string& file, const std::string& name, Call<void(bool)> done) {
    // Goes straight to http() and not through send(), so none of the WebCall rules for repeating
    // or dialogs apply. The caller learns only whether it went well.
    running_.add(http().send({.url = config().ChatVoiceServer + "/upload.php?file=" + Url::urlEncode(name),
                               .uploadField = "inputfile", .uploadFile = file},
                              [done](const engine::HttpReply& reply) { done(reply.ok()); }));
}

// Stands in for device data that the platform didn't supply, so that these fields are never sent
// empty.
static std::string orOne(const std::string& text) { return text.empty() ? "1" : text; }

void WebLogic::uploadLoginStep(LoginStep step) {
    // Login steps are reported only when the configuration has Debug set; otherwise this does
    // nothing.
    if (!config().Debug) return;
    const SdkInfo& sdk = sdkInfo();
    const SdkDeviceInfo& device = sdk.getDeviceInfo();
    // Before a character is chosen there is no id, and the field is sent empty instead of as a
    // number.
    PlayerId player = master().attributes().playerId;
    post(config().WebUrl + "/Api/ClientServer/loginStepLogs/g/2",
         {{"deviceId", ""}, {"mobile", ""}, {"version", text(device.versionCode)}, {"devOS", text(sdk.devOS())},
          {"devVer", orOne(device.versionRelease)}, {"device", orOne(device.model)}, {"uuid", orOne(device.deviceId)},
          {"pf_id", sdk.getSdkPfid()}, {"channel_id", sdk.getSdkChannelId()},
          {"srv_id", text(master().login().serverId)}, {"account_id", master().login().account},
          {"player_id", player == PlayerId::None ? "" : text(std::int64_t(player))},
          {"ip", config().SdkWebUrl}, {"step", text(step)}, {"deviceTime", text(gameClock().time())}});
}

void WebLogic::uploadError(const std::string& content) {
    const SdkInfo& sdk = sdkInfo();
    // Only the first error is reported, so a fault that repeats, such as a list with many bad
    // servers, sends one report. The Windows client sends none.
    if (errorSent_ || sdk.isWin32) return;
    // Set before the report goes out, so it counts as sent even if the post fails.
    errorSent_ = true;
    const SdkDeviceInfo& device = sdk.getDeviceInfo();
    // The device's data go as one JSON text in a single field.
    Value deviceRecord;
    deviceRecord.set("model", device.model);
    deviceRecord.set("versionRelease", device.versionRelease);
    deviceRecord.set("versionCode", device.versionCode);
    const PlayerData& player = master().attributes();
    post(config().WebUrl + "/Api/ClientServer/clientBugLogs/g/2",
         {{"dateTime", "0"}, {"flag", ""}, {"ip", "localhost"}, {"mobile", ""}, {"version", ""},
          {"devOS", text(sdk.devOS())}, {"pf_id", sdk.getSdkPfid()}, {"channel", sdk.getSdkChannelId()}, {"subChannel", sdk.getSdkSubChannelId()},
          {"srv_id", text(master().login().serverId)}, {"accountId", master().login().account},
          {"device", toJson(deviceRecord)}, {"content", content}, {"playerId", text(std::int64_t(player.playerId))},
          {"playerName", player.playerName}, {"level", text(player.level)}});
}
