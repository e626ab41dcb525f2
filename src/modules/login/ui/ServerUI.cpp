/*
 * Lets the player choose a server from groups shown as tabs, with two servers to a line. showAll
 * picks the first group, selectGroup stores it in group_ and redraws both lists, and serversOf
 * supplies the ids for the lines. A tap on a server ends in selectServer, which stores the choice
 * in the login state, announces it with a ServerChange event and closes the screen.
 */
#include "modules/login/ui/ServerUI.h"

#include "core/Client.h"
#include "core/base/Shader.h"
#include "core/dialogs/TipsUI.h"
#include "core/ui/Fill.h"
#include "core/ui/Helpers.h"
#include "core/ui/Image.h"
#include "core/ui/Inks.h"
#include "core/utils/Lang.h"
#include "modules/master/LoginState.h"
#include "modules/master/Master.h"
#include "modules/sdk/Servers.h"

// These two groups aren't in the server's list of groups. Their negative ids share group_ with the
// real ones, so no real group may use them.
static constexpr int GROUP_HISTORY = -1, GROUP_RECOMMEND = -2;

namespace {

// The flag belongs to the row and not to the group, because a row can be filled again for another
// id and must not collect a touch handler each time.
struct GroupTab : Bound {
    Child<Control> tab{this, "."};
    Child<PictureBase> bg{this, "bg"};
    Child<Label> grouptxt{this, "grouptxt"};
    bool hasTouchHandler = false;
};

struct ServerCell : Bound {
    Child<Control> cell{this, "."};
    Child<Label> nametxt{this, "nametxt"}, numtxt{this, "numtxt"};
    Child<DisplayObject> select{this, "select"}, recommend{this, "recommend"};
    Child<DisplayObject> smooth{this, "smooth"}, hot{this, "hot"}, maintain{this, "maintain"}, full{this, "full"};

    void show(int id) {
        const auto& all = master().servers().serverList;
        // An unknown id gives a nameless, smooth entry instead of a failure. This happens with id
        // 0, the empty half of a line, which showServer hides.
        ServerEntry entry = valueIn(all, id, ServerEntry{.state = STATUS_SMOOTH});
        cell->touchEnabled = false;  // the button covers the whole cell
        nametxt->setString(entry.name);
        numtxt->setString("");
        select->setVisible(id == master().login().serverId);
        recommend->setVisible(entry.recommend);
        smooth->setVisible(entry.state == STATUS_SMOOTH);  // a closed server shows none of these marks
        hot->setVisible(entry.state == STATUS_HOT);
        maintain->setVisible(entry.state == STATUS_MAINTAIN);
        full->setVisible(entry.state == STATUS_FULL);
    }
};

}

void ServerUI::build() {
    constexpr int textServers = 130512, textFull = 130513, textBusy = 130514, textSmooth = 130515,
                  textMaintenance = 130516;
    titel->setString(lang(textServers));
    fulltxt->setString(lang(textFull));
    hottxt->setString(lang(textBusy));
    smoothtxt->setString(lang(textSmooth));
    maintaintxt->setString(lang(textMaintenance));
    close->adjustTouchBox(40);
    close->setAnchorPointInplace(0.5f, 0.5f);
    close->setButtonPressEffectType(PressEffect::smaller);
    server->setTopInterval(0, Refresh::later);
    server->setItemInterval(0, Refresh::later);
}

// The title has usually loaded the server list already.
void ServerUI::onShow() {
    if (!master().servers().serverList.empty()) return showAll();
    // The screen may be closed before the list arrives, hence the weak reference.
    Servers::requestServerList([self = WeakRef<ServerUI>(this)] {
        if (self) self->showAll();
    });
}

void ServerUI::showAll() {
    // selectGroup returns early if the group stays the same. Setting 0, which is neither of the
    // two ids below, makes sure that the lists are drawn.
    group_ = 0;
    selectGroup(master().servers().historyServerList.empty() ? GROUP_RECOMMEND : GROUP_HISTORY);
}

