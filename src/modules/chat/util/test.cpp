/*
 * Runs typed texts and server parameters through the chat's markup functions and compares what a
 * player would read. reading() shortens the markup, so that an expected text shows which parts
 * became links or emojis and which stayed plain. The last two tests tap links and check what the
 * game does. Each test creates its game object first, before the code under test uses master() or
 * the tables.
 */
#include "config/DupRow.h"
#include "core/dialogs/PlayerMenuUI.h"
#include "modules/chat/ChatServer.h"
#include "modules/chat/util/ChatLinks.h"
#include "modules/chat/util/ChatUtil.h"
#include "modules/item/Item.h"
#include "modules/master/Master.h"
#include "tests/TestGame.h"

using server::param::of;
using Kind = ChatParamType;

// As the player reads it: a link as [kind:words], an emoji as (f07).
static std::string reading(const std::string& markup) {
    std::string read;
    // value() throws if the text isn't valid markup, so broken markup fails the test as well.
    std::vector<RichTextElement> elements = parseMarkup(markup).value();
    for (const RichTextElement& element : elements) {
        if (element.type == "face") read += "(" + *element.attribute("src") + ")";
        else if (element.type != "font") read += "{" + element.type + "}";
        else if (element.attribute("touch")) read += "[" + *element.attribute("clicktype") + ":" + element.txt + "]";
        else read += element.txt;
    }
    return read;
}

// The cases mark the borders: "&07" and "&36" are emojis, while "&00", "&37" and the one-digit
// "&7" stay text. A position on an unknown map becomes plain words. One with a negative, missing
// or too large number stays as typed. Tags and "&lt;" typed by a player must be read back letter
// for letter.
TEST(ChatMarkup, OnlyEmojisAndPositionsOfPlayersBecomeMarkup) {
    TestClient game;
    const std::pair<std::string, std::string> cases[] = {
        {"好&07&36", "好(f07)(f36)"},
        {"&00&37&7&", "&00&37&7&"},
        {"来{pos;101;80;90}", "来[1:青岚谷(80,90)]"},
        {"{pos;9;1;2}", "未知之地(1,2)"},
        {"{pos;101;-1;2}{pos;101;1}{pos;101;99999999999;1}", "{pos;101;-1;2}{pos;101;1}{pos;101;99999999999;1}"},
        {"卖外挂&01", "卖**(f01)"},
        {"a\nb&lt;", "a b&lt;"},
        {"<font touch='1' clicktype='9' linkUrl='x'>点</font><img src='ui/a.png'/>",
         "<font touch='1' clicktype='9' linkUrl='x'>点</font><img src='ui/a.png'/>"},
    };
    for (const auto& [typed, shown] : cases) EXPECT_EQ(reading(ChatUtil::decodeChatContent(typed)), shown);
}

// At level 40 three digits stay visible, at 50 and 65 four, counted across the whole text. The
// player's own message (sender 1) isn't masked. In "&12345" the emoji's 12 isn't counted, which
// leaves three digits, within the limit. In "&好12345&" there is no emoji, so the fifth digit is
// masked.
TEST(ChatMarkup, DigitsOfOthersAreMaskedByLevel) {
    TestClient game;
    master().attributes().playerId = PlayerId(1);
    const std::tuple<int, int, std::string, std::string> cases[] = {
        {40, 2, "号12345678901", "号123********"}, {65, 2, "12号345678901", "12号34*******"},
        {40, 1, "12345678901", "12345678901"},     {50, 2, "&12345", "&12345"},
        {50, 2, "&好12345&", "&好1234*&"},         {40, 2, "12345{pos;1;2;3}", "12345{pos;1;2;3}"},
    };
    for (const auto& [level, sender, typed, shown] : cases) {
        // This is the reader's level, not the sender's.
        master().attributes().level = level;
        ChatVo message{.words = {typed}, .sender = {PlayerId(sender)}};
        ChatUtil::decodeChatContentNumber(message);
        // isLenNumber must be set exactly when the text was changed.
        EXPECT_EQ(message.words.content, shown);
        EXPECT_EQ(message.isLenNumber, typed != shown);
    }
}

