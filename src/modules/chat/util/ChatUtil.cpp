/*
 * Turns the text of chat messages into markup and shortens it for the main screen. decodeCodes()
 * walks through a text, replaces codes for positions and emojis, and hands the words between them
 * to a callback: typed words are filtered and escaped, system words stay as they are.
 * getRolePosSendStr() writes the code that takePosition() reads, so the two must keep the same
 * format. decodeChatContentNumber() works on the raw content, where codes are still codes.
 */
#include "modules/chat/util/ChatUtil.h"

#include "config/SceneRow.h"
#include "core/utils/Common.h"
#include "modules/chat/ChatInterface.h"
#include "modules/chat/util/ChatLinks.h"
#include "modules/master/Master.h"
#include "modules/public/SensitiveFilter.h"
#include "modules/sceneProxy/SceneProxyInterface.h"
#include "platform/base/Utf8.h"
#include "protocol/PlayerProtocol.h"

#include <charconv>
#include <fmt/format.h>

static constexpr std::string_view positionStart = "{pos;";
static constexpr int textUnknownPlace = 50115003, textVoiceMessage = 50115004;

static bool isDigit(char c) { return c >= '0' && c <= '9'; }

// ---- codes for positions and emojis. The take...() functions remove a code from the front of the text.

static std::optional<PlaceLink> takePosition(std::string_view& text) {
    // "{pos;12;340;560}" gives mapId 12, xPos 340 and yPos 560. Each number is paired below with
    // the mark that must follow it.
    if (!text.starts_with(positionStart)) return {};
    std::string_view rest = text.substr(positionStart.size());
    PlaceLink place;
    for (auto [number, mark] : {std::pair(&place.mapId, ';'), {&place.xPos, ';'}, {&place.yPos, '}'}}) {
        // std::from_chars would accept a minus sign, so the first character is checked to allow
        // digits only.
        if (rest.empty() || !isDigit(rest.front())) return {};
        auto [end, error] = std::from_chars(rest.data(), rest.data() + rest.size(), *number);
        rest.remove_prefix(std::size_t(end - rest.data()));
        // A number too big for an int also ends here, as std::from_chars reports it as an error.
        if (error != std::errc() || !rest.starts_with(mark)) return {};
        rest.remove_prefix(1);
    }
    // `text` changes only on success. After a failure the caller can try another code at the same
    // place or treat the character as a word.
    text = rest;
    return place;
}

static std::optional<int> takeFace(std::string_view& text) {
    // Exactly two digits belong to the code, so emoji 5 is written 05 and a third digit stays in
    // the text.
    if (text.size() < 3 || text[0] != ChatDefine::FaceCharacter || !isDigit(text[1]) || !isDigit(text[2])) return {};
    int number = (text[1] - '0') * 10 + (text[2] - '0');
    if (number < 1 || number > ChatDefine::MAX_FACE_NUM) return {};
    text.remove_prefix(3);
    return number;
}

static Markup positionLink(const PlaceLink& place) {
    const SceneRow* map = conf::scene().find(place.mapId);
    std::string name = fmt::format("{}({},{})", map ? map->name : lang(textUnknownPlace), place.xPos, place.yPos);
    // Without a known map the link would lead nowhere, so the place is shown as plain text.
    return map ? ChatUtil::link(ClickType::POS, name, place) : escapeMarkup(name);
}

static std::optional<std::string> takeCode(std::string_view& text) {
    if (std::optional<PlaceLink> place = takePosition(text)) return positionLink(*place);
    std::optional<int> face = takeFace(text);
    if (!face) return {};
    // getMainUIChatItemStr() searches for scale='1' in just this spelling to shrink emojis. Change
    // both together.
    return fmt::format("<face src='{}{:02}' scale='1'></face>", ChatDefine::FaceSrcCharacter, *face);
}

// Codes become markup. The text between them goes through `showWords`.
static Markup decodeCodes(std::string_view text, std::string (*showWords)(std::string)) {
    Markup shown;
    std::string words;
    while (!text.empty()) {
        if (std::optional<std::string> code = takeCode(text)) {
            // Words collected so far go out before the code, which keeps the order: "hi", a code
            // and "yo" become showWords("hi"), the link, and, after the loop, showWords("yo").
            // Collecting them lets the callback see whole words instead of single bytes.
            shown += showWords(std::exchange(words, {})) + *code;
        } else {
            words += text.front();
            text.remove_prefix(1);
        }
    }
    shown += showWords(words);
    return shown;
}

