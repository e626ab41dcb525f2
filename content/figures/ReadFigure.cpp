/*
 * Reads a figure's text files into a Figure. file() goes through the lines, follows `use` into
 * other files, and hands each other line to the function that the `statements` table has for its
 * first word. Statements work on what was read before them, so paints, bones and balls must come
 * before the parts that name them, and a later statement can replace an earlier one. Parts take a
 * longer path: part() fills them, mirrors them for a `pair`, and sends them through rowPart()
 * while a `row` is open.
 */
#include "content/figures/Figure.h"
#include "content/figures/Words.h"
#include "platform/formats/ModelActions.h"

#include <filesystem>
#include <utility>

namespace content::figures {

namespace {

// Names without a side come back unchanged, which lets bones in the middle serve as their own
// opposite. The name must not be empty.
std::string otherSide(std::string name) {
    if (name.back() == 'R') name.back() = 'L';
    else if (name.back() == 'L') name.back() = 'R';
    return name;
}

Vec3 mirrored(Vec3 v) { return {-v.x, v.y, v.z}; }

// The optional words at the end of a statement: each sets a member directly or runs a function
// that reads its own values.
const Option<Paint> paintOptions[] = {
    {"to", &Paint::to},       {"lining", [](Paint& paint, Line& line) { paint.lining = line.color(); }},
    {"shine", &Paint::shine}, {"band", &Paint::band},
    {"soft", &Paint::soft},   {"glow", &Paint::glow},
    {"rough", &Paint::rough}};
const Option<Action> actionOptions[] = {{"loop", &Action::loop}, {"speed", &Action::speed}, {"delay", &Action::delay}};
const Option<Part> ballOptions[] = {{"turn", [](Part& part, Line& line) { part.turn = vec(line); }},
                                    {"chin", &Part::chin}};

// An option cannot look up paints, as it does not know the reader. It leaves the name here, and
// readHang() turns it into a number.
struct Hanging : Part {
    std::string trimPaint;
};
const Option<Hanging> hangOptions[] = {{"stiff", &Hanging::stiff},
                                       {"folds",
                                        [](Hanging& part, Line& line) {
    part.folds = number(line);
    part.depth = number(line);
}},
                                       {"trim",
                                        [](Hanging& part, Line& line) {
    part.trimPaint = line.word("a paint");
    part.trimWidth = number(line);
}},
                                       {"lift", &Hanging::lift},
                                       {"point", &Hanging::point}};

// Reads one figure and its used files with one shared state: `only`, `front` and `back` set in a
// used file still hold after the `use` line.
class FigureReader {
public:
    explicit FigureReader(Work& work) : work_(work) {}
    Figure figure;

    void file(const std::string& path) {
        // Only files still being read count, so a file may be used twice, but not from within
        // itself.
        require(!contains(openFiles_, path), path + " uses itself");
        openFiles_.push_back(path);
        for (Line& line : work_.lines(path)) {
            try {
                if (line.take("use")) {
                    const std::string other = std::filesystem::path(path).replace_filename(line.word("a file"));
                    readNamedBy(line, [&] { file(other); });
                } else {
                    statement(line);
                }
            } catch (const SourceError&) {
                // This error passes unchanged through the surrounding `use` lines; others are
                // given the current line below.
                throw;
            } catch (const Error& error) {
                line.fail(error.what());
            }
            // Words that a statement did not read are an error.
            line.expectEnd();
        }
        // Checked at the end of each file, used ones included, so a row cannot stay open across
        // the end of a file.
        require(!rowCount_, path + ": the last row has no end");
        openFiles_.pop_back();
    }

private:
    // Has either `read` or `readPart`; statement() tests `readPart` first, so `read` may be null
    // for parts.
    struct Statement {
        std::string_view name;
        void (FigureReader::*read)(Line&);
        void (FigureReader::*readPart)(Line&, Part&) = nullptr;  // for words that begin a part
    };
    // The size has to match the table below: more entries do not compile, and fewer would leave
    // empty ones at its end.
    static const Statement statements[23];

    void statement(Line& line) {
        const Statement& statement = wordOf(line, statements, line.word());
        if (statement.readPart) part(line, statement, false);
        else (this->*statement.read)(line);
    }

