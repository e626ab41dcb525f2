#include "modules/login/ui/ServerUI.h"

#include "core/Client.h"
#include "core/base/Shader.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Image.h"
#include "core/utils/Lang.h"
#include "modules/login/LoginState.h"
#include "modules/login/Servers.h"
#include "modules/master/Master.h"

static constexpr int GROUP_HISTORY = -1, GROUP_RECOMMEND = -2, COL_PER_ROW = 2;
static constexpr Color chosenTab{255, 255, 255}, otherTab{199, 179, 158};
static constexpr std::pair<ServerState, const char*> STATUS_NAMES[] = {  // closed ones show none
    {STATUS_SMOOTH, "smooth"},
    {STATUS_HOT, "hot"},
    {STATUS_MAINTAIN, "maintain"},
    {STATUS_FULL, "full"}};

template <class Widget> static Widget& part(Control& row, const std::string& path) {
    auto* found = dynamic_cast<Widget*>(row.find(path));
    require(found, "a server's row has no " + path);
    return *found;
}

void ServerUI::build() {
    titel->setString(lang(130512));
    fulltxt->setString(lang(130513));
    hottxt->setString(lang(130514));
    smoothtxt->setString(lang(130515));
    maintaintxt->setString(lang(130516));
    close->adjustTouchBox(40);
    close->setAnchorPointInplace(0.5f, 0.5f);
    close->setButtonPressEffectType(PressEffect::smaller);
    server->setTopInterval(0, true);
    server->setItemInterval(0, true);
}

void ServerUI::onShow() {
    groups_.clear();
    for (const auto& [id, name] : master().servers().serverGroupList) groups_.insert(groups_.begin(), id);
    groups_.insert(groups_.begin(), {GROUP_HISTORY, GROUP_RECOMMEND});
    group->setItemNum(int(groups_.size()));
    for (int i = 1; i <= int(groups_.size()); ++i) {
        auto& item = static_cast<Control&>(*group->getItem(i));
        int id = groups_[std::size_t(i - 1)];
        part<Label>(item, "grouptxt")
            .setString(id == GROUP_HISTORY     ? lang(68012)
                       : id == GROUP_RECOMMEND ? lang(68013)
                                               : master().servers().serverGroupList[id]);
        item.touchChildren = false;
        item.touchEnabled = true;
        if (std::exchange(item.ext<bool>(), true)) continue;
        item.on<Event::TouchEvent>([&item](const Event::TouchEvent& event) {
            if (event.touch.etype == TouchPhase::began) item.shader(Shader::SHADER_TYPE_HIGHLIGHT);
            else if (event.touch.etype != TouchPhase::moved) item.shader();
        });
        bindClickEvent(item, [this, i](const TouchRecord&) { selectGroup(groups_[std::size_t(i - 1)]); });
    }
    group_ = 0;
    selectGroup(master().servers().historyServerList.empty() ? GROUP_RECOMMEND : GROUP_HISTORY);
}

std::vector<int> ServerUI::serversOf(int group) const {
    const ServerDirectory& all = master().servers();
    if (group == GROUP_HISTORY) return all.historyServerList;
    std::vector<int> ids;
    for (const auto& [id, entry] : all.serverList) {
        if (group == GROUP_RECOMMEND ? entry.recommend : entry.group == group) ids.insert(ids.begin(), id);
    }
    return ids;
}

void ServerUI::selectGroup(int id) {
    if (std::exchange(group_, id) == id) return;
    for (int i = 1; i <= int(groups_.size()); ++i) {
        auto& item = static_cast<Control&>(*group->getItem(i));
        bool chosen = groups_[std::size_t(i - 1)] == id;
        part<PictureBase>(item, "bg").setState(chosen ? "down" : "normal");
        part<Label>(item, "grouptxt").setFontColor(chosen ? chosenTab : otherTab);
    }
    showServers();
}

void ServerUI::showServers() {
    std::vector<int> ids = serversOf(group_);
    int rows = (int(ids.size()) + COL_PER_ROW - 1) / COL_PER_ROW;
    ids.resize(std::size_t(rows * COL_PER_ROW));
    server->setItemNum(rows);
    for (int i = 0; i < int(ids.size()); ++i) {
        showServer(static_cast<Control&>(*server->getItem(i / COL_PER_ROW + 1)), i % COL_PER_ROW + 1,
                   ids[std::size_t(i)]);
    }
}

void ServerUI::showServer(Control& row, int column, int id) {
    std::string number = std::to_string(column);
    auto& cell = part<Control>(row, "server" + number);
    auto& button = part<Button>(row, "serverbtn" + number);
    cell.setVisible(id != 0);
    button.setVisible(id != 0);
    cell.touchEnabled = false;
    button.onClick = [this, id] { selectServer(id); };
    const auto& all = master().servers().serverList;
    auto entry = all.find(id);
    if (entry == all.end()) return;
    part<DisplayObject>(cell, "select").setVisible(id == master().login().serverId);
    part<DisplayObject>(cell, "recommend").setVisible(entry->second.recommend);
    part<Label>(cell, "nametxt").setString(entry->second.name);
    part<Label>(cell, "numtxt").setString("");
    for (auto [state, name] : STATUS_NAMES) part<DisplayObject>(cell, name).setVisible(entry->second.state == state);
}

void ServerUI::selectServer(int id) {
    const auto& all = master().servers().serverList;
    auto entry = all.find(id);
    if (entry == all.end()) return showTipsOnlyConfirm(lang(68017));
    if (entry->second.state == STATUS_MAINTAIN) return showTipsOnlyConfirm(lang(68024));
    if (entry->second.state == STATUS_FULL) return showTipsOnlyConfirm(lang(68025));
    master().login().serverId = id;
    showServers();
    eventBus().dispatch(Event::ServerChange{});
    closeUI();
}
