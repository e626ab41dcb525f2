#include "content/drawings/Curves.h"
#include "content/shared/Words.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <numbers>
#include <set>

namespace content::drawings {

namespace {

constexpr std::size_t maxUseDepth = 8;

Knot readKnot(Line& line, bool* hasWidth = nullptr) {  // x,y   x,y! for a corner   x,y,width
    const std::string word = line.word("a point");
    Knot knot{.corner = word.ends_with('!')};
    std::vector<float> numbers;
    for (std::size_t at = 0, end = word.size() - knot.corner; at <= end;) {
        const std::size_t comma = std::min(word.find(',', at), end);
        double number = 0;
        if (!parseNumber(word.substr(at, comma - at), number)) line.fail("\"" + word + "\" is no point");
        numbers.push_back(float(number));
        at = comma + 1;
    }
    if (numbers.size() < 2 || numbers.size() > 3) line.fail("\"" + word + "\" is no point");
    knot.at = {numbers[0], numbers[1]};
    if (numbers.size() == 3) knot.width = numbers[2];
    if (numbers.size() == 3 && hasWidth) *hasWidth = true;
    return knot;
}

Outline readOutline(Line& line) {
    if (line.take("oval")) {
        const Vec2 centre = readKnot(line).at;
        return oval(centre, readKnot(line).at);
    }
    const bool isPuffy = line.take("puffy"), isMirrored = line.take("mirrored");
    bool isBand = false;
    std::vector<Knot> knots;
    while (!line.atEnd()) knots.push_back(readKnot(line, &isBand));
    for (std::size_t i = isMirrored ? knots.size() : 0; i-- > 0;) {
        Knot other = knots[i];
        other.at.x *= -1;
        if (other.at.x != 0) knots.push_back(other);
    }
    if (knots.size() < (isBand ? 2u : 3u)) line.fail("too few points");
    return isBand ? along(knots) : isPuffy ? puffy(knots) : around(knots);
}

class Reader {
public:
    explicit Reader(Work& work) : work_(work) {}

    void read(const std::string& file) {
        files_.push_back({file, place_});
        for (Line& line : work_.lines(file)) {
            readLine(line);
            line.expectEnd();
        }
        place_ = files_.back().place;
        files_.pop_back();
    }

    // A misspelt name would leave the old colour.
    void checkRepaints() const {
        for (const auto& [name, line] : repaintLines_)
            if (!used_.contains(name) && !paints_.contains(name)) line.fail("no stroke has the paint " + name);
    }

    Drawing drawing;

private:
    struct Place {  // the origin of the strokes that follow
        Vec2 at;
        float turn = 0, size = 1;  // turn: degrees, clockwise
        bool isFlipped = false;    // mirrored before it is turned
        Vec2 operator()(Vec2 point) const {
            const float angle = turn * std::numbers::pi_v<float> / 180;
            const float cosine = std::cos(angle) * size, sine = std::sin(angle) * size;
            const float x = isFlipped ? -point.x : point.x;
            return at + Vec2{x * cosine - point.y * sine, x * sine + point.y * cosine};
        }
        Place operator()(const Place& inner) const {
            return {(*this)(inner.at), isFlipped ? turn - inner.turn : turn + inner.turn, size * inner.size,
                    isFlipped != inner.isFlipped};
        }
    };

    struct File {
        std::string name;
        Place place;  // the origin at its start
    };

    void readLine(Line& line) {
        static constexpr struct Statement {
            std::string_view name;
            void (*read)(Reader&, Line&);
        } words[] = {
            {"use", [](Reader& reader, Line& line) { reader.readOther(line, line.word("a file")); }},
            {"skeleton", [](Reader& reader, Line& line) { reader.drawing.skeleton = line.word("where it goes"); }},
            {"size", [](Reader& reader, Line& line) { reader.drawing.size = float(line.value()); }},
            {"still", [](Reader& reader, Line& line) { reader.readStill(line); }},
            {"paint", [](Reader& reader, Line& line) { readPaint(line, reader.paints_); }},
            {"repaint", [](Reader& reader, Line& line) { reader.readRepaint(line); }},
            {"bone", [](Reader& reader, Line& line) { reader.readBone(line); }},
            {"place", [](Reader& reader, Line& line) { reader.place_ = reader.files_.back().place(readPlace(line)); }},
            {"row", [](Reader& reader, Line& line) { reader.readRow(line); }},
            {"piece", [](Reader& reader, Line& line) { reader.readPiece(line); }}};
        Line rest = line;
        if (const auto* word = findIn(words, rest.word(), &Statement::name)) {
            line = rest;
            word->read(*this, line);
        } else {
            readStroke(line);
        }
    }

    // Reads another file of the same folder.
    void readOther(const Line& line, const std::string& name) {
        if (files_.size() > maxUseDepth) line.fail("the files use each other");
        const std::string file = std::filesystem::path(files_.back().name).replace_filename(name);
        readNamedBy(line, [&] { read(file); });
    }

    static Place readPlace(Line& line) {
        Place place{.at = readKnot(line).at};
        if (line.take("turn")) place.turn = float(line.value());
        if (line.take("size")) place.size = float(line.value());
        place.isFlipped = line.take("flip");
        return place;
    }