    // Paints are only appended or replaced in place, so the number stays valid for the parts that
    // keep it.
    int paint(const std::string& name) {
        const Paint* paint = findIn(figure.paints, name, &Paint::name);
        if (!paint) fail("there is no paint " + name);
        return int(paint - figure.paints.data());
    }

    int bone(const std::string& name) {
        const int bone = figure.bone(name);
        require(bone >= 0, "there is no bone " + name);
        return bone;
    }

    // The text has the bone first, then the place; the initialiser reads them in that order.
    Spot spot(Line& line) {
        const int root = bone(line.word());
        return {root, vec(line), 0};
    }
    Spot wideSpot(Line& line) {
        Spot result = spot(line);
        result.radius = number(line);
        return result;
    }

    // ---- the whole figure

    void readCanvas(Line& line) {
        figure.width = line.whole();
        figure.height = line.whole();
        if (!line.atEnd()) figure.lift = line.whole();
        // Allows 9 to 1000 for each side.
        require(std::min(figure.width, figure.height) > 8 && std::max(figure.width, figure.height) <= 1000,
                "no sensible canvas");
    }
    void readScale(Line& line) { figure.scale = number(line); }
    void readShadow(Line&) { figure.shadow = true; }

    void readPaint(Line& line) {
        Paint paint{.name = line.word()};
        if (line.take("mask")) paint.mask = true;
        else if (line.take("water")) paint.mask = paint.water = true;
        else paint.from = paint.to = line.color();
        readOptions(line, paint, paintOptions);
        // A known paint is replaced as a whole but keeps its number, so parts already read from a
        // used file take on the new look.
        if (auto* known = findIn(figure.paints, paint.name, &Paint::name)) {
            *known = paint;
        } else {
            // Painter keeps the number of a paint in one byte, so 255 is the highest possible.
            require(figure.paints.size() < 256, "too many paints");
            // Only paints that the outermost file introduces are noted for checkPaints(); used
            // files may bring paints that this figure does not need.
            if (openFiles_.size() == 1) figure.newPaints.emplace_back(int(figure.paints.size()), line);
            figure.paints.push_back(paint);
        }
    }

    // ---- bones

    // Figures can give common bones another offset.
    void addBone(const std::string& name, int parent, Vec3 offset) {
        // For a known bone the parent is ignored and only the offset changes.
        const int known = figure.bone(name);
        if (known < 0) figure.bones.push_back({name, parent, offset});
        else figure.bones[std::size_t(known)].offset = offset;
    }

    void readBone(Line& line) {
        const std::string name = line.word(), parent = line.word();
        // The parent must be known already, which puts it before its children in the list.
        // poseAt() relies on this order.
        const int root = parent == "-" ? -1 : bone(parent);
        addBone(name, root, vec(line));
    }

    void readLimb(Line& line) {  // always a pair, written for the right side
        std::string names[3] = {line.word(), line.word(), line.word()};
        const int root = bone(line.word());
        Vec3 at = vec(line);
        Limb limb;
        limb.upper = number(line);
        limb.lower = number(line);
        limb.bend = vec(line);
        limb.ground = line.take("ground");
        // The first round adds the side as written, the second the other one with mirrored names,
        // offset and bend. New bones go to the end of the list, so a limb's three stay together
        // and limbs stay sorted by `first`, as poseAt() needs.
        for (int side = 0; side < 2; ++side) {
            const int known = figure.bone(names[0]);
            limb.first = known < 0 ? int(figure.bones.size()) : known;
            for (std::string& name : names) {
                // All three bones get the same parent and offset; their real places come from
                // reach().
                addBone(name, root, at);
                name = otherSide(name);
            }
            if (known < 0) figure.limbs.push_back(limb);
            else replaceLimb(limb);
            at = mirrored(at);
            limb.bend = mirrored(limb.bend);
        }
    }

    void replaceLimb(Limb& limb) {
        auto* known = findIn(figure.limbs, limb.first, &Limb::first);
        require(known, figure.bones[std::size_t(limb.first)].name + " is a bone, not a limb");
        // Keeps the goal and aim of the limb it replaces, so a figure can change the lengths
        // without repeating its `goal` lines.
        limb.goal = known->goal;
        limb.aim = known->aim;
        *known = limb;
    }

