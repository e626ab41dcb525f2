#pragma once
// A figure's text source: paints, bones, parts and actions.

#include "content/builder/Kind.h"
#include "content/figures/Space.h"
#include "content/shared/Palette.h"

#include <optional>
#include <string>
#include <vector>

namespace content::figures {

// A colour to calculate with.
inline Vec3 inkOf(Color color) { return {float(color.r), float(color.g), float(color.b)}; }

struct Paint {
    std::string name;
    Color from, to;               // at the top or root of a part, and at its end
    std::optional<Color> lining;  // of cloth's inner side; otherwise it is darker than the outer one
    float shine = 0;              // metal, silk
    float band = 0;               // the shine of hair
    float soft = 0;               // less shade: skin, mist
    float glow = 0;               // 1: not shaded at all
    float rough = 0;              // broken stone: flat faces, corners shifted by this much
    bool mask = false;            // hides what is behind it, is not seen itself
    bool water = false;           // a mask over which outlines are still drawn

    Vec3 at(float t) const { return mix(inkOf(from), inkOf(to), t); }  // 0: `from`, 1: `to`
    Vec3 inside() const { return lining ? inkOf(*lining) : inkOf(to) * 0.6f; }
};

struct Bone {
    std::string name;
    int parent = -1;
    Vec3 offset;
};

struct Limb {  // three bones that reach for a point: shoulder, elbow, hand
    int first = 0;
    float upper = 0, lower = 0;
    Vec3 bend;                // the direction in which the elbow or knee points
    bool ground = false;      // `goal` and `aim` are relative to the figure's first bone, not to the shoulder
    Vec3 goal, aim{0, 1, 0};  // the hand's place and direction
};

struct Track {
    int bone = 0;
    bool isShiftOrAim = false;  // true: a bone's shift or a limb's aim; false: a bone's turn or a limb's goal
    std::vector<std::pair<float, Vec3>> keys;
};

struct Action {
    Line line{"", 0, 0, ""};  // for error messages
    std::string name;
    int frames = 1;
    bool loop = false;
    float delay = 0.1f;  // seconds that a frame stays
    float speed = 0;     // forward; cloth and hair feel it as wind
    std::vector<Track> tracks;
};

struct Spot {
    int bone = 0;
    Vec3 at;
    float radius = 0;
};

struct Part {
    enum Kind { ball, tube, hang, mark } kind = ball;
    int paint = 0;
    std::vector<Spot> spots;
    Vec3 size, turn;           // ball: radii and turn; mark: width, height
    float chin = 0;            // ball: this much narrower at its lower end
    float flat = 1;            // tube: thickness against width
    Vec3 face{0, 1, 0};        // tube: the direction that its flat side faces
    float from = 0, to = 360;  // degrees; hang: the arc's ends, 0 in front, 90 right; mark: yaw and pitch of its place
    float drop = 0, flare = 0,
          stiff = 0.05f,                  // hang: length; lower width / upper width; pull towards its shape at rest
        folds = 0, depth = 0, point = 0;  // hang: number and depth of its folds; 1: ends in a point
    float lift = 0;  // hang: drawn as if this much nearer to the viewer, so that cloth covers cloth
    int trim = -1;
    float trimWidth = 0;
    int liesOn = 0;      // mark: which of the figure's parts it lies on
    bool front = false;  // for parts of a mount: drawn again over the rider, unless he looks away
    std::string only;    // visible only in these actions, see isFor()
};

inline Vec3 onBall(const Part& ball, Vec3 direction) {
    float thin = 1 - ball.chin * smooth(0, 1, -direction.z);
    return direction * ball.size * Vec3{thin, thin * 0.5f + 0.5f, 1};
}

struct Solid {  // what cloth cannot enter
    Spot a, b;
    std::string only;
};

struct Figure {
    int width = 200, height = 200;
    int lift = 65;  // height of the canvas's middle over the feet; the same for figures that share clothes
    float scale = 1;
    bool shadow = false;  // only its shadow is painted
    std::vector<Paint> paints;
    std::vector<std::pair<int, Line>> newPaints;  // numbers and lines of those that the files it uses don't have
    std::vector<Bone> bones;
    std::vector<Limb> limbs;
    std::vector<Action> actions;
    std::vector<Part> parts;
    std::vector<Solid> solids;

    int bone(const std::string& name) const;
    const Limb* limbEnding(int bone) const;
};

Figure readFigure(Work&, const std::string& file);
// Fails if a new paint is on no part: a costume's misspelt `paint coatt` would leave the old coat.
void checkPaints(const Figure&);

using Pose = std::vector<Place>;  // one place for each bone
Pose poseAt(const Figure&, const Action&, float frame);

}