    // Draws another file several times, in a row from one place to another.
    void readRow(Line& line) {
        const std::string stamp = line.word("a file");
        const int count = line.whole("how many");
        const Place first = readPlace(line), last = readPlace(line);
        const float sag = line.take("sag") ? float(line.value()) : 0;
        const Place before = place_;
        for (int i = 0; i < count; ++i) {
            const float way = count > 1 ? float(i) / float(count - 1) : 0;
            auto between = [way](float from, float to) { return from + (to - from) * way; };
            const Vec2 at{between(first.at.x, last.at.x), between(first.at.y, last.at.y) + sag * 4 * way * (1 - way)};
            place_ = before({at, between(first.turn, last.turn), between(first.size, last.size),
                             first.isFlipped || last.isFlipped});
            readOther(line, stamp);
        }
        place_ = before;
    }

    int boneNamed(Line& line, const std::string& name) const {
        auto found = std::ranges::find(drawing.bones, name, &Bone::name);
        if (found == drawing.bones.end()) line.fail("there is no bone " + name + " above");
        return int(found - drawing.bones.begin());
    }

    void readStill(Line& line) {
        Still still{.file = line.word("a file")};
        const Vec2 corner = readKnot(line).at, size = readKnot(line).at;
        still.part = {corner.x, corner.y, size.x, size.y};
        still.scale = float(line.value("pixels in a unit"));
        still.round = line.take("round");
        if (std::min({size.x, size.y, still.scale}) <= 0) line.fail("no sensible size");
        drawing.stills.push_back(still);
    }

    static void readPaint(Line& line, std::map<std::string, Paint>& into) {
        Paint& paint = into[line.word("a name")] = {};
        paint.top = paint.bottom = line.color();
        if (line.take("to")) paint.bottom = line.color();
        if (line.take("shade")) paint.shade = line.color();
    }

    void readRepaint(Line& line) {
        Line start = line;
        repaintLines_.emplace_back(start.word("a name"), line);
        readPaint(line, repaints_);
    }

    void readBone(Line& line) {
        Bone bone{.name = line.word("a name")};
        if (!drawing.bones.empty()) bone.parent = boneNamed(line, line.word("its parent"));
        bone.at = readKnot(line).at;
        if (line.take("sway")) bone.sway = float(line.value());
        if (line.take("bob")) bone.bob = float(line.value());
        if (line.take("lag")) bone.lag = float(line.value());
        bone.blinks = line.take("blinks");
        drawing.bones.push_back(bone);
    }

    void readPiece(Line& line) {
        drawing.pieces.push_back({boneNamed(line, line.word("a bone")), {}});
        mirrorImage_ = 0;
    }

    Paint paintNamed(Line& line, const std::string& name) {
        if (const std::optional<Color> color = colorOf(name)) return {*color, *color, {}};
        if (name.starts_with('#')) line.fail("\"" + name + "\" is no colour");
        used_.insert(name);
        if (auto* repainted = findIn(repaints_, name)) return *repainted;
        auto* found = findIn(paints_, name);
        if (!found) line.fail("there is no paint " + name + " above");
        return *found;
    }

    void readStroke(Line& line) {
        static const std::map<std::string, Stroke::Kind> kinds{
            {"shape", Stroke::shape}, {"flat", Stroke::flat}, {"on", Stroke::on}, {"glow", Stroke::glow}};
        const bool isPair = line.take("pair");
        const std::string word = line.word();
        if (!kinds.contains(word)) line.fail("\"" + word + "\" means nothing in a drawing");
        if (drawing.pieces.empty()) line.fail("expected a piece");
        const Stroke stroke{kinds.at(word), paintNamed(line, line.word("a paint")), readOutline(line)};
        std::vector<Stroke> added{stroke};
        for (Vec2& point : added[0].outline) point = place_(point);
        if (isPair) {
            added.push_back(stroke);
            for (Vec2& point : added[1].outline) point = place_(Vec2{-point.x, point.y});
        }

        std::vector<Stroke>& strokes = drawing.pieces.back().strokes;
        if (stroke.kind != Stroke::on) {
            mirrorImage_ = isPair ? strokes.size() + 1 : 0;
        } else if (mirrorImage_ > 0) {  // marks lie on both strokes of a pair
            strokes.insert(strokes.begin() + long(mirrorImage_), added.begin(), added.end());
            mirrorImage_ += added.size();
        }
        strokes.insert(strokes.end(), added.begin(), added.end());
    }

    Work& work_;
    std::vector<File> files_;  // those being read: each names the next one
    Place place_;
    std::map<std::string, Paint> paints_, repaints_;
    std::vector<std::pair<std::string, Line>> repaintLines_;
    std::set<std::string> used_;   // paints of the strokes so far
    std::size_t mirrorImage_ = 0;  // place of the last pair's second stroke in its piece; 0: the last one was no pair
};

}

Drawing readDrawing(Work& work, const std::string& file) {
    Reader reader(work);
    reader.read(file);
    reader.checkRepaints();
    std::erase_if(reader.drawing.pieces, [](const Piece& piece) { return piece.strokes.empty(); });
    return std::move(reader.drawing);
}

}