    void readGoal(Line& line) {  // the usual place for the ends of a pair of limbs
        const std::string name = line.word();
        // Without an aim, the end points forward, along y.
        const Vec3 at = vec(line), aim = line.atEnd() ? Vec3{0, 1, 0} : vec(line);
        require(figure.limbEnding(bone(name)), name + " is not the end of a limb");
        for (Limb& limb : figure.limbs) {
            const std::string& end = figure.bones[std::size_t(limb.first + 2)].name;
            if (end != name && end != otherSide(name)) continue;
            // One line sets both sides: a goal of 10 0 20 for the right end gives -10 0 20 for the
            // left one. Either side may be named.
            limb.goal = end == name ? at : mirrored(at);
            limb.aim = end == name ? aim : mirrored(aim);
        }
    }

    void readSolid(Line& line) {
        const Spot from = wideSpot(line);
        figure.solids.push_back({from, wideSpot(line), only_});
    }

    // ---- actions

    void readAction(Line& line) {
        Action action{.line = line, .name = line.word()};
        action.frames = line.whole();
        require(action.frames > 0 && action.frames <= 60, "an action has 1 to 60 frames");
        readOptions(line, action, actionOptions);
        // An action of the same name is replaced, not extended. The new one goes last, where
        // setKey() looks for the current action.
        removeAction(action.name);
        figure.actions.push_back(action);
    }
    bool removeAction(const std::string& name) {
        return std::erase_if(figure.actions, [&](const Action& action) { return action.name == name; }) > 0;
    }
    void readWithout(Line& line) {
        for (const std::string& name : line.words()) require(removeAction(name), "there is no action " + name);
    }

    void setKey(const std::string& name, float frame, bool isShiftOrAim, Vec3 value) {
        std::vector<Track>& tracks = figure.actions.back().tracks;
        // Each bone can have two tracks: one for turns or goals, one for shifts or aims.
        const int root = bone(name);
        auto* track =
            findIf(tracks, [&](const Track& one) { return one.bone == root && one.isShiftOrAim == isShiftOrAim; });
        if (!track) {
            tracks.push_back({root, isShiftOrAim, {{frame, value}}});
            return;
        }
        // Keeps the keys sorted. A key with the same frame goes after the earlier one; valueAt()
        // starts from the last key that is not later than the frame, so two keys at one frame make
        // a jump.
        auto next = std::ranges::find_if(track->keys, [&](const auto& key) { return key.first > frame; });
        track->keys.insert(next, {frame, value});
    }

    void readKey(Line& line) { readKeys(line, false); }
    void readStep(Line& line) { readKeys(line, true); }

    // `isStep`: also sets the mirrored pose half an action later.
    void readKeys(Line& line, bool isStep) {
        require(!figure.actions.empty(), "a key without an action");
        const float frames = float(figure.actions.back().frames), frame = number(line);
        // Wraps around the end: in an action of 8 frames, a step at frame 2 is repeated at 6, and
        // one at 6 at frame 2.
        const float later = std::fmod(frame + frames * 0.5f, frames);
        while (!line.atEnd()) {
            std::string name = line.word("a bone");
            // A trailing `>` sets the shift or aim instead of the turn or goal. It is taken off
            // first, so with `*` for both sides the order is `*>`.
            const bool isShiftOrAim = name.ends_with('>');
            if (isShiftOrAim) name.pop_back();
            if (name.empty()) line.fail("expected a bone");
            const bool isBoth = name.back() == '*';
            if (isBoth) name.back() = 'R';
            const Vec3 value = vec(line);
            const bool hasSide = name.back() == 'R' || name.back() == 'L';
            const bool isLimb = figure.limbEnding(bone(name));
            // Places and directions are mirrored by their x. A turn of a bone with a side stays as
            // it is, since poseAt() flips it for the left one; a bone in the middle has no such
            // flip, so y and z change sign here.
            const Vec3 opposite = isLimb || isShiftOrAim ? mirrored(value)
                                  : hasSide              ? value
                                                         : Vec3{value.x, -value.y, -value.z};
            setKey(name, frame, isShiftOrAim, value);
            if (isBoth) setKey(otherSide(name), frame, isShiftOrAim, opposite);
            if (!isStep) continue;
            // For a bone in the middle otherSide() gives the same name, so the bone swings to the
            // opposite pose and back within one action.
            setKey(otherSide(name), later, isShiftOrAim, opposite);
            // With `*` both sides were set at `frame` already, so both get the same values again
            // half an action later.
            if (isBoth) setKey(name, later, isShiftOrAim, value);
        }
    }

