#include "content/figures/Figure.h"
#include "content/figures/Words.h"

namespace content::figures {

namespace {

std::string otherSide(std::string name) {
    if (name.back() == 'R') name.back() = 'L';
    else if (name.back() == 'L') name.back() = 'R';
    return name;
}

class FigureReader {
public:
    explicit FigureReader(Work& work) : work_(work) {}
    Figure figure;

    void file(const std::string& path) {
        for (Line& line : work_.lines(path)) {
            try {
                if (line.take("use")) file(path.substr(0, path.rfind('/') + 1) + line.word("a file"));
                else statement(line);
            } catch (const SourceError&) {
                throw;
            } catch (const Error& error) {
                line.fail(error.what());
            }
            line.expectEnd();
        }
    }

private:
    Work& work_;
    int rowCount_ = 0;  // how many parts the current `row` makes; 0: there is none
    std::vector<Part> rowStart_;
    int rowSeen_ = 0, sides_ = 1;
    std::string only_;
    bool front_ = false;

    int paint(const std::string& name) {
        for (std::size_t i = 0; i < figure.paints.size(); ++i)
            if (figure.paints[i].name == name) return int(i);
        fail("there is no paint " + name);
    }

    int bone(const std::string& name) {
        int i = figure.bone(name);
        require(i >= 0, "there is no bone " + name);
        return i;
    }

    Spot spot(Line& w, bool radius) {
        Spot s{bone(w.word()), vec(w), 0};
        if (radius) s.radius = number(w);
        return s;
    }

    void statement(Line& w) {
        std::string what = w.word();
        if (what == "canvas") {
            figure.width = w.whole(), figure.height = w.whole();
            if (!w.atEnd()) figure.lift = w.whole();
            require(std::min(figure.width, figure.height) > 8 && std::max(figure.width, figure.height) <= 1000,
                    "no sensible canvas");
        } else if (what == "without") {
            for (const std::string& name : w.words())
                std::erase_if(figure.actions, [&](auto& action) { return action.name == name; });
        } else if (what == "scale") figure.scale = number(w);
        else if (what == "shadow") figure.shadow = true;
        else if (what == "only") only_ = !w.atEnd() ? w.word() : "";
        else if (what == "grow") {  // enlarges what a bone carries, mostly for heads
            int b = bone(w.word());
            grow(b, number(w));
        } else if (what == "front") front_ = true;
        else if (what == "back") front_ = false;
        else if (what == "paint") readPaint(w);
        else if (what == "bone") {
            std::string name = w.word(), parent = w.word();
            int p = parent == "-" ? -1 : bone(parent);
            addBone(name, p, vec(w));
        } else if (what == "limb") readLimb(w);
        else if (what == "goal") {  // the usual place for the ends of a pair of limbs
            std::string name = w.word();
            Vec3 at = vec(w), aim = !w.atEnd() ? vec(w) : Vec3{0, 1, 0};
            for (auto& limb : figure.limbs) {
                auto& end = figure.bones[limb.first + 2].name;
                if (end == name) limb.goal = at, limb.aim = aim;
                else if (end == otherSide(name)) limb.goal = {-at.x, at.y, at.z}, limb.aim = {-aim.x, aim.y, aim.z};
            }
        } else if (what == "solid") {
            Spot a = spot(w, true), b = spot(w, true);
            figure.solids.push_back({a, b, only_});
        } else if (what == "action") {
            Action a;
            a.name = w.word(), a.frames = w.whole();
            require(a.frames > 0 && a.frames <= 60, "an action has 1 to 60 frames");
            while (!w.atEnd())
                if (w.take("loop")) a.loop = true;
                else if (w.take("speed")) a.speed = number(w);
                else if (w.take("delay")) a.delay = number(w);
                else w.fail("unknown word \"" + w.word() + "\"");
            std::erase_if(figure.actions, [&](auto& old) { return old.name == a.name; });
            figure.actions.push_back(a);
        } else if (what == "key") readKey(w, false);
        else if (what == "step") readKey(w, true);
        else if (what == "row") rowCount_ = std::clamp(w.whole(), 1, 100), rowStart_.clear(), rowSeen_ = 0;
        else if (what == "pair") {
            Line again = w;
            sides_ = 2;
            part(w, w.word(), false);
            part(again, again.word(), true);
            sides_ = 1;
        } else part(w, what, false);
    }

