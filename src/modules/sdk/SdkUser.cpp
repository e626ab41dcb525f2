/*
 * Passes accounts, payments and reports on the character between the game and the phone's user
 * service. A login goes out through login(), comes back as a message to onLogin, is stored in
 * sdkInfo() and then starts the web login, whose result returns to the phone through loginRsp.
 * Purchases and reports are built as field lists from the master's data and the stored account, so
 * they need a character that is logged in. Reports on milestones are also marked in the local
 * store, which keeps them from being sent twice.
 */
#include "modules/sdk/SdkUser.h"

#include "core/Client.h"
#include "core/utils/ColorText.h"
#include "core/utils/Common.h"
#include "modules/master/Master.h"
#include "modules/sdk/Sdk.h"
#include "modules/sdk/SdkInfo.h"
#include "modules/sdk/SdkUtil.h"
#include "modules/sdk/Servers.h"
#include "modules/sdk/WebLogic.h"
#include "platform/engine/Store.h"
#include "platform/phone/Phone.h"
#include "protocol/PlayerProtocol.h"

static constexpr PhoneClass userSdk{"com/vkrogame/userSdk/UserSdk", "UserSdk"};
static constexpr const char* payWaiting = "payWaiting";

static Value call(const char* method, Value::Object fields = {}) {
    return phone().call(userSdk, method, std::move(fields));
}

// On iOS an Error from the call is dropped and the game goes on; on other systems it reaches the
// caller.
static void callIgnoringIosErrors(const char* method, Value::Object fields = {}) {
    try {
        call(method, std::move(fields));
    } catch (const Error&) {
        if (!sdkInfo().isIos) throw;
    }
}

// Phones send numbers as numbers or as texts.
static std::string plainText(const Value& value) {
    return value.isNumber() ? std::to_string(value.whole()) : value.text();
}
// Compared as text, so that 0 and "0" both mean success.
static bool succeeded(const Value& data) { return plainText(data["status"]) == "0"; }

// ---- messages from the phone

static void showMessage(const Value& data) {
    // The text comes from outside the game, so it is escaped to be shown as it is and not read as
    // markup.
    if (!data["msg"].text().empty()) commonUI().showCenterMsg(escapeMarkup(data["msg"].text()));
}

static void takeAccount(const Value& data) {
    SdkInfo& info = sdkInfo();
    // At this point the platform's id serves as both ids.
    info.sdkUid = info.userId = plainText(data["userId"]);
    info.loginToken = plainText(data["token"]);
    info.loginExt = data["ext"];
    std::string type = plainText(data["ext"]["loginType"]);
    // The loginType inside "ext" wins over the one beside it. If both are empty, resetChannelId
    // keeps the current channel.
    info.resetChannelId(type.empty() ? plainText(data["loginType"]) : type);
    webLogic().hooks.backLogin();
}

static void onLogin(const Value& data) {
    showMessage(data);
    // A failed login only goes back to the login screen. A successful one does that too, in
    // takeAccount, before the web login is requested.
    if (!succeeded(data)) return webLogic().hooks.backLogin();
    takeAccount(data);
    webLogic().uploadLoginStep(LOGIN_STEP_SDK_LOGIN);
    webLogic().requestLogin();
}

static void onSwitch(const Value& data) {
    showMessage(data);
    // A failed switch leaves the current account and its token untouched.
    if (!succeeded(data)) return;
    takeAccount(data);
    webLogic().requestLogin();
}

static void onPay(const Value& data) {
    showMessage(data);
    // The web service hears of a payment only if the phone asks for it with isCallServer;
    // otherwise the message is all that happens here.
    if (data["isCallServer"].truth()) webLogic().googlePayCallback(data["ext"].text());
}

static void onLogout(const Value& data) {
    showMessage(data);
    if (!succeeded(data)) return;
    // The order matters: the game first returns to the login screen, then a new login starts
    // there.
    webLogic().hooks.backLogin();
    webLogic().hooks.startLogin();
}