    // ---- parts

    void readOnly(Line& line) {
        // Holds for the parts and solids that follow, until the next `only`; without a word it is
        // emptied.
        only_ = line.atEnd() ? "" : line.word();
        // A leading `!` stays in `only_` and is dropped just for this check, which catches
        // misspelt names.
        const std::string start = only_.starts_with('!') ? only_.substr(1) : only_;
        const bool isKnown = std::ranges::any_of(BattleDefine::MODEL_RES_ACTION_NAME,
                                                 [&](const auto& action) { return action.first.starts_with(start); });
        require(isKnown, "no action begins with " + start);
    }
    void readFront(Line&) { isFront_ = true; }
    void readBack(Line&) { isFront_ = false; }

    void readGrow(Line& line) {  // enlarges what a bone carries, mostly for heads
        const int root = bone(line.word());
        const float times = number(line);
        for (Part& part : figure.parts) {
            // Affects only parts read so far, and judges a part by its first place: a tube that
            // starts on this bone grows as a whole, even where it goes on to others. Marks are
            // left alone.
            if (part.kind == Part::mark || part.spots[0].bone != root) continue;
            part.size = part.size * times;
            part.drop *= times;
            for (Spot& spot : part.spots) {
                spot.at = spot.at * times;
                spot.radius *= times;
            }
        }
    }

    void readRow(Line& line) {
        require(!rowCount_, "the last row has no end");
        // Opens the row; the parts that follow go to rowPart() until its last one has come.
        rowCount_ = std::clamp(line.whole(), 1, 100);
        rowStart_.clear();
        rowSeen_ = 0;
    }

    void readPair(Line& line) {
        const Statement& statement = wordOf(line, statements, line.word());
        require(statement.readPart, "only parts come in pairs");
        // A copy of the line, taken before its values are read, lets the same text be read a
        // second time for the mirrored part.
        Line again = line;
        // Tells rowPart() that the parts come in twos.
        sides_ = 2;
        part(line, statement, false);
        part(again, statement, true);
        sides_ = 1;
    }

    void part(Line& line, const Statement& statement, bool isMirrored) {
        Part part;
        part.only = only_;
        part.front = isFront_;
        part.paint = paint(line.word());
        (this->*statement.readPart)(line, part);
        // Must come before rowPart(), so that a row blends mirrored parts with mirrored ones.
        if (isMirrored) mirror(part);
        if (!rowCount_) figure.parts.push_back(part);
        else rowPart(part);
    }

    void readBall(Line& line, Part& part) {
        part.kind = Part::ball;
        part.spots = {spot(line)};
        part.size = vec(line);
        readOptions(line, part, ballOptions);
    }

    void readTube(Line& line, Part& part) {
        part.kind = Part::tube;
        if (line.take("flat")) part.flat = number(line);
        if (line.take("face")) part.face = vec(line);
        int root = bone(line.word());
        while (!line.atEnd()) {  // the bone's name may be left out if it stays the same
            // Looks ahead in a copy of the line: a word that begins with a letter is a bone,
            // anything else is the first number of a place.
            if (Line next = line; std::isalpha(std::uint8_t(next.word()[0]))) root = bone(line.word());
            const Vec3 at = vec(line);
            part.spots.push_back({root, at, number(line)});
        }
        require(part.spots.size() > 1, "a tube needs two places at least");
    }

    void readHang(Line& line, Part& part) {
        // Starts from the part so that paint, `only` and front are kept; the assignment at the end
        // copies everything back except the trim's name.
        Hanging hanging{part, ""};
        hanging.kind = Part::hang;
        hanging.spots = {spot(line)};
        // The order of this list is the order of the numbers in the text.
        for (float* value :
             {&hanging.size.x, &hanging.size.y, &hanging.from, &hanging.to, &hanging.drop, &hanging.flare})
            *value = number(line);
        readOptions(line, hanging, hangOptions);
        if (!hanging.trimPaint.empty()) hanging.trim = paint(hanging.trimPaint);
        part = hanging;
    }