    void readPaint(Line& w) {
        Paint p;
        p.name = w.word();
        if (w.take("mask")) p.mask = true;
        else if (w.take("water")) p.mask = p.water = true;
        else p.from = p.to = colour(w);
        p.lining = p.to * 0.6f;
        while (!w.atEnd())
            if (w.take("to")) p.to = colour(w), p.lining = p.to * 0.6f;
            else if (w.take("lining")) p.lining = colour(w);
            else if (w.take("shine")) p.shine = number(w);
            else if (w.take("band")) p.band = number(w);
            else if (w.take("soft")) p.soft = number(w);
            else if (w.take("glow")) p.glow = number(w);
            else if (w.take("rough")) p.rough = number(w);
            else w.fail("unknown word \"" + w.word() + "\"");
        for (auto& old : figure.paints)
            if (old.name == p.name) {
                old = p;
                return;
            }
        require(figure.paints.size() < 256, "too many paints");
        figure.paints.push_back(p);
    }

    // Figures can give common bones another offset.
    void addBone(const std::string& name, int parent, Vec3 offset) {
        int i = figure.bone(name);
        if (i < 0) figure.bones.push_back({name, parent, offset});
        else figure.bones[i].offset = offset;
    }

    void readLimb(Line& w) {  // always a pair, written for the right side
        std::string names[3] = {w.word(), w.word(), w.word()};
        int root = bone(w.word());
        Vec3 at = vec(w);
        Limb limb;
        limb.upper = number(w), limb.lower = number(w), limb.bend = vec(w);
        limb.ground = w.take("ground");
        for (int side = 0; side < 2; ++side) {
            int old = figure.bone(names[0]);
            limb.first = old < 0 ? int(figure.bones.size()) : old;
            for (auto& name : names) {
                addBone(name, root, at);
                name = otherSide(name);
            }
            if (old < 0) figure.limbs.push_back(limb);
            else
                for (auto& l : figure.limbs)
                    if (l.first == old) limb.goal = l.goal, limb.aim = l.aim, l = limb;
            at.x = -at.x, limb.bend.x = -limb.bend.x;
        }
    }

    void setKey(const std::string& name, float frame, bool isShiftOrAim, Vec3 v) {
        auto& a = figure.actions.back();
        int b = bone(name);
        for (auto& t : a.tracks)
            if (t.bone == b && t.isShiftOrAim == isShiftOrAim) {
                auto at = std::find_if(t.keys.begin(), t.keys.end(), [&](auto& k) { return k.first > frame; });
                t.keys.insert(at, {frame, v});
                return;
            }
        a.tracks.push_back({b, isShiftOrAim, {{frame, v}}});
    }

    // `step` also sets the mirrored pose half an action later.
    void readKey(Line& w, bool step) {
        require(!figure.actions.empty(), "a key without an action");
        auto& a = figure.actions.back();
        float frame = number(w);
        while (!w.atEnd()) {
            std::string name = w.word("a bone");
            bool isShiftOrAim = name.ends_with('>');
            if (isShiftOrAim) name.pop_back();
            if (name.empty()) w.fail("expected a bone");
            bool both = name.back() == '*';
            if (both) name.back() = 'R';
            Vec3 v = vec(w);
            bool side = name.back() == 'R' || name.back() == 'L';
            bool isLimb = figure.limbEnding(bone(name));
            Vec3 mirrored = isLimb || isShiftOrAim ? Vec3{-v.x, v.y, v.z} : side ? v : Vec3{v.x, -v.y, -v.z};
            setKey(name, frame, isShiftOrAim, v);
            if (both) setKey(otherSide(name), frame, isShiftOrAim, mirrored);
            if (!step) continue;
            float later = std::fmod(frame + a.frames * 0.5f, float(a.frames));
            setKey(otherSide(name), later, isShiftOrAim, mirrored);
            if (both) setKey(name, later, isShiftOrAim, v);
        }
    }

    void grow(int bone, float times) {
        for (auto& p : figure.parts) {
            if (p.kind == Part::mark || p.spots[0].bone != bone) continue;
            p.size = p.size * times, p.drop *= times;
            for (auto& s : p.spots) s.at = s.at * times, s.radius *= times;
        }
    }

    const Part& lastBall() {
        for (std::size_t i = figure.parts.size(); i-- > 0;)
            if (figure.parts[i].kind == Part::ball) return figure.parts[i];
        fail("there is no ball to lie on");
    }

