/*
 * Builds the client's web calls: address, fields, what to do on failure, and a `done` that checks
 * the reply and moves it into the shared state. Most calls go through send(), which retries them;
 * a BadReply thrown in `done` counts as a failed call, so `done` reads the required fields before
 * it changes anything. Login comes first, because it sets the account and token that the server
 * list and orders send. An order's reply goes to hooks.pay; a purchase that comes back through
 * googlePayCallback is stored, and is verified until the service confirms it. Logs and voice files
 * are sent once, without retries.
 */
#include "core/Client.h"
#include "core/utils/Diagnostics.h"
#include "core/utils/Lang.h"
#include "modules/master/Master.h"
#include "modules/sdk/SdkInfo.h"
#include "modules/sdk/SdkUtil.h"
#include "modules/sdk/WebCall.h"
#include "modules/sdk/WebLogic.h"
#include "platform/base/Json.h"
#include "platform/base/Number.h"
#include "platform/engine/Http.h"
#include "platform/engine/Store.h"
#include "protocol/PlayerProtocol.h"

constexpr int LOGIN_AGAIN = 1012;  // the platform's login has expired
constexpr int GOODS_CHANGED = 40;

static std::string text(std::int64_t number) { return std::to_string(number); }

// Text is passed on without the quotes that JSON would add; null becomes an empty field, and
// objects and lists become JSON.
static std::string asText(const Value& value) {
    return value.isText() ? value.text() : value.isNull() ? "" : toJson(value);
}

Value numberOf(const Value& value) {
    if (value.isNumber()) return value;
    std::optional<double> number = numberIn<double>(value.text());
    // Below 1e15 a double still holds whole numbers exactly, and the conversion to an integer
    // can't overflow 64 bits. The comparison is false for NaN and infinity as well, so such texts
    // give null.
    return number && std::abs(*number) < 1e15 ? Value(*number) : Value();
}
static int neededNumber(const Value& data, const char* name) {
    Value number = numberOf(data[name]);
    if (number.isNull()) throw BadReply(std::string(name) + " is no number");
    return int(number.whole());
}
// The result refers into `data`, so a caller that keeps it must copy it. An empty text is
// accepted; a number or a missing field is not.
static const std::string& neededText(const Value& data, const char* name) {
    if (!data[name].isText()) throw BadReply(std::string(name) + " is no text");
    return data[name].text();
}

// ---- update

static Url::Params updateFields() {
    const SdkInfo& sdk = sdkInfo();
    return {{"pf_id", sdk.getSdkPfid()}, {"version", sdk.version()}, {"devOS", text(sdk.devOS())}};
}

void WebLogic::requestUpdate(Call<void(bool)> done) {
    WebCall call;
    call.name = "requestUpdate";
    call.code = ERROR_CODE::WEB_UPDATE;
    call.url = config().ServerWebUrl + "/ApiServer/getHotUpdateInfo/g/2";
    call.fields = updateFields();
    call.repeatsRefusals = true;
    call.showsWaiting = false;
    // Gets true if the installed version is at least the server's: 120 on the server and 118 here
    // give false. UpdateURL is set after the last check, so an unusable reply leaves the old
    // address in place.
    call.done = [done](const Value& data) {
        std::string url = neededText(data, "hot_update_url");
        // Kept apart from the next check, so that the player's code tells the two cases apart: it
        // ends in 3 if the field is missing, and in 4 if it is no number.
        if (data["client_version"].isNull()) throw BadReply("client_version is missing");
        Value version = numberOf(data["client_version"]);
        if (version.isNull()) throw BadReply("client_version is no number", WebStage::VersionNoNumber);
        config().UpdateURL = url;
        done(version.number() <= sdkInfo().getDeviceInfo().versionCode);
    };
    send(std::move(call));
}

void WebLogic::openPackUrl() {
    SdkUtil::openUrl(Url::makeURL(config().ServerWebUrl + "/ApiServer/newPackageUploadJump/g/2", updateFields()));
}