    // Searches backwards through the finished parts. The reference holds only until another part
    // is added, which part() does after the reading function has returned.
    const Part& lastBall() {
        for (std::size_t i = figure.parts.size(); i-- > 0;) {
            if (figure.parts[i].kind == Part::ball) return figure.parts[i];
        }
        fail("there is no ball to lie on");
    }

    // A tube on the ball before it; each place has degrees right, degrees up, radius.
    void readLock(Line& line, Part& part) {
        const Part& ball = lastBall();
        const Turn turn = turned(ball.turn);
        part.kind = Part::tube;
        if (line.take("flat")) part.flat = number(line);
        // Cleared because the directions of all places are added up below; their sum makes the
        // band face away from the ball.
        part.face = {};
        while (!line.atEnd()) {
            const float yaw = number(line) * degree, up = number(line) * degree;
            // 0 and 0 point forward along y; 90 degrees right is along x, 90 degrees up along z.
            const Vec3 way{std::sin(yaw) * std::cos(up), std::cos(yaw) * std::cos(up), std::sin(up)};
            const Vec3 at = ball.spots[0].at + turn * onBall(ball, way);
            part.spots.push_back({ball.spots[0].bone, at, number(line)});
            part.face += turn * way;
        }
        require(part.spots.size() > 1, "a lock needs two places at least");
    }

    void readMark(Line& line, Part& part) {  // on the ball before it; it has degrees right, degrees up, size
        part.kind = Part::mark;
        for (float* value : {&part.from, &part.to, &part.size.x, &part.size.y}) *value = number(line);
        if (!line.atEnd()) part.size.z = number(line);
        const Part& ball = lastBall();
        part.spots = ball.spots;
        // The ball's index, which Painter uses to find the size of the head. It stays valid
        // because parts are only added at the end.
        part.liesOn = int(&ball - figure.parts.data());
    }

    void mirror(Part& part) {
        // A mark stays on its ball and only changes its angle to the side and its tilt.
        if (part.kind == Part::mark) {
            part.from = -part.from;
            part.size.z = -part.size.z;
            return;
        }
        for (Spot& spot : part.spots) {
            // Places on a bone in the middle keep their bone, as its name has no other side.
            spot.bone = bone(otherSide(figure.bones[std::size_t(spot.bone)].name));
            spot.at = mirrored(spot.at);
        }
        part.turn = {part.turn.x, -part.turn.y, -part.turn.z};
        part.face = mirrored(part.face);
        // The range changes sides and its ends swap, so that it still runs upwards: 30 to 120
        // becomes 240 to 330.
        if (part.kind == Part::hang) part.from = 360 - std::exchange(part.to, 360 - part.from);
    }

    // The text after `row` has the row's first part, then its last one. A `pair` makes a row on each side.
    void rowPart(const Part& last) {
        // The first part fixes whether the row is made of single parts or pairs.
        if (rowSeen_ == 0) rowSides_ = sides_;
        require(sides_ == rowSides_, "a row has two parts or two pairs");
        // The first one or two parts are only stored. Those that follow complete the row, each
        // with the stored part of its own side, as they come in the same order.
        if (rowSeen_++ < sides_) {
            rowStart_.push_back(last);
            return;
        }
        const Part first = rowStart_.front();
        rowStart_.erase(rowStart_.begin());
        for (int i = 0; i < rowCount_; ++i) {
            // Three parts get 0, 0.5 and 1. A row of one gets 0, so it is just the first part.
            const float t = rowCount_ > 1 ? float(i) / float(rowCount_ - 1) : 0;
            // What is not blended below, such as paint and options, comes from the first part.
            Part part = first;
            for (std::size_t k = 0; k < part.spots.size() && k < last.spots.size(); ++k) {
                part.spots[k].at = mix(part.spots[k].at, last.spots[k].at, t);
                part.spots[k].radius = mix(part.spots[k].radius, last.spots[k].radius, t);
            }
            part.size = mix(part.size, last.size, t);
            part.turn = mix(part.turn, last.turn, t);
            part.face = mix(part.face, last.face, t);
            for (float Part::* value : {&Part::from, &Part::to, &Part::drop, &Part::flare})
                part.*value = mix(part.*value, last.*value, t);
            figure.parts.push_back(part);
        }
        // For a pair, the row stays open until the second side is done as well.
        if (rowStart_.empty()) rowCount_ = 0;
    }

