/*
 * Turns the markup of a rich text into a flat list of elements, in their order. One Parser eats
 * the text from the front: a step that succeeds removes what it has read from `rest`, so the steps
 * follow the order of the markup. parseMarkup() loops over the top level, element() goes on to the
 * matching end tag, and tag() and text() read the pieces. One error gives up the whole text.
 */
#include "core/utils/Markup.h"

#include <charconv>

namespace {

bool isBlank(char c) { return c == ' ' || c == '\t' || c == '\n' || c == '\r'; }
bool isName(char c) {
    return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '_' || c == '-';
}

struct Parser {
    std::string_view rest;

    // On a mismatch `rest` stays as it was, so callers can try one mark after another.
    bool take(std::string_view expected) {
        if (!rest.starts_with(expected)) return false;
        rest.remove_prefix(expected.size());
        return true;
    }
    void blanks() {
        while (!rest.empty() && isBlank(rest.front())) rest.remove_prefix(1);
    }
    std::string_view name() {
        std::size_t end = 0;
        while (end < rest.size() && isName(rest[end])) ++end;
        std::string_view found = rest.substr(0, end);
        rest.remove_prefix(end);
        return found;
    }

    // Reads the text up to one of the marks. Entities become characters; a lone "&" stays.
    std::string text(std::string_view marks) {
        static constexpr std::pair<std::string_view, char> entities[] = {
            {"&lt;", '<'}, {"&gt;", '>'}, {"&amp;", '&'}, {"&apos;", '\''}, {"&quot;", '"'}};
        std::string result;
        // Marks are looked for before entities are replaced, so "a&lt;b" is one text, "a<b". The
        // result isn't decoded again: "&amp;lt;" gives "&lt;".
        while (!rest.empty() && marks.find(rest.front()) == marks.npos) {
            auto* entity = findIf(entities, [this](auto& one) { return rest.starts_with(one.first); });
            result += entity ? entity->second : rest.front();
            rest.remove_prefix(entity ? entity->first.size() : 1);
        }
        return result;
    }

    enum class Tag { wrong, open, selfClosing };

    Tag tag(RichTextElement& element) {  // called after the tag's "<"
        element.type = name();
        if (element.type.empty()) return Tag::wrong;
        for (;;) {
            blanks();
            if (take("/>")) return Tag::selfClosing;
            if (take(">")) return Tag::open;
            std::string key(name());
            blanks();
            if (key.empty() || !take("=")) return Tag::wrong;
            blanks();
            // Remembered before it is taken, because the value has to end with the same quote. The
            // other kind may stand inside.
            std::string_view quote = rest.substr(0, 1);
            if (!take("'") && !take("\"")) return Tag::wrong;
            // If a name comes twice, the later value wins.
            element.attributes[key] = text(quote);
            if (!take(quote)) return Tag::wrong;
        }
    }

    // Reads an element. Its text is the first one directly inside; inner elements are skipped.
    bool element(RichTextElement& element) {
        if (Tag own = tag(element); own != Tag::open) return own == Tag::selfClosing;
        // The names of the elements that are still open, outermost first. An end tag must match
        // the last one.
        for (std::vector<std::string> open{element.type}; !open.empty();) {
            std::string words = text("<");
            // Only an empty text is filled: "<font>a<br/>b</font>" gives "a", but
            // "<font><br/>b</font>" gives "b".
            if (open.size() == 1 && element.txt.empty()) element.txt = std::move(words);
            if (take("</")) {
                if (name() != open.back()) return false;
                blanks();
                if (!take(">")) return false;
                open.pop_back();
                continue;
            }
            RichTextElement within;
            // text() stops at "<" or at the end, so if take() fails here, the text ended before
            // the element did.
            Tag found = take("<") ? tag(within) : Tag::wrong;
            if (found == Tag::wrong) return false;
            if (found == Tag::open) open.push_back(std::move(within.type));
        }
        return true;
    }
};

}

std::optional<std::vector<RichTextElement>> parseMarkup(std::string_view text) {
    Parser parser{text};
    std::vector<RichTextElement> elements;
    while (!parser.rest.empty()) {
        RichTextElement element{.type = "font"};
        if (parser.take("<")) {
            if (!parser.element(element)) return std::nullopt;
        } else {
            // At least one character is read here, since `rest` isn't empty and doesn't start with
            // "<". So the loop ends.
            element.txt = parser.text("<");
        }
        elements.push_back(std::move(element));
    }
    return elements;
}

float RichTextElement::number(std::string_view name, float otherwise) const {
    const std::string* text = attribute(name);
    if (!text) return otherwise;
    float value = otherwise;
    auto [end, error] = std::from_chars(text->data(), text->data() + text->size(), value);
    // Characters after the number are ignored: "12px" gives 12. The check for finite values is
    // needed because from_chars also accepts "inf" and "nan".
    return error == std::errc() && std::isfinite(value) ? value : otherwise;
}
