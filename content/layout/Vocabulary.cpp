/*
 * Learns the definitions in layout sources (macros, styles, colours, includes) and expands entries
 * into elements that no longer use macros. learn() has to run first: it fills the tables and
 * returns the entries that aren't definitions, which expand() then takes one at a time.
 * toElement() sorts the words of a line, below() does the same for the lines under it, and
 * applied() replaces an element by its macro's body until its kind is no macro. A name that this
 * vocabulary doesn't know is looked up in the shared one.
 */
#include "content/layout/Vocabulary.h"

#include "platform/base/Number.h"

#include <algorithm>
#include <cctype>
#include <utility>

namespace content::layout {

namespace {

bool digit(char letter) { return letter >= '0' && letter <= '9'; }

// Puts a macro's arguments in place of their names, such as $icon. `unknown` gets names that the macro doesn't have.
template <class Unknown>
std::string filled(const std::string& text, const std::map<std::string, std::string>* arguments, Unknown unknown) {
    // Outside a macro there are no arguments, and a "$" stays as it is.
    if (!arguments || text.find('$') == std::string::npos) return text;
    std::string out;
    for (std::size_t i = 0; i < text.size();) {
        if (text[i] != '$') {
            out += text[i++];
            continue;
        }
        // A name ends at the first character that is neither letter nor digit: with icon=sword,
        // "$icon_big" becomes "sword_big". An unknown name leaves nothing behind.
        std::size_t end = ++i;
        while (end < text.size() && std::isalnum(static_cast<unsigned char>(text[end]))) ++end;
        const std::string name = text.substr(i, end - i);
        if (auto* found = findIn(*arguments, name)) out += *found;
        else unknown(name);
        i = end;
    }
    return out;
}

bool speaksOf(const Entry& entry, std::string_view word) {
    for (const Word& own : entry.words)
        if (own.text.find(word) != std::string::npos) return true;
    return std::any_of(entry.below.begin(), entry.below.end(),
                       [&](const Entry& below) { return speaksOf(below, word); });
}

// "equip1..8" stands for eight nodes.
std::vector<std::string> namesOf(const std::string& name) {
    std::size_t dots = name.find(".."), first = dots;
    if (dots == std::string::npos) return {name};
    while (first > 0 && digit(name[first - 1])) --first;
    // In "equip1..8" the digits before the dots give 1 and the rest gives 8. Without two numbers,
    // or with a span above 999, the name is kept as written. "equip8..1" gives no names at all,
    // which below() reports.
    std::optional<int> from = numberIn<int>(std::string_view(name).substr(first, dots - first));
    std::optional<int> to = numberIn<int>(std::string_view(name).substr(dots + 2));
    if (!from || !to || *to - *from > 999) return {name};
    std::vector<std::string> names;
    for (int i = *from; i <= *to; ++i) names.push_back(name.substr(0, first) + std::to_string(i));
    return names;
}

// "340x56", "340x" or "x56"
bool isSize(const std::string& word) {
    // The first character that isn't part of a number must be the "x" itself, so "box" is no size;
    // a lone "x" is too short.
    std::size_t x = word.find('x');
    return x != std::string::npos && word.size() > 1 && word.find_first_not_of("0123456789.") == x &&
           word.find_first_not_of("0123456789.", x + 1) == std::string::npos;
}

bool isColor(const std::string& text) {  // "#rrggbb"
    return text.size() == 7 && text[0] == '#' &&
           text.find_first_not_of("0123456789abcdefABCDEF", 1) == std::string::npos;
}

}

// Works from top to bottom, and a later definition replaces an earlier one of the same name. The
// returned entries keep their order.
std::vector<Entry> Vocabulary::learn(std::vector<Entry> entries, const Read& read, Mistakes& mistakes) {
    std::vector<Entry> rest;
    for (Entry& entry : entries) {
        const std::string& kind = entry.words[0].text;
        bool known = kind == "define" || kind == "style" || kind == "color" || kind == "include";
        if (!known) {
            rest.push_back(std::move(entry));
        } else if (entry.words.size() < 2) {
            mistakes.add(entry.place, kind + " needs a name");
        } else if (kind == "color") {
            for (std::size_t i = 1; i < entry.words.size(); ++i) {
                const Word& word = entry.words[i];
                if (isColor(word.text)) colors_[word.key] = word.text;
                else mistakes.add(entry.place, "a colour is given as name=#rrggbb, not \"" + word.text + "\"");
            }
        } else if (kind == "style") {
            styles_[entry.words[1].text] = {entry.words.begin() + 2, entry.words.end()};
        } else if (kind == "define") {
            define(entry, mistakes);
        } else {
            include(entry, read, mistakes);
        }
    }
    return rest;
}

void Vocabulary::include(const Entry& entry, const Read& read, Mistakes& mistakes) {
    const std::string& file = entry.words[1].text;
    // openFiles_ holds the chain of files being read, not all that were ever read: including a
    // file twice in a row is allowed, but a file that leads back to itself is reported.
    if (contains(openFiles_, file)) return mistakes.add(entry.place, file + " includes itself");
    openFiles_.push_back(file);
    std::string text;
    try {
        text = read(file);
    } catch (const SourceError& error) {
        // Gives the error the place of the include line, where the wrong file name stands.
        throw SourceError(*entry.place.file, entry.place.line, error.what());
    }
    // Goes through learn() again, so the file's definitions land in the same tables and it may
    // include others.
    for (const Entry& screen : learn(readEntries(file, text, mistakes), read, mistakes)) {
        mistakes.add(screen.place, "only definitions can be included");
    }
    openFiles_.pop_back();
}

void Vocabulary::define(const Entry& entry, Mistakes& mistakes) {
    if (entry.below.size() != 1) return mistakes.add(entry.place, "a macro's body is one line, with others below it");
    Macro macro;
    for (std::size_t i = 2; i < entry.words.size(); ++i) {
        const Word& word = entry.words[i];
        // A bare word is a parameter that takes a quoted text. "size=big/small" is one with
        // choices, the first of which is the default.
        if (word.key.empty()) macro.parameters.push_back({word.text, {}});
        else macro.parameters.push_back({word.key, split(word.text, '/')});
    }
    macro.body = entry.below[0];
    macro.placesName = speaksOf(macro.body, "$name");
    macros_[entry.words[1].text] = std::move(macro);
}

// Own definitions come before shared ones, so a file can replace a common macro for itself. Styles
// and colours follow the same rule.
const Vocabulary::Macro* Vocabulary::macro(const std::string& kind) const {
    auto* found = findIn(macros_, kind);
    return found ? found : shared_ ? shared_->macro(kind) : nullptr;
}

const std::vector<Word>* Vocabulary::style(const std::string& name) const {
    auto* found = findIn(styles_, name);
    return found ? found : shared_ ? shared_->style(name) : nullptr;
}

// Returns "" for a name that neither vocabulary knows.
std::string Vocabulary::color(const std::string& name) const {
    if (isColor(name)) return name;
    auto* found = findIn(colors_, name);
    return found ? *found : shared_ ? shared_->color(name) : "";
}

// Sorts words by their form: title: label 340x56 "Shop" gives the name "title", the kind "label",
// width 340, height 56 and one text. The order of the tests matters: an empty quoted text is still
// a text, while an empty bare word is dropped, and only a word before the kind can be the name.
Element Vocabulary::toElement(const Entry& entry, const Use& use, Mistakes& mistakes) const {
    Element element;
    // Elements from a macro's body carry the place where the macro is used, so that mistakes point
    // there. An unknown "$" name is reported at the body's own line instead.
    element.place = use.place ? *use.place : entry.place;
    for (const Word& word : entry.words) {
        std::string text = filled(word.text, use.arguments, [&](const std::string& name) {
            mistakes.add(entry.place, "this macro has no $" + name);
        });
        if (!word.key.empty()) element.settings[word.key] = std::move(text);
        else if (word.quoted) element.texts.push_back(std::move(text));
        else if (element.kind.empty() && text.ends_with(':')) element.name = text.substr(0, text.size() - 1);
        else if (text.empty()) continue;  // a parameter left out
        else if (element.kind.empty()) element.kind = std::move(text);
        else if (isSize(text)) {
            std::vector<std::string> sides = split(text, 'x');
            if (!sides[0].empty()) element.settings["width"] = sides[0];
            if (!sides[1].empty()) element.settings["height"] = sides[1];
        } else element.words.push_back(std::move(text));
    }
    if (element.kind.empty()) {
        mistakes.add(element.place, "what kind of thing is this? Expected \"name: kind words...\"");
    }
    return element;
}

std::vector<Element> Vocabulary::below(const Entry& entry, const Use& use, Mistakes& mistakes) const {
    std::vector<Element> elements;
    for (const Entry& child : entry.below) {
        // The line "content" in a macro's body stands for the elements written below its use. They
        // are moved out and the list is cleared, so a second "content" gets nothing and applied()
        // doesn't add them again.
        if (child.words[0].text == "content" && use.content) {
            std::move(use.content->begin(), use.content->end(), std::back_inserter(elements));
            use.content->clear();
            continue;
        }
        Element element = toElement(child, use, mistakes);
        // An empty value or "no" drops the element with everything below it. This lets a macro
        // leave out a part whose parameter wasn't given.
        if (auto when = element.settings.find("when"); when != element.settings.end()) {
            if (when->second.empty() || when->second == "no") continue;
            element.settings.erase(when);
        }
        // Expanded before the element's own macro is applied, because that macro may place these
        // elements as its content.
        element.below = below(child, use, mistakes);
        const std::vector<std::string> names = namesOf(element.name);
        if (names.empty()) mistakes.add(element.place, element.name + " counts down");
        for (const std::string& name : names) {
            Element one = element;
            one.name = name;
            elements.push_back(applied(std::move(one), use.depth, mistakes));
        }
    }
    return elements;
}

// Takes out of `use` whatever the parameters consume; what remains is for applied() to pass on to
// the body. A parameter is filled by its key first, otherwise by the next unused text or by a word
// among its choices.
Vocabulary::Arguments Vocabulary::argumentsOf(const Macro& macro, Element& use) {
    Arguments arguments;
    // The name moves to where the body says $name, so the body's outermost element doesn't get it
    // as well.
    if (macro.placesName) arguments["name"] = std::exchange(use.name, "");
    std::size_t text = 0;
    for (const Parameter& parameter : macro.parameters) {
        // Creates the argument even if nothing fills it, so that a parameter left out is empty and
        // not unknown.
        std::string& value = arguments[parameter.name];
        if (auto named = use.settings.find(parameter.name); named != use.settings.end()) {
            value = named->second;
            use.settings.erase(named);
        } else if (parameter.choices.empty()) {
            if (text < use.texts.size()) value = use.texts[text++];
        } else {
            value = parameter.choices[0];
            auto chosen = std::find_if(use.words.begin(), use.words.end(), [&](const std::string& word) {
                // A single choice is only a default: another value has to be given by key, and a
                // word equal to the default stays with the element.
                return parameter.choices.size() > 1 && contains(parameter.choices, word);
            });
            if (chosen == use.words.end()) continue;
            value = *chosen;
            use.words.erase(chosen);
        }
    }
    use.texts.erase(use.texts.begin(), use.texts.begin() + std::ptrdiff_t(text));
    return arguments;
}

// Loops because a macro's body may itself be of a macro's kind. `written` keeps the kind that the
// source used. `depth` is passed on to the elements below, so nesting counts as well as
// repetition.
Element Vocabulary::applied(Element element, int depth, Mistakes& mistakes) const {
    if (element.written.empty()) element.written = element.kind;
    while (const Macro* macro = this->macro(element.kind)) {
        // Ends the reading: a macro that holds itself twice would give a million million nodes.
        if (++depth > 40)
            throw SourceError(*element.place.file, element.place.line, "the macro " + element.kind + " holds itself");
        Arguments arguments = argumentsOf(*macro, element);
        Use use{&arguments, &element.below, &element.place, depth};
        Element body = toElement(macro->body, use, mistakes);
        body.below = below(macro->body, use, mistakes);
        // Adds what no "content" line has taken, after the body's own elements.
        std::move(element.below.begin(), element.below.end(), std::back_inserter(body.below));
        body.written = element.written;
        if (!element.name.empty()) body.name = element.name;
        if (!element.texts.empty()) body.texts = element.texts;
        // Has to come before the settings are merged: "fill" drops the body's width, but not one
        // given at the use.
        if (contains(element.words, "fill")) {
            body.settings.erase("width");
        }
        body.words.insert(body.words.end(), element.words.begin(), element.words.end());
        // The use wins over the body: a body of 340x56 used with "200x" becomes 200 wide and stays
        // 56 high.
        for (auto& [key, value] : element.settings) body.settings[key] = value;
        element = std::move(body);
    }
    return element;
}

// The entry itself is in no macro, so its "$" stay and a line "content" is an ordinary element.
Element Vocabulary::expand(const Entry& entry, Mistakes& mistakes) const {
    Use use;
    Element element = toElement(entry, use, mistakes);
    element.below = below(entry, use, mistakes);
    return applied(std::move(element), 0, mistakes);
}

}