// ---- account

void WebLogic::requestLogin() { send(login("requestLogin", hooks.onRequestLogin)); }

// Runs the whole login again, including the new token and hooks.loginRsp, but ends in the caller's
// `done`. Without reportsRequest, the report of a missing reply names the call but not its address
// and data.
void WebLogic::reloginCheckFCM(Call<void()> done) {
    WebCall call = login("reloginCheckFCM", std::move(done));
    call.reportsRequest = false;
    send(std::move(call));
}

WebCall WebLogic::login(const char* name, Call<void()> done) {
    const SdkInfo& sdk = sdkInfo();
    WebCall call;
    call.name = name;
    call.code = ERROR_CODE::WEB_LOGIN;
    call.url = config().SdkWebUrl + "/User/Login/g/2/pf/" + Url::urlEncode(sdk.getUserSdkInfo().channel);
    // A map, so that a field of loginExt replaces the standard field of the same name, and no name
    // is sent twice.
    std::map<std::string, std::string> fields{{"account_id", sdk.userId},
                                              {"sid", sdk.loginToken.reveal()},
                                              {"pf_id", sdk.getSdkPfid()},
                                              {"channel", sdk.getSdkChannelId()},
                                              {"sub_pf", sdk.getSdkSubChannelId()},
                                              {"test_mode", sdk.getUserSdkInfo().isDebugMode ? "1" : "0"},
                                              {"devVersion", sdk.getDeviceInfo().versionRelease},
                                              {"device", sdk.getDeviceInfo().model}};
    call.secretFields = {"sid"};
    for (const auto& [field, value] : sdk.loginExt.object()) {  // these fields may hold secrets
        fields[field] = asText(value);
        call.secretFields.push_back(field);
    }
    call.fields.assign(fields.begin(), fields.end());
    call.onRefused = [this](WebCall& refused, int status) {
        // Sending the same expired login again would be refused again, so the retry button starts
        // a new login. `refused` is the very call that onReply hands to onFailure next, which is
        // why the change takes effect.
        if (status == LOGIN_AGAIN) refused.again = hooks.startLogin;
    };
    call.done = [this, done](const Value& data) {
        // The required fields are checked before the first assignment, so a damaged reply leaves
        // the previous login untouched.
        std::string account = neededText(data, "account_id"), token = neededText(data, "token");
        if (!data["time"].isNumber()) throw BadReply("time is no number");
        SdkInfo& sdk = sdkInfo();
        sdk.resetChannelId(asText(data["channel"]));
        // Platforms without a user_id of their own use the account in its place.
        sdk.sdkUid = data["user_id"].isNull() ? account : asText(data["user_id"]);
        // From here on the account of the reply replaces the platform's user id; a later login
        // sends it as account_id.
        sdk.userId = account;
        LoginState& state = master().login();
        state.account = account;
        state.loginTime = data["time"].whole();
        state.token = token;
        state.fcm = int(numberOf(data["adult"]).whole());
        // A reply without access_token keeps the earlier one.
        if (data["access_token"].isText()) state.access_token = data["access_token"].text();
        // The log entry contains login().account, so it must follow the assignments above.
        uploadLoginStep(LOGIN_STEP_WEB_LOGIN);
        hooks.loginRsp(sdk.sdkUid, state.access_token);
        done();
    };
    return call;
}

// ---- servers

static ServerState stateOf(const std::string& status, const std::string& style) {
    // The status outranks the style: status "0" with style "2" is under maintenance, not full.
    // Other statuses leave the choice to the style.
    if (status == "0") return STATUS_MAINTAIN;
    if (status == "5") return STATUS_CLOSE;
    return style == "1" ? STATUS_HOT : style == "2" ? STATUS_FULL : STATUS_SMOOTH;
}