Markup ChatUtil::decodeChatContent(std::string_view typed) {
    return decodeCodes(typed, [](std::string words) -> std::string {
        // The parameter is unsigned because, where char is signed, the bytes of Chinese characters
        // are negative and would all turn into spaces.
        std::ranges::replace_if(words, [](unsigned char c) { return c < ' '; }, ' ');  // players can't add line breaks
        // The filter comes first so that it sees the words as typed, without escapes in them.
        return escapeMarkup(sensitiveFilter().filterSensitiveWord(words));
    });
}

Markup ChatUtil::decodeSystemContent(std::string_view markup) {
    // Tags in the words take effect, so text typed by players belongs in decodeChatContent().
    return decodeCodes(markup, [](std::string words) { return words; });
}

std::string ChatUtil::getRolePosSendStr() {
    Vec2 at = sceneProxy().getPlayerPosition().value_or(Vec2{});
    // The casts drop fractions, as the reader takes whole numbers: map 12 at 340.7, 560.2 gives
    // "{pos;12;340;560}". The "}}}" in the format is a placeholder's end and one literal brace.
    return fmt::format("{}{};{};{}}}", positionStart, master().getCurMapId(), int(at.x), int(at.y));
}

static bool holdsPosition(std::string_view text) {
    for (; !text.empty(); text.remove_prefix(1)) {
        if (takePosition(text)) return true;
    }
    return false;
}

void ChatUtil::decodeChatContentNumber(ChatVo& message) {
    std::string& text = message.words.content;
    // Stars in place of digits would destroy a position code, so a message that has one is left
    // whole.
    if (message.isSelfSend() || holdsPosition(text)) return;
    // Level 30 counts as 50 and allows 50 / 10 - 2 = 3 digits; level 87 allows 6. Digits beyond
    // that become stars, counted over the whole message.
    std::int64_t allowed = std::max<std::int64_t>(master().attributes().level, 50) / 10 - 2;
    for (std::size_t at = 0; at < text.size(); ++at) {
        if (text[at] == ChatDefine::FaceCharacter) {
            // skips two characters, perhaps an emoji's number
            at += utf8::offset(std::string_view(text).substr(at + 1), 2);
        } else if (isDigit(text[at]) && --allowed < 0) {
            text[at] = '*';
            message.isLenNumber = true;
        }
    }
}

// ---- the line on the main screen

bool ChatUtil::channelHasName(const ChatVo& message) {
    using enum ChannelType;
    return !message.isSystem && Common::IsInList(std::array{WORLD, GUILD, SCENE, UNION}, message.channel);
}

// `text` follows a "u". If it begins like " = '2'", returns the length of that, else 0.
static std::size_t underlineValueLength(std::string_view text) {
    std::size_t sign = text.find_first_not_of(' ');
    if (sign == text.npos || text[sign] != '=') return 0;
    std::size_t quote = text.find_first_not_of(' ', sign + 1);
    if (quote == text.npos || text[quote] != '\'') return 0;
    // For " = '2'" the sign is at 1, the quote at 3 and the end at 5, so the length is 6. An empty
    // value between the quotes is accepted too.
    std::size_t end = text.find_first_not_of("0123456789", quote + 1);
    return end != text.npos && text[end] == '\'' ? end + 1 : 0;
}

Markup ChatUtil::removeUnderLine(std::string markup) {
    // After an erase, `at` stays, because the text behind has moved up to it. The extra 1 in the
    // erased length is the "u" itself.
    for (std::size_t at = 0; (at = markup.find('u', at)) != markup.npos;) {
        if (std::size_t length = underlineValueLength(std::string_view(markup).substr(at + 1)))
            markup.erase(at, length + 1);
        else ++at;
    }
    return Markup(std::move(markup));
}

Markup ChatUtil::getMainUIChatItemStr(const ChatVo& message) {
    constexpr std::string_view fullSize = "scale='1'", smaller = "scale='0.7'";
    std::string line;
    if (channelHasName(message)) line = getColorTxt(nameColor, message.sender.name + "：");
    if (message.isVoice()) line += lang(textVoiceMessage, message.words.voiceTime);
    line += message.content;
    // The search can start again at the same place, since the smaller scale doesn't contain the
    // text searched for.
    for (std::size_t at = 0; (at = line.find(fullSize, at)) != line.npos;) line.replace(at, fullSize.size(), smaller);
    return removeUnderLine(std::move(line));
}