    Work& work_;
    std::string only_;  // for the parts and solids that follow, as `isFront_`
    bool isFront_ = false;
    // The file being read and those that use it, outermost first.
    std::vector<std::string> openFiles_;
    int rowCount_ = 0;  // how many parts the current `row` makes; 0: there is none
    int rowSeen_ = 0, rowSides_ = 1;
    // The first part for each side that still waits for its last one.
    std::vector<Part> rowStart_;
    int sides_ = 1;
};

// Words for parts leave `read` null. `pair` accepts only words that have a `readPart`.
const FigureReader::Statement FigureReader::statements[] = {
    {"canvas", &FigureReader::readCanvas},
    {"scale", &FigureReader::readScale},
    {"shadow", &FigureReader::readShadow},
    {"paint", &FigureReader::readPaint},

    {"bone", &FigureReader::readBone},
    {"limb", &FigureReader::readLimb},
    {"goal", &FigureReader::readGoal},
    {"solid", &FigureReader::readSolid},

    {"action", &FigureReader::readAction},
    {"without", &FigureReader::readWithout},
    {"key", &FigureReader::readKey},
    {"step", &FigureReader::readStep},

    {"ball", nullptr, &FigureReader::readBall},
    {"tube", nullptr, &FigureReader::readTube},
    {"hang", nullptr, &FigureReader::readHang},
    {"lock", nullptr, &FigureReader::readLock},
    {"mark", nullptr, &FigureReader::readMark},
    {"pair", &FigureReader::readPair},
    {"row", &FigureReader::readRow},
    {"only", &FigureReader::readOnly},
    {"front", &FigureReader::readFront},
    {"back", &FigureReader::readBack},
    {"grow", &FigureReader::readGrow},
};

}

// Gives -1 for an unknown name.
int Figure::bone(const std::string& name) const {
    const Bone* bone = findIn(bones, name, &Bone::name);
    return bone ? int(bone - bones.data()) : -1;
}

// A limb's end is the third of its bones; any other bone gives null. This is how the reader tells
// goals from turns.
const Limb* Figure::limbEnding(int bone) const {
    return findIf(limbs, [&](const Limb& limb) { return limb.first + 2 == bone; });
}

// Without a loop, what has no key at the start begins as the figure stands, and moves to its first key from there.
static void beginStanding(Figure& figure) {
    for (Action& action : figure.actions) {
        for (Track& track : action.tracks) {
            // A loop needs no such key, as valueAt() takes the one before from the previous round.
            // Without this one, a later first key would already hold from frame 0.
            if (action.loop || track.keys.front().first <= 0) continue;
            const Limb* limb = figure.limbEnding(track.bone);
            // Bones outside limb ends stand with no turn and no shift.
            const Vec3 standing = !limb ? Vec3{} : track.isShiftOrAim ? limb->aim : limb->goal;
            track.keys.insert(track.keys.begin(), {0.f, standing});
        }
    }
}

Figure readFigure(Work& work, const std::string& file) {
    FigureReader reader(work);
    reader.file(file);
    // Has to wait for the whole text, since a later `goal` line can still change how the figure
    // stands.
    beginStanding(reader.figure);
    return std::move(reader.figure);
}

// Reports a paint at the line that introduced it if no part has it, neither as its main paint nor
// as its trim.
void checkPaints(const Figure& figure) {
    for (const auto& [number, line] : figure.newPaints) {
        const bool isUsed = std::ranges::any_of(
            figure.parts, [paint = number](const Part& part) { return part.paint == paint || part.trim == paint; });
        if (!isUsed) line.fail("no part has the paint " + figure.paints[std::size_t(number)].name);
    }
}

}
