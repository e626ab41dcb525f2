/*
 * Sets up a running game with two players and drives the chat window as a user would, by taps and
 * typing. The second player has no window: she acts through her own connection or by requests
 * straight to the server. Most steps end in run(), which lets the game go on for a while, so that
 * messages and animations have arrived before a test looks at the result. The widgets are found by
 * their paths, so the helpers depend on the names in the layout.
 */
#pragma once
// For tests: the main screen, and a second player with her own connection. Paths start in the chat window.

#include "core/ui/Helpers.h"
#include "modules/bag/BagFixture.h"
#include "modules/chat/ChatInfo.h"
#include "modules/chat/ChatInterface.h"
#include "modules/chat/ChatServer.h"
#include "protocol/MapProtocol.h"
#include "tests/Peer.h"

using testing::Contains;
using testing::HasSubstr;
using testing::Not;

struct ChatGame : ItemGame {
    server::Player& other = *server.create(server.store.account("other"), "故人", SEX_WOMAN);
    std::optional<Peer> peer;  // while she is online

    ChatGame() {
        player.setLevel(45);
        other.setLevel(45);
        otherEnters();
        run(0.2);
    }
    // Also used to come back after otherLeaves(): emplace() makes a new connection for the same
    // player, and the map is entered only once the session belongs to her.
    void otherEnters() {
        server.enter(*peer.emplace(server).session, other);
        peer->send(CS_MAP_ENTER{});
    }
    void otherLeaves() {
        // The game runs on between the drop and the reset, so the peer and its session still exist
        // while the server deals with her leaving.
        server.drop(*peer->session);
        run(0.1);
        peer.reset();
    }
    void otherSays(ServerChannel channel, const std::string& text) { other.ask(CS_SEND_CHAT{channel, {text}}); }
    void joinGuild() {
        // Any shared id would do, as long as both players get the same one.
        for (server::Player* one : {&player, &other}) one->set(UPDATE_GUILID_ID, 7);
        run(0.1);
    }

    void openChat(ChannelType channel) {
        run(0.7);
        press("bottommid/chat/chat");
        run(0.4);
        // The window is expected to open on the world channel, so that tab needs no tap.
        if (channel != ChannelType::WORLD) tapTab(channel);
        run(0.5);
    }
    // The tabs are named by the numeric value of their channel.
    void tapTab(ChannelType channel) { touch("channeltab/" + std::to_string(int(channel))); }
    void touch(const std::string& path) {
        hand.tap("ChatUI/" + path);
        run(0.1);
    }
    void typeAndSend(const std::string& text) {
        touch("input/defaultInput/txtinputbgEditBox");
        hand.type(text);
        touch("input/defaultInput/send");
        run(0.2);
    }

    template <class Widget = Control> Widget& part(const std::string& path) const {
        // Throws if the widget has another type than the one asked for, which ends the test at the
        // wrong path.
        return dynamic_cast<Widget&>(hand.find("ChatUI/" + path));
    }
    bool sees(const std::string& path) const { return hand.find("ChatUI/" + path).isShown(); }
    std::string chatText(const std::string& path) const { return text("ChatUI/" + path); }
    int rowCount(const std::string& list) const { return part<ListView>("conent/" + list).getItemNum(); }
    std::string lastRow(const std::string& list) const {
        // Rows are named from item1 on, so the row count is also the number of the last one. The
        // list must not be empty.
        return "conent/" + list + "/inner/item" + std::to_string(rowCount(list));
    }

    // Taps the link with these words in a text's first line.
    void tapLink(const std::string& path, const std::string& words) {
        RichText& text = part<RichText>(path);
        // Tries points from left to right, 8 apart and 12 below the top edge, until one hits the
        // wanted link. In a text 100 wide these are x = 4, 12, 20 and so on up to 92. A part of
        // the link's words is enough.
        for (float x = 4; x < text.getContentSize().width; x += 8) {
            Vec2 at = text.convertToWorldSpace({x, text.getContentSize().height - 12});
            if (linkAt(text, at).find(words) == std::string::npos) continue;
            return hand.tap(std::to_string(int(at.x)) + "," + std::to_string(int(at.y)));
        }
        fail("no link " + words + " in " + text.getString());
    }

private:
    static std::string linkAt(RichText& shown, Vec2 at) {
        // Finds the link at a point without following it: the touch goes to a copy with the same
        // skin and text, whose onClick just notes the words. The result is empty if there is no
        // link.
        auto twin = create<RichText>(shown.getSkin());  // without its listeners
        twin->setVerticalAlignment(engine::VAlign::middle);
        twin->setString(shown.getString());
        twin->setPosition(0, 0);
        std::string words;
        twin->onClick = [&](const RichTextElement& link) { words = link.txt; };
        for (TouchPhase phase : {TouchPhase::began, TouchPhase::ended}) {
            // The copy has no parent and sits at 0, 0, so the point is given relative to the shown
            // text.
            TouchRecord touch{phase, shown.convertToNodeSpace(at)};
            twin->touch(touch);
        }
        twin->clear();
        return words;
    }
};