// Most cases put two kinds into {0} and {1}. An unknown kind or activity gives no value, so the
// parameter after it moves up: after activity 33 the camp's name stands in {1}. Function 21 gives
// an empty value instead and keeps its place.
TEST(ChatMarkup, EachKindOfParameterFillsItsPlaceholders) {
    TestGame game(1);
    // Read from the table, so that the expected words follow the game's data.
    const DupRow& story = conf::duplicate().at(3001);
    // A name with a tag, an emoji, a position and a placeholder. It must come out unchanged
    // wherever it is inserted as a text or name.
    const std::string trick = "<br/>&07{pos;101;1;1}{1}";
    const std::pair<std::vector<ChatParam>, std::string> cases[] = {
        {{of(Kind::player, 5, "s1.李白"), of(Kind::item, 7170001)}, "[2:李白]|[5:强化石]|{10}"},
        {{of(Kind(2)), of(Kind::systemSendName, 5, "李白", 30, 1)}, "[43:李白]|{1}|{10}"},
        {{of(Kind::player, 5, "测试"), of(Kind::item, 9010105, 1, 3)}, "测试|[11:紫金冠]|{10}"},
        {{of(Kind::item, 42), of(Kind::coordinate, 101, 1, 2)}, "神秘之物|[4:前往]|{10}"},
        {{of(Kind::arrowTowerLv, 2), of(Kind::string, "x")}, "初级箭塔|中级箭塔|{10}"},
        {{of(Kind::funOpenLink, 21), of(Kind::funOpenLink, 18)}, "|[12:前往喂养]|{10}"},
        {{of(Kind::joinActivity, 5), of(Kind::joinActivity, 33), of(Kind::campName, 2)}, "[22:前往]|沉璧阁|{10}"},
        {{of(Kind::attackCityTime, 1714567500), of(Kind::huSongItem, 4)}, "5月1日 20:45-21:15|踏雪郡主|{10}"},
        {{of(Kind::unionCall, 1, 111, 3, 4), of(Kind::huSongProtect2)}, "[46:断云岭(3,4)]|[6:前往护驾]|{10}"},
        {{of(Kind::rune, 32010001, 0, 0, 0, 0, 0, 0, 0, 1, 50, 9, 3), of(Kind::dup), of(Kind::joinMutilDup, 3001, 4)},
         "[5:" + Item::getItemName(32010001) + "]|" + story.name + "(" + std::to_string(story.enter_lev) + "级)|{10}"},
        {{of(Kind::markup, "<br/>&07"), of(Kind::sendFlower)}, "{br}(f07)|[19:我也要送花]|{10}"},
        {{of(Kind::otherPlayer, 5, "李白"), of(Kind::moreMarkup, "<br/>")}, "[2:李白]|{br}|{10}"},
        {{of(Kind::huSongProtect), of(Kind::treasureCoordinate, 101, 1, 2, 3)}, "[7:前往护驾]|[14:前往]|{10}"},
        {{of(Kind::shoneCarLv, 60, 2)}, "初级石车|中级石车|{10}"},
        {{of(Kind::guildMineReqHelp, 1), of(Kind::unionJob, 0, -1)}, "青铜矿|" + lang(50160001) + "|{10}"},
        {{of(Kind::string, trick), of(Kind::monsterName, trick)}, trick + "|" + trick + "|{10}"},
        {{of(Kind::player, 5, trick), of(Kind::guild, 0, trick)}, "[2:" + trick + "]|" + trick + "|{10}"},
    };
    // {10} lies beyond the ten values that are filled in, so it must still be there.
    for (const auto& [params, shown] : cases)
        EXPECT_EQ(reading(ChatUtil::parseParamList("{0}|{1}|{10}", params)), shown);
}

// Taps the first element, so the link has to stand at the start of the text.
static void tap(const std::string& link) { ChatUtil::linkClickHandler(parseMarkup(link).value().at(0), {400, 400}); }

TEST(ChatMarkup, AnExpiredLinkDoesNothing) {
    TestGame game;
    std::string old = ChatUtil::link(ClickType::PLAYER, "甲", ChatSender{PlayerId(7)});
    // With the old link this makes 500, and the old one must still work. The one created further
    // down is the 501st and pushes it out.
    for (int i = 0; i < 499; ++i) ChatUtil::link(ClickType::PLAYER, "乙", ChatSender{PlayerId(8)});
    tap(old);
    EXPECT_EQ(getCurPlayerId(), PlayerId(7));
    // Without closing the menu, player 7 would still be the current one, and the last check
    // couldn't tell whether the second tap did something.
    uiManager().closeUI(Screen::PlayerMenuUI);
    ChatUtil::link(ClickType::PLAYER, "乙", ChatSender{PlayerId(8)});
    tap(old);
    EXPECT_EQ(getCurPlayerId(), PlayerId::None);
}

TEST(ChatMarkup, UnreachablePositionsAreRefused) {
    TestGame game;
    tap(ChatUtil::decodeChatContent("{pos;3001;500;500}"));
    tap(ChatUtil::decodeChatContent("{pos;1900;500;500}"));
    // One message for each refused tap, in the order of the taps.
    EXPECT_EQ(game.said(), list(lang(86619), lang(6370)));
    for (int level : {1, 90}) {  // on foot, and flying
        game.player.setLevel(level);
        game.run(0.1);
        // The map exists but the point lies far outside it. The tap may move the player, but not
        // out to that point.
        tap(ChatUtil::decodeChatContent("{pos;101;2000000000;2000000000}"));
        tap(ChatUtil::decodeChatContent("{pos;102;2000000000;0}"));
        game.run(1);
    }
    // Measured after both rounds, so neither walking nor flying may have carried the player away.
    EXPECT_LT(game.player.where().at.length(), 10000);
}