static void onNetWorkChange(const Value& data) {
    std::int64_t type = data["networkType"].whole();
    // Types of 0 or less are dropped, so listeners get no event for them.
    if (type > 0) eventBus().dispatch(Event::NetWorkTypeChange{NetWorkType(type)});
}

// Both handlers use the key payWaiting, so that hiding removes exactly the entry that showing has
// added. The timeout ends the wait if the phone never sends the second message.
static void onShowWaitingUI(const Value&) { waitting().add(payWaiting, {.delay = 1, .timeout = LOGIN_TIMEOUT}); }
static void onHideWaitingUI(const Value&) { waitting().remove(payWaiting); }

void SdkUser::init() {
    // Needs the device's data in sdkInfo() already, because setUserSdkInfo tests versionCode.
    sdkInfo().setUserSdkInfo(call("getInfo"));
    phone().listen(PhoneNews::login, onLogin);
    phone().listen(PhoneNews::switchAccount, onSwitch);
    phone().listen(PhoneNews::pay, onPay);
    phone().listen(PhoneNews::logout, onLogout);
    phone().listen(PhoneNews::netWorkChange, onNetWorkChange);
    phone().listen(PhoneNews::showWaiting, onShowWaitingUI);
    phone().listen(PhoneNews::hideWaiting, onHideWaitingUI);
    // Through this hook the web login hands its result back to the phone.
    webLogic().hooks.loginRsp = loginRsp;
}

// ---- accounts

void SdkUser::login() { call("login"); }
void SdkUser::switchAccount() { call("switchAccount"); }
void SdkUser::showFCM() { call("showFCM"); }
void SdkUser::quit() {
    // Does nothing unless the platform has set isCustomQuit in its getInfo answer.
    if (sdkInfo().getUserSdkInfo().isCustomQuit) call("quit");
}

void SdkUser::loginRsp(const std::string& uid, const Secret<std::string>& accessToken) {
    // iOS is told without id or token; other systems get both, the token only if there is one.
    if (sdkInfo().isIos) return callIgnoringIosErrors("loginRsp");
    Value::Object login{{"uid", uid}};
    if (accessToken) login["token"] = accessToken.reveal();
    call("loginRsp", {{"code", 0}, {"loginInfo", std::move(login)}});
}

// ---- payment

static std::string playerId() { return std::to_string(std::int64_t(master().attributes().playerId)); }
// The server's name is cut off here, since it travels in its own field, serverName.
static std::string playerName() { return Common::stripServerName(master().attributes().playerName); }

// The fields that goods and gold have in common. serverId is left to the callers, because payGoods
// sends it as text and payGold as a number.
static Value::Object payment(const PayOrder& order) {
    return {{"orderId", order.orderId},
            {"notifyUrl", order.notifyUrl},
            {"userId", sdkInfo().userId},
            {"serverName", Servers::getServerName()},
            {"playerId", playerId()},
            {"playerName", playerName()},
            {"playerLevel", master().attributes().level},
            {"partyName", ""},
            {"vip", ""},
            {"balance", ""},
            {"currency", ""},
            {"power", ""}};
}

void SdkUser::payGoods(const PayOrder& order) {
    // Checked before any field is built, so that an order for a platform without goods never
    // reaches the phone.
    require(sdkInfo().getUserSdkInfo().isPayGoods, "this platform sells no goods");
    Value::Object fields = payment(order);
    fields["price"] = order.goods["price"];
    fields["ext"] = order.ext;
    // An item_id of 1001 is sent as "1001", whether it arrived as number or text.
    fields["goodsId"] = plainText(order.goods["item_id"]);
    fields["goodsName"] = order.goods["name"].text();
    fields["serverId"] = std::to_string(master().login().serverId);
    // Errors are dropped on iOS here, while payGold passes them on everywhere.
    callIgnoringIosErrors("payGoods", std::move(fields));
}

