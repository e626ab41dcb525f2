#pragma once
// The words that layout files define: macros, text styles and colours. A macro's body may use other macros. Its
// first line gets the size, position and style of the macro's use, and its name unless the body contains $name.

#include "content/layout/Words.h"

#include <functional>

namespace content::layout {

// A line with expanded macros, divided into texts, settings and plain words.
struct Element {
    Place place;
    std::string name, kind;
    std::string written;  // the kind before macros are expanded
    std::vector<std::string> texts, words;
    std::map<std::string, std::string> settings;  // also "width" and "height"
    std::vector<Element> below;
};

class Vocabulary {
public:
    // Words that a file doesn't define are looked up in the shared vocabulary.
    explicit Vocabulary(const Vocabulary* shared = nullptr) : shared_(shared) {}

    using Read = std::function<std::string(const std::string& file)>;
    // Takes `define`, `style`, `color` and `include` out of the entries, and returns the rest.
    std::vector<Entry> learn(std::vector<Entry> entries, const Read& read, Mistakes& mistakes);

    Element expand(const Entry& entry, Mistakes& mistakes) const;

    const std::vector<Word>* style(const std::string& name) const;
    std::string color(const std::string& name) const;  // "#rrggbb"; an unknown name gives ""

private:
    struct Parameter {
        std::string name;
        std::vector<std::string> choices;  // the first is the default; without any, it takes a quoted text
    };
    struct Macro {
        std::vector<Parameter> parameters;
        Entry body;
        bool placesName = false;  // the body says where the node's name goes
    };
    using Arguments = std::map<std::string, std::string>;
    struct Use {  // a use of a macro, while the macro's body is read
        const Arguments* arguments = nullptr;
        std::vector<Element>* content = nullptr;  // the lines indented below the use
        const Place* place = nullptr;             // errors are reported at the macro's use
        int depth = 0;                            // how many macros are nested
    };
    void define(const Entry& entry, Mistakes& mistakes);
    void include(const Entry& entry, const Read& read, Mistakes& mistakes);
    Element toElement(const Entry& entry, const Use& use, Mistakes& mistakes) const;
    std::vector<Element> below(const Entry& entry, const Use& use, Mistakes& mistakes) const;
    Element applied(Element element, int depth, Mistakes& mistakes) const;
    static Arguments argumentsOf(const Macro& macro, Element& use);
    const Macro* macro(const std::string& kind) const;

    const Vocabulary* shared_;
    std::map<std::string, Macro> macros_;
    std::map<std::string, std::vector<Word>> styles_;
    std::map<std::string, std::string> colors_;
    std::vector<std::string> openFiles_;  // included files that are being read
};

}