// Throws BadReply if a required field is missing or has the wrong type, and the caller then drops
// the server. The domain, hot_update_url and logsrv_id are read without such a check.
static std::pair<int, ServerEntry> serverOf(const Value& entry) {
    ServerEntry server;
    int id = neededNumber(entry, "srv_id");
    server.name = neededText(entry, "srv_name");
    server.group = neededNumber(entry, "srv_type");
    server.ip = entry["domain"].text();
    server.port = neededNumber(entry, "client_port");
    if (server.port <= 0 || server.port > 65535) throw BadReply("client_port is no port");
    server.state = stateOf(neededText(entry, "status"), neededText(entry, "style_status"));
    server.recommend = neededText(entry, "is_recommend") == "1";
    server.update = neededText(entry, "is_hot_update") == "1";
    if (server.update) server.updateurl = entry["hot_update_url"].text();
    server.openTime = neededText(entry, "open_time");
    // Worked out once, when the list arrives: a server that opens later stays closed here until
    // the list is requested again.
    server.isOpen = numberOf(entry["open_time"]).whole() <= gameClock().time();
    server.logServerId = int(numberOf(entry["logsrv_id"]).whole());
    return {id, server};
}

// Lists arrive as lists, or as objects whose keys are ignored.
static Value::List items(const Value& data, const char* name) {
    // One of the two sources below is empty, so the result is either the list itself or the
    // object's values: {"7": a, "9": b} gives [a, b].
    if (!data[name].isList() && !data[name].isObject()) throw BadReply(std::string(name) + " is no list");
    Value::List list = data[name].list();
    for (const auto& [key, item] : data[name].object()) list.push_back(item);
    return list;
}

static std::map<int, std::string> groupsOf(const Value::List& list) {
    std::map<int, std::string> groups;
    for (const Value& group : list) {
        // A null ends the list, and groups after it are ignored; a group without a usable id or
        // name is just skipped.
        if (group.isNull()) break;
        Value id = numberOf(group["srv_type"]);
        if (!id.isNull() && group["type_name"].isText()) groups[int(id.whole())] = group["type_name"].text();
    }
    return groups;
}

void WebLogic::requestServerList(Call<void()> done) {
    const SdkInfo& sdk = sdkInfo();
    WebCall call;
    call.name = "requestServerList";
    call.code = ERROR_CODE::WEB_SERVER;
    call.url = config().ServerWebUrl + "/ApiServer/getPfSrvList/g/2";
    // The account and token come from the login's reply, so a login must have succeeded before.
    call.fields = {{"pf_id", sdk.getSdkPfid()},
                   {"channel_id", sdk.getSdkChannelId()},
                   {"part_id", text(sdk.getDeviceInfo().part_id)},
                   {"user_name", master().login().account},
                   {"login_code", master().login().token.reveal()}};
    call.secretFields = {"login_code"};
    if (!sdk.isWin32) {
        call.fields.push_back({"version", sdk.version()});
        call.fields.push_back({"devOS", text(sdk.devOS())});
    }
    call.done = [this, done](const Value& data) {
        // If either list is missing altogether, items() throws outside the inner try: the whole
        // call fails, and the previous directory stays.
        std::map<int, std::string> groups = groupsOf(items(data, "group_list"));
        std::map<int, ServerEntry> servers;
        std::string parseError;
        for (const Value& entry : items(data, "srv_list")) {
            try {
                auto [id, server] = serverOf(entry);
                // If an id occurs twice, the later entry wins.
                servers[id] = std::move(server);
            } catch (const BadReply& bad) {  // skips a damaged entry, and keeps the other servers
                parseError = bad.what();
            }
        }
        // One report covers the whole list, however many entries were damaged; parseError holds
        // the last reason.
        if (!parseError.empty()) {
            uploadError("WebLogic requestServerList error server list error");
            guarded(parseError, [] { Common::debugError("server list error"); });
        }
        // Replaced only now that both lists are complete. `done` comes last, because it checks the
        // history and the selected server against the new list.
        master().servers().serverList = std::move(servers);
        master().servers().serverGroupList = std::move(groups);
        done();
    };
    send(std::move(call));
}