void SdkUser::payGold(const PayOrder& order) {
    require(sdkInfo().getUserSdkInfo().isPayGold, "this platform sells no gold");
    Value::Object fields = payment(order);
    fields["ratio"] = order.goods["ratio"];
    fields["ext"] = "";
    fields["goodsId"] = GOLD_GOODS_ID;
    fields["goldName"] = PAY_GOLD_NAME;
    fields["serverId"] = master().login().serverId;
    call("payGold", std::move(fields));
}

// ---- the character

static Value::Object role(const char* sceneId) {
    return {{"serverId", master().login().serverId},
            {"serverName", Servers::getServerName()},
            {"playerId", playerId()},
            {"playerName", playerName()},
            {"sceneId", sceneId},
            {"processId", "0"},
            {"balance", ""}};
}

static Value::Object playingRole(const char* sceneId) {
    const PlayerData& player = master().attributes();
    Value::Object fields = role(sceneId);
    // None of these keys occurs in role(), so the merge has no clash to settle. New fields should
    // keep it that way.
    fields.merge(Value::Object{{"userId", sdkInfo().userId},
                               {"account", master().login().account},
                               {"playerLevel", player.level},
                               {"playerVip", player.vip},
                               {"gold", player.gold},
                               {"guildName", player.guildName},
                               {"playerCreateTime", player.createTime},
                               {"roleTime", player.createTime},
                               {"power", player.fight}});
    return fields;
}

void SdkUser::notifyCreateRole(std::int64_t createTime) {
    Value::Object fields = role("createRole");
    // A new character has no progress yet, so these are fixed values and not read from the
    // master's data.
    fields.merge(Value::Object{{"playerLevel", "0"}, {"playerVip", ""}, {"gold", ""}, {"power", ""}});
    fields["time"] = createTime;
    call("notifyCreateRole", std::move(fields));
}

void SdkUser::notifyEnterGame() {
    Value::Object fields = playingRole("enterServer");
    // Still 0 if notifyLevelChange has not run since the client started.
    fields["lastLevelUpTime"] = sdkInfo().lastLevelUpTime;
    call("notifyEnterGame", std::move(fields));
}

void SdkUser::notifyLevelChange() {
    Value::Object fields = playingRole("levelUp");
    // One reading of the clock serves both the report and sdkInfo(), from which the next
    // notifyEnterGame takes it.
    fields["time"] = sdkInfo().lastLevelUpTime = gameClock().getServerTime().seconds;
    call("notifyLevelChange", std::move(fields));
}

void SdkUser::notifyGoldChange(const GoldChange& change) {
    // On other systems the change is not reported at all.
    if (!sdkInfo().isAndroid) return;
    call("notifyGoldChange", {{"buygold", change.buyGold},
                              {"buybindgold", change.buyBindGold},
                              {"leftgold", change.leftGold},
                              {"leftbindgold", change.leftBindGold},
                              {"buycount", change.buyCount},
                              {"itemname", change.itemName},
                              {"desc", change.desc}});
}

// True once per account and event. That is saved before the report is sent: a lost report is better than a second one.
static bool firstTime(const std::string& event) {
    // Account 1234 and level 45 give "1234_newHandLevel_45". The key holds the account and not the
    // character, so a second character on the same account sends no second report.
    std::string key = std::to_string(std::int64_t(master().login().accountId)) + event;
    if (store().getBool(key)) return false;
    store().setBool(key, true);
    store().flush();
    return true;
}

void SdkUser::notifyNewHandFinished() {
    // The key has no level in it, so a later call at another level sends nothing.
    if (firstTime("_newHandTask")) call("notifyNewHandFinished", {{"playerLevel", master().attributes().level}});
}
void SdkUser::notifyNewHandLevel(int level) {
    // The level is part of the key, so 45 and 55 are each reported once.
    if (firstTime("_newHandLevel_" + std::to_string(level))) call("notifyNewHandLevel", {{"playerLevel", level}});
}
void SdkUser::notifyVipLevelFinished(int targetVip) {
    if (firstTime("_vip" + std::to_string(targetVip))) call("notifyVipLevelFinished", {{"targetVip", targetVip}});
}