static std::string groupName(int id) {
    constexpr int textPlayedBefore = 68012, textRecommended = 68013;
    if (id == GROUP_HISTORY) return lang(textPlayedBefore);
    // Any other id must be a key of serverGroupList.
    return id == GROUP_RECOMMEND ? lang(textRecommended) : master().servers().serverGroupList[id];
}

static void lightUpUnderTheFinger(Control& tab) {
    tab.on<Event::TouchEvent>([&tab](const Event::TouchEvent& event) {
        // Movement leaves the highlight as it is, and any other phase after the beginning takes it
        // away.
        if (event.touch.etype == TouchPhase::began) tab.shader(Shader::SHADER_TYPE_HIGHLIGHT);
        else if (event.touch.etype != TouchPhase::moved) tab.shader();
    });
}

void ServerUI::showGroups() {
    std::vector<int> ids{GROUP_HISTORY, GROUP_RECOMMEND};
    // Each id goes in right behind the two fixed groups, which reverses the order: groups 1, 2, 3
    // become -1, -2, 3, 2, 1.
    for (const auto& [id, name] : master().servers().serverGroupList) ids.insert(ids.begin() + 2, id);
    fill(*group, ids, [this](GroupTab& row, int id, int) {
        row.grouptxt->setString(groupName(id));
        row.grouptxt->setFontColor(ink::ofTab(id == group_));
        row.bg->setState(id == group_ ? "down" : "normal");
        row.tab->touchChildren = false;
        if (!row.hasTouchHandler) {
            row.hasTouchHandler = true;
            lightUpUnderTheFinger(*row.tab);
        }
        // Unlike the highlight, this is set on each fill, because the row may now stand for
        // another group.
        onTap(*row.tab, [this, id] { selectGroup(id); });
    }, {.jumpToTop = false});
}

// The history keeps its stored order. Other groups are reversed by inserting at the front, so
// matching ids 1, 2, 3 come out as 3, 2, 1.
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
    if (group_ == id) return;
    // Both calls below read group_, so it has to be set before them.
    group_ = id;
    showGroups();
    showServers();
}

struct ServerLine : Bound {
    Child<Control> left{this, "server1"}, right{this, "server2"};
    Child<Button> leftButton{this, "serverbtn1"}, rightButton{this, "serverbtn2"};
};

void ServerUI::showServers() {
    std::vector<int> ids = serversOf(group_);
    std::vector<std::pair<int, int>> lines;
    for (std::size_t i = 0; i < ids.size(); i += 2) lines.emplace_back(ids[i], i + 1 < ids.size() ? ids[i + 1] : 0);
    fill(*server, lines, [this](ServerLine& line, std::pair<int, int> two, int) {
        showServer(*line.left, *line.leftButton, two.first);
        showServer(*line.right, *line.rightButton, two.second);
    });
}

void ServerUI::showServer(Control& cell, Button& button, int id) {
    // Visibility is set in both cases, as a cell that was hidden for an empty half may later have
    // to show a server.
    cell.setVisible(id != 0);
    button.setVisible(id != 0);
    button.onClick = [this, id] { selectServer(id); };
    rowOf<ServerCell>(cell).show(id);
}

// Refuses unknown, resting and full servers and stays open, so that the player can take another. A
// closed server can be chosen here, but LoginUI::checkServer turns it down after the tap on start.
void ServerUI::selectServer(int id) {
    constexpr int textChooseServer = 68017, textTakeAnother = 68024, textFullTakeAnother = 68025;
    auto* entry = findIn(master().servers().serverList, id);
    if (!entry) return showTipsOnlyConfirm(lang(textChooseServer));
    if (entry->state == STATUS_MAINTAIN) return showTipsOnlyConfirm(lang(textTakeAnother));
    if (entry->state == STATUS_FULL) return showTipsOnlyConfirm(lang(textFullTakeAnother));
    // The id must be stored before the redraw, which places the selection mark by it, and before
    // the event, on which LoginUI shows the chosen server again.
    master().login().serverId = id;
    showServers();
    eventBus().dispatch(Event::ServerChange{});
    closeUI();
}
