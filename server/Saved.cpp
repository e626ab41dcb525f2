/*
 * Turns the bytes of a saved record into bytes that the current types can read, field by field and
 * without building any values. The constructor splits the record and settles which shape it was
 * saved with, from its nameless entry or else from firstShape(). field() then compares the old and
 * the current type with fits() and has reshape() copy the bytes across, looking up the fields of
 * inner records by name.
 */
#include "server/Saved.h"

#include <algorithm>

namespace server {

// ---- shapes as text

std::string Shape::text() const {
    std::string text(1, kind);
    // Every field ends with a comma, also the last, and takeShape() counts on it. Initial values
    // are left out.
    for (const Shape& part : parts) text += kind == '(' ? part.name + ":" + part.text() + "," : part.text();
    return kind == '(' ? text + ")" : text;
}

static std::string_view takeTo(char end, std::string_view& text) {
    std::size_t length = text.find(end);
    require(length != text.npos, "a shape breaks off");
    std::string_view taken = text.substr(0, length);
    text.remove_prefix(length + 1);
    return taken;
}

// Takes exactly one shape off the front, so the caller goes on behind it. In "(id:n,title:s,)"
// each round takes a name, a shape and the comma, until ")" is next.
static Shape takeShape(std::string_view& text) {
    require(!text.empty(), "a shape breaks off");
    Shape shape{text.front()};
    text.remove_prefix(1);
    if (shape.kind == '*' || shape.kind == '?') shape.parts.push_back(takeShape(text));
    if (shape.kind != '(') return shape;
    while (!text.starts_with(')')) {
        std::string_view name = takeTo(':', text);
        shape.parts.push_back(takeShape(text));
        shape.parts.back().name = name;
        takeTo(',', text);
    }
    text.remove_prefix(1);
    return shape;
}

// ---- from the saved shape to the current one

const Shape* Shape::find(std::string_view field) const { return findIn(parts, field, &Shape::name); }

// An entry of a map, or a record with the same fields.
static bool isPair(const Shape& one) {
    return one.parts.size() == 2 && one.parts[0].name == "key" && one.parts[1].name == "value";
}

bool Shape::fits(const Shape& now) const {
    if (kind != now.kind) return false;
    if (kind != '(') return parts.empty() || parts[0].fits(now.parts[0]);
    if (!isPair(*this) && !isPair(now)) return true;
    // Reached if either is a pair: (key:n,value:n,) fits a record that adds stars:n, but not one
    // whose key is s. The values aren't compared, as reshape() judges each field itself.
    const Shape *key = find("key"), *keyNow = now.find("key");
    return key && keyNow && key->fits(*keyNow);
}

static void reshape(Reader& from, const Shape& was, const Shape& now, Writer& to, std::set<std::string>& changed) {
    std::size_t items = 0;
    if (was.kind == 'n') {
        to.number(from.number());
    } else if (was.kind == 'f' || was.kind == 'd') {
        to.bytes += from.take(was.kind == 'f' ? sizeof(float) : sizeof(double));
    } else if (was.kind == 's') {
        std::size_t length = from.length();
        to.number(length);
        to.bytes += from.take(length);
    } else if (was.kind == '?') {
        bool isThere = false;
        read(from, isThere);
        write(to, isThere);
        items = isThere;
    } else if (was.kind == '*') {
        to.number(items = from.length());
    } else {
        require(was.kind == '(', "a shape makes no sense");
        std::map<std::string_view, Writer> fields;
        for (const Shape& field : was.parts) {
            const Shape* current = now.find(field.name);
            bool fits = current && field.fits(*current);
            if (current && !fits) changed.insert(field.name);
            // A dropped or changed field is still read, with its own shape as the target, because
            // only this moves `from` to the next field.
            Writer passedOver;
            reshape(from, field, fits ? *current : field, fits ? fields[field.name] : passedOver, changed);
        }
        // Written in the current order. A field that is new or has changed its type gets its
        // initial bytes.
        for (const Shape& field : now.parts) {
            auto* found = findIn(fields, field.name);
            to.bytes += found ? found->bytes : field.initial;
        }
    }
    for (; items > 0; --items) reshape(from, was.parts[0], now.parts[0], to, changed);
}

SavedRecord::SavedRecord(std::string_view bytes, const SavedType& now) : now_(now) {
    require(!bytes.empty(), "nothing was saved");
    for (Reader in(bytes); !in.rest.empty();) {
        std::string name;
        read(in, name);
        read(in, fields_[name]);
    }
    auto stored = fields_.extract("");
    hasShape_ = bool(stored);
    std::string_view text = stored ? stored.mapped() : firstShape(now.name);
    if (!text.empty()) shape_ = text == now.text ? now.shape : takeShape(text);
}

std::optional<std::string> SavedRecord::field(std::string_view name, std::set<std::string>& changed) const {
    auto* found = findIn(fields_, name);
    const Shape *was = shape_.find(name), *current = now_.shape.find(name);
    if (!found) {
        // A shape from firstShape() may list fields that this record lacks, so only a saved shape
        // proves damage.
        require(!was || !hasShape_, "is missing");
        return {};
    }
    if (!was) return *found;
    if (!was->fits(*current)) {
        changed.emplace(name);
        return {};
    }
    Reader from(*found);
    Writer to;
    reshape(from, *was, *current, to, changed);
    require(from.rest.empty(), "goes on behind its end");
    return std::move(to.bytes);
}

}