void WebLogic::requestLoginNotice(Call<void(const Value&)> done) {
    WebCall call;
    call.name = "requestLoginNotice";
    call.url = config().WebUrl + "/Api/Bulletin/getLoginBulletin/g/2";
    call.fields = {{"pf_id", sdkInfo().getSdkPfid()}, {"channel_id", sdkInfo().getSdkChannelId()}};
    // `done` gets the whole reply, including its status, which nobody has checked. If the call
    // fails for good, `done` isn't called and the player sees no message.
    call.reply = WebCall::WholeReply;
    call.givingUp = WebCall::ReportOnly;
    call.showsWaiting = false;
    call.done = std::move(done);
    send(std::move(call));
}

// ---- payment

void WebLogic::requestPayGoods(const Value& goods) {
    require(sdkInfo().getUserSdkInfo().isPayGoods, "this platform sells no goods");
    order("requestPayGoods", ERROR_CODE::WEB_GOODS, goods, Amount::listed);
}

void WebLogic::requestPayGold(const Value& goods) {
    require(sdkInfo().getUserSdkInfo().isPayGold, "this platform sells no gold");
    order("requestPayGold", ERROR_CODE::WEB_GOLD, goods, Amount::custom);
}

// Asks the web service for an order, and hands its id and address to hooks.pay. Amount::listed
// takes item and price from `goods`; Amount::custom sends GOLD_GOODS_ID and the price "0", and
// leaves out the player's name and level.
void WebLogic::order(const char* name, const char* code, const Value& goods, Amount amount) {
    constexpr int textPaymentOnItsWay = 50165005;
    // No order is made in this case: the waiting purchases are verified at once, and the player
    // has to tap again afterwards.
    if (isPaymentOnItsWay()) {  // the new order may be for goods that were just paid
        hooks.showCenterMsg(lang(textPaymentOnItsWay));
        return verifyPurchases();
    }
    const SdkInfo& sdk = sdkInfo();
    const PlayerData& player = master().attributes();
    std::string account = sdk.getUserSdkInfo().channel == CHANNEL_TALMOR ? sdk.sdkUid : master().login().account;
    bool isCustomAmount = amount == Amount::custom;
    std::string item = isCustomAmount ? GOLD_GOODS_ID : asText(goods["item_id"]),
                playerId = text(std::int64_t(player.playerId));
    WebCall call;
    call.name = name;
    call.code = code;
    call.url = config().SdkWebUrl + "/Pay/order/g/2/pf/" + Url::urlEncode(sdk.getUserSdkInfo().channel);
    call.fields = {{"devOS", text(sdk.devOS())},
                   {"pf_id", sdk.getSdkPfid()},
                   {"channel", sdk.getSdkChannelId()},
                   {"sub_pf", sdk.getSdkSubChannelId()},
                   {"srv_id", text(master().login().serverId)},
                   {"account_id", account},
                   {"player_id", playerId},
                   {"itemId", item},
                   {"money", isCustomAmount ? "0" : asText(goods["price"])},
                   {"moneyType", asText(goods["moneyType"])}};
    if (!isCustomAmount) {
        call.fields.push_back({"player_name", player.playerName});
        call.fields.push_back({"level", text(player.level)});
    }
    // The player gets a short message in place of the retry dialog. A failed connection is still
    // tried three times before that.
    call.givingUp = WebCall::Tell;
    call.reportsRefusals = !isCustomAmount;
    call.onRefused = [this](WebCall&, int status) {
        if (status == GOODS_CHANGED) hooks.dirtyRechargeGoods();
    };
    struct Order : Counted {};
    // Clearing the earlier order makes onReply drop its reply: of two quick taps, only the second
    // can reach hooks.pay.
    if (order_) order_->clear();  // the player has tapped again, and must pay only once
    // Must be set before send(), which copies the call into the reply's callback.
    order_ = call.order = make<Order>();
    hooks.own(order_);
    // Captures copies, because the reply arrives after this method has returned. The payment thus
    // describes the goods and account of the tap, even if either has changed since.
    call.done = [=, this, pfid = sdk.getSdkPfid()](const Value& data) {
        PayOrder order{neededText(data, "order_id"), neededText(data, "url"), "", goods, isCustomAmount};
        if (!isCustomAmount) {
            // A single text of name=value pairs joined by "#", as in
            // "orderId=A1#itemId=7#pf_id=...". For a custom amount it stays empty.
            order.ext = "orderId=" + order.orderId + "#itemId=" + item + "#pf_id=" + pfid + "#account_id=" + account +
                        "#playerId=" + playerId;
        }
        hooks.pay(order);
    };
    send(std::move(call));
}