    void part(Line& w, const std::string& kind, bool mirrored) {
        Part p;
        p.only = only_, p.front = front_;
        p.paint = paint(w.word());
        if (kind == "ball") {
            p.kind = Part::ball;
            p.spots = {spot(w, false)};
            p.size = vec(w);
            while (!w.atEnd())
                if (w.take("turn")) p.turn = vec(w);
                else if (w.take("chin")) p.chin = number(w);
                else w.fail("unknown word \"" + w.word() + "\"");
        } else if (kind == "tube") {
            p.kind = Part::tube;
            if (w.take("flat")) p.flat = number(w);
            if (w.take("face")) p.face = vec(w);
            int last = bone(w.word());
            while (!w.atEnd()) {  // the bone's name may be left out if it stays the same
                if (Line next = w; std::isalpha(next.word()[0])) last = bone(w.word());
                Vec3 at = vec(w);
                p.spots.push_back({last, at, number(w)});
            }
            require(p.spots.size() > 1, "a tube needs two places at least");
        } else if (kind == "hang") {
            p.kind = Part::hang;
            p.spots = {spot(w, false)};
            p.size.x = number(w), p.size.y = number(w);
            p.from = number(w), p.to = number(w), p.drop = number(w), p.flare = number(w);
            while (!w.atEnd())
                if (w.take("stiff")) p.stiff = number(w);
                else if (w.take("folds")) p.folds = number(w), p.depth = number(w);
                else if (w.take("trim")) p.trim = paint(w.word()), p.trimWidth = number(w);
                else if (w.take("lift")) p.lift = number(w);
                else if (w.take("point")) p.point = number(w);
                else w.fail("unknown word \"" + w.word() + "\"");
        } else if (kind == "lock") {  // a tube on the ball before it; each place has degrees right, degrees up, radius
            auto& ball = lastBall();
            p.kind = Part::tube;
            if (w.take("flat")) p.flat = number(w);
            Turn turn = turned(ball.turn);
            p.face = {};
            while (!w.atEnd()) {
                constexpr float r = 3.14159265f / 180;
                float yaw = number(w) * r, up = number(w) * r;
                Vec3 d{std::sin(yaw) * std::cos(up), std::cos(yaw) * std::cos(up), std::sin(up)};
                p.spots.push_back({ball.spots[0].bone, ball.spots[0].at + turn * onBall(ball, d), number(w)});
                p.face += turn * d;
            }
            require(p.spots.size() > 1, "a lock needs two places at least");
        } else if (kind == "mark") {  // on the ball before it; it has degrees right, degrees up, size
            p.kind = Part::mark;
            p.from = number(w), p.to = number(w), p.size.x = number(w), p.size.y = number(w);
            if (!w.atEnd()) p.size.z = number(w);
            auto& ball = lastBall();
            p.spots = ball.spots;
            p.liesOn = int(&ball - figure.parts.data());
        } else fail("unknown word \"" + kind + "\"");
        if (mirrored) mirror(p);
        if (!rowCount_) figure.parts.push_back(p);
        else rowPart(p);
    }

    void mirror(Part& p) {
        if (p.kind == Part::mark) {
            p.from = -p.from, p.size.z = -p.size.z;
            return;
        }
        for (auto& s : p.spots) s.bone = bone(otherSide(figure.bones[s.bone].name)), s.at.x = -s.at.x;
        p.turn.y = -p.turn.y, p.turn.z = -p.turn.z, p.face.x = -p.face.x;
        if (p.kind == Part::hang) {
            float f = p.from;
            p.from = 360 - p.to, p.to = 360 - f;
        }
    }

    // The text after `row` has the row's first part, then its last one. A `pair` makes a row on each side.
    void rowPart(const Part& last) {
        if (rowSeen_++ < sides_) {
            rowStart_.push_back(last);
            return;
        }
        Part first = rowStart_.front();
        rowStart_.erase(rowStart_.begin());
        for (int i = 0; i < rowCount_; ++i) {
            float t = rowCount_ > 1 ? float(i) / float(rowCount_ - 1) : 0;
            Part p = first;
            for (std::size_t s = 0; s < p.spots.size() && s < last.spots.size(); ++s) {
                p.spots[s].at = mix(p.spots[s].at, last.spots[s].at, t);
                p.spots[s].radius = mix(p.spots[s].radius, last.spots[s].radius, t);
            }
            p.size = mix(p.size, last.size, t), p.turn = mix(p.turn, last.turn, t), p.face = mix(p.face, last.face, t);
            figure.parts.push_back(p);
        }
        if (rowStart_.empty()) rowCount_ = 0;
    }
};

}

int Figure::bone(const std::string& name) const {
    for (std::size_t i = 0; i < bones.size(); ++i)
        if (bones[i].name == name) return int(i);
    return -1;
}

const Limb* Figure::limbEnding(int bone) const {
    for (auto& limb : limbs)
        if (limb.first + 2 == bone) return &limb;
    return nullptr;
}

Figure readFigure(Work& work, const std::string& file) {
    FigureReader reader(work);
    reader.file(file);
    return std::move(reader.figure);
}

}
