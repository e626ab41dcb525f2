/*
 * Fills the server directory in master().servers(), keeps login().serverId on a listed server, and
 * stores the accounts' latest servers as JSON. The directory comes from the web or from the
 * configuration, and both ways end in the same steps: rebuild the account's history against the
 * new list, correct the selection, note the time, tell the caller. The history is looked up by
 * login().account, so the account must be known before the request. Saving writes the history held
 * in memory, so it belongs after a request, or the account's older servers are lost.
 */
#include "modules/sdk/Servers.h"

#include "core/Client.h"
#include "modules/master/Master.h"
#include "modules/sdk/WebLogic.h"
#include "platform/base/Json.h"
#include "platform/engine/Store.h"

static constexpr const char *historyAccount = "historyAccount", *historyServer = "historyServer";

// [{"account": "...", "historyServerList": [8, 3]}, ...], the latest account first. Other contents are dropped.
static std::vector<Value> allHistory() {
    std::string parseError;
    Value stored = parseJson(store().getString(historyServer), &parseError);
    std::vector<Value> accounts = stored.isList() ? stored.list() : std::vector<Value>();
    std::erase_if(accounts, [](const Value& entry) { return !entry.isObject(); });
    return accounts;
}

Servers::Played Servers::lastPlayed() {
    std::vector<Value> accounts = allHistory();
    if (accounts.empty()) return {};
    // Index 0 is the latest in both lists, because saveHistoryServer puts the current account and
    // server first.
    return {accounts[0]["account"].text(), int(accounts[0]["historyServerList"][0].whole())};
}

// Selects another server if the selected one is gone.
static void checkServerId() {
    const ServerDirectory& servers = master().servers();
    int& chosen = master().login().serverId;
    if (servers.serverList.contains(chosen)) return;
    // Prefers the account's latest server that still exists, then the highest id, since the map is
    // sorted: ids 3, 8 and 12 without a history give 12. An empty list gives 0.
    chosen = !servers.historyServerList.empty() ? servers.historyServerList.front()
             : !servers.serverList.empty()      ? servers.serverList.rbegin()->first
                                                : 0;
}

static void updateHistoryServer() {
    ServerDirectory& servers = master().servers();
    servers.historyServerList.clear();
    for (const Value& entry : allHistory()) {
        if (entry["account"].text() != master().login().account) continue;
        if (!entry["historyServerList"].isList()) break;
        for (const Value& id : entry["historyServerList"].list()) {
            // Servers that are gone are left out: a stored [8, 3] becomes [3] when 8 is no longer
            // listed. The next save then drops 8 from the store too.
            if (servers.serverList.contains(int(id.whole()))) servers.historyServerList.push_back(int(id.whole()));
        }
        break;
    }
    checkServerId();
}

static ServerDirectory configuredServers() {
    ServerDirectory directory;
    for (const ConfigServer& server : config().SvrList) {
        directory.serverList[server.sid] = {.name = server.name,
                                            .group = server.group,
                                            .ip = server.ip,
                                            .port = server.port,
                                            .state = ServerState(server.state),
                                            .recommend = server.recommend,
                                            .update = server.update,
                                            .updateurl = server.updateurl};
    }
    for (const ConfigServerGroup& group : config().SvrGroupList) directory.serverGroupList[group.gid] = group.name;
    return directory;
}

namespace Servers {

void requestServerList(Call<void()> done) {
    auto arrived = [done] {
        updateHistoryServer();
        master().servers().lastRequestServerListTime = gameClock().time();
        done();
    };
    if (config().IsWebServer) return webLogic().requestServerList(arrived);
    // Replaces the history list as well, which arrived() rebuilds.
    master().servers() = configuredServers();
    arrived();
}

const ServerEntry* chosen() { return findIn(master().servers().serverList, master().login().serverId); }

std::string getServerName() { return chosen() ? chosen()->name : ""; }

void saveHistoryServer() {
    LoginState& state = master().login();
    std::vector<int>& servers = master().servers().historyServerList;
    // Moves the server to the front without a duplicate: selecting 3 turns [8, 3] into [3, 8].
    std::erase(servers, state.serverId);
    servers.insert(servers.begin(), state.serverId);
    if (servers.size() > MAX_HISTORY_SERVER_NUM) servers.resize(MAX_HISTORY_SERVER_NUM);

    Value ids, mine, all;
    for (int id : servers) ids.add(id);
    mine.set("account", state.account);
    mine.set("historyServerList", ids);
    all.add(mine);
    for (const Value& entry : allHistory()) {
        // This account's old entry gives way to `mine`. The others keep their order, and the
        // limit, which counts `mine`, cuts off the oldest.
        if (entry["account"].text() != state.account && all.list().size() < MAX_SAVE_ACCOUNT_NUM) all.add(entry);
    }
    store().setString(historyServer, toJson(all));
    store().flush();
}

std::string loadHistoryAccount() { return store().getString(historyAccount); }

void saveHistoryAccount() {
    store().setString(historyAccount, master().login().account);
    store().flush();
}

}