// Paid purchases that the web service hasn't confirmed yet.
static constexpr const char* unverified = "unverifiedPurchases";

static Value::List purchases() {
    std::string parseError;
    // With parseError, damaged contents don't throw, unlike the check of a new purchase in
    // googlePayCallback.
    return parseJson(store().getString(unverified, "[]"), &parseError).list();
}
static void keepPurchases(Value::List purchases) {
    store().setString(unverified, toJson(std::move(purchases)));
    store().flush();
}

void WebLogic::googlePayCallback(const std::string& purchase) {
    require(sdkInfo().getUserSdkInfo().isPayGoods, "this platform sells no goods");
    parseJson(purchase);  // a damaged purchase throws, and isn't saved
    // Stored before the first call, so that a purchase outlives a crash or a lost connection;
    // verifyPurchases finds it again. If the same purchase is reported twice, it is stored twice
    // but asked for once, and its confirmation removes both copies.
    Value::List kept = purchases();
    kept.push_back(purchase);
    keepPurchases(std::move(kept));
    verify(purchase);
}

void WebLogic::verifyPurchases() {
    // Ends the pauses between repeats, so that waiting purchases are asked for now and their
    // pauses start small again. Those with a call under way are still in asked_, and verify()
    // skips them.
    verifying_.end();
    for (const Value& purchase : purchases()) verify(purchase.text());
}

bool WebLogic::isPaymentOnItsWay() const {
    // A purchase that the service has answered with anything but "success" no longer blocks new
    // orders, though verify() goes on asking for it. refused_ isn't stored, unlike the purchases.
    return std::ranges::any_of(purchases(), [this](const Value& one) { return !refused_.contains(one.text()); });
}

// Repeats at growing intervals until the service confirms the purchase, because the player has paid.
void WebLogic::verify(const std::string& purchase, double pause) {
    // asked_ holds the purchases with a call under way, including its quick retries. Without it,
    // verifyPurchases would start a second chain of repeats for the same purchase.
    if (!asked_.insert(purchase).second) return;
    constexpr int textGoldFollows = 50165004;
    constexpr double maxPause = 600;
    WebCall call;
    call.name = "googlePayCallback";
    call.code = ERROR_CODE::WEB_PAY_BACK;
    call.url = config().SdkWebUrl + "/Pay/verify/g/2/pf/" + Url::urlEncode(sdkInfo().getUserSdkInfo().channel);
    const Value parsed = parseJson(purchase);
    for (const auto& [field, value] : parsed.object()) call.fields.push_back({field, asText(value)});
    call.reply = WebCall::PlainText;
    call.showsWaiting = false;
    call.givingUp = WebCall::CallAgain;
    // Runs when the quick attempts are used up. The purchase must leave asked_ first, or the
    // repeated verify() would return at once.
    call.again = [=, this] {
        asked_.erase(purchase);
        // Shown after the first round only, not after each longer pause.
        if (pause == firstPause) hooks.showCenterMsg(lang(textGoldFollows));
        // Doubles the pause up to the limit: 200 seconds are followed by 400, then by 600 rather
        // than 800. The timer belongs to verifying_, through which verifyPurchases cancels it.
        timers().after(verifying_, pause, [=, this] { verify(purchase, std::min(2 * pause, maxPause)); });
    };
    call.done = [this, purchase](const Value& reply) {
        if (reply.text() != "success") {
            // Noted before the throw, which leads to the next attempt. A mere connection failure
            // never gets here, so it leaves the purchase on its way.
            refused_.insert(purchase);
            throw BadReply("text is no success", WebStage::Nonsense);
        }
        asked_.erase(purchase);
        // Read afresh, because other purchases may have been stored or confirmed during the call.
        Value::List left = purchases();
        std::erase(left, Value(purchase));
        keepPurchases(std::move(left));
    };
    send(std::move(call));
}

// ---- uploads

static std::string playerIdOrNothing() {
    // Before a character is chosen the id is None, which the logs get as an empty text rather than
    // a number.
    PlayerId player = master().attributes().playerId;
    return player == PlayerId::None ? "" : text(std::int64_t(player));
}

// Bypasses send(): there is no signature, no waiting display and no retry, and `done` gets false
// on the first failure.
void WebLogic::uploadVoice(const std::string& file, const std::string& name, Call<void(bool)> done) {
    running_.add(http().send({.url = config().ChatVoiceServer + "/upload.php?file=" + Url::urlEncode(name),
                              .timeout = 20,
                              .uploadField = "inputfile",
                              .uploadFile = file},
                             [done](const engine::HttpReply& reply) { done(reply.ok()); }));
}

static std::string orOne(const std::string& text) { return text.empty() ? "1" : text; }

void WebLogic::uploadLoginStep(LoginStep step) {
    // Login steps are logged in debug configurations only; elsewhere the calls to this method do
    // nothing.
    if (!config().Debug) return;
    const SdkInfo& sdk = sdkInfo();
    const SdkDeviceInfo& device = sdk.getDeviceInfo();
    post(config().WebUrl + "/Api/ClientServer/loginStepLogs/g/2", {{"deviceId", ""},
                                                                   {"mobile", ""},
                                                                   {"version", text(device.versionCode)},
                                                                   {"devOS", text(sdk.devOS())},
                                                                   {"devVer", orOne(device.versionRelease)},
                                                                   {"device", orOne(device.model)},
                                                                   {"uuid", orOne(device.deviceId)},
                                                                   {"pf_id", sdk.getSdkPfid()},
                                                                   {"channel_id", sdk.getSdkChannelId()},
                                                                   {"srv_id", text(master().login().serverId)},
                                                                   {"account_id", master().login().account},
                                                                   {"player_id", playerIdOrNothing()},
                                                                   {"ip", config().SdkWebUrl},
                                                                   {"step", text(step)},
                                                                   {"deviceTime", text(gameClock().time())}});
}

void WebLogic::uploadError(const std::string& content) {
    const SdkInfo& sdk = sdkInfo();
    if (errorSent_ || sdk.isWin32) return;
    // Set before the upload, so just the first error is sent, even if its upload fails. Later ones
    // appear only in the local log.
    errorSent_ = true;
    const PlayerData& player = master().attributes();
    post(config().WebUrl + "/Api/ClientServer/clientBugLogs/g/2", {{"dateTime", "0"},
                                                                   {"flag", ""},
                                                                   {"ip", "localhost"},
                                                                   {"mobile", ""},
                                                                   {"version", hooks.packageVersion()},
                                                                   {"devOS", text(sdk.devOS())},
                                                                   {"pf_id", sdk.getSdkPfid()},
                                                                   {"channel", sdk.getSdkChannelId()},
                                                                   {"subChannel", sdk.getSdkSubChannelId()},
                                                                   {"srv_id", text(master().login().serverId)},
                                                                   {"accountId", master().login().account},
                                                                   {"device", toJson(sdk.getDeviceInfo().all)},
                                                                   {"content", content},
                                                                   {"playerId", playerIdOrNothing()},
                                                                   {"playerName", player.playerName},
                                                                   {"level", text(player.level)}});
}
