#include "content/figures/Figure.h"

namespace content::figures {

static Vec3 valueAt(const Track& track, const Action& action, float frame) {
    auto& keys = track.keys;
    int n = int(keys.size());
    auto key = [&](int i) -> std::pair<float, Vec3> {
        if (!action.loop) return keys[std::clamp(i, 0, n - 1)];
        int turn = i < 0 ? -1 : i / n;
        auto k = keys[i - turn * n];
        return {k.first + float(turn * action.frames), k.second};
    };
    int i = -1;
    while (i + 1 < n && keys[i + 1].first <= frame) ++i;
    auto before = key(i), after = key(i + 1);
    float gap = after.first - before.first;
    float t = gap > 0 ? (frame - before.first) / gap : 0;
    return curve(key(i - 1).second, before.second, after.second, key(i + 2).second, t);
}

static void reach(const Limb& limb, const Place& parent, const Place& ground, Vec3 goal, Vec3 aim, Place* bones) {
    Vec3 shoulder = bones[0].at;
    Vec3 end = limb.ground ? ground(goal) : shoulder + parent.turn * goal;
    Vec3 way = end - shoulder;
    float far = std::clamp(way.length(), std::abs(limb.upper - limb.lower) + 0.5f, (limb.upper + limb.lower) * 0.995f);
    way = way.unit({0, 0, -1});
    end = shoulder + way * far;
    float along = (far * far + limb.upper * limb.upper - limb.lower * limb.lower) / (2 * far);
    float aside = std::sqrt(std::max(0.f, limb.upper * limb.upper - along * along));
    Vec3 bend = parent.turn * limb.bend;
    bend = (bend - way * bend.dot(way)).unit(parent.turn.y);
    Vec3 elbow = shoulder + way * along + bend * aside;
    auto hanging = [&](Vec3 from, Vec3 to) {  // a limb's bone runs along its own -z
        Vec3 z = (from - to).unit();
        Vec3 x = parent.turn.y.cross(z).unit(parent.turn.x);
        return Turn{x, z.cross(x), z};
    };
    bones[0].turn = hanging(shoulder, elbow);
    bones[1] = {hanging(elbow, end), elbow};
    auto& from = limb.ground ? ground : parent;
    bones[2] = {facing(from.turn * aim, limb.ground ? ground.turn.z : bones[1].turn.z), end};
}

Pose poseAt(const Figure& figure, const Action& action, float frame) {
    std::size_t count = figure.bones.size();
    std::vector<Vec3> main(count), second(count);
    for (auto& limb : figure.limbs) {
        main[limb.first + 2] = limb.goal;
        second[limb.first + 2] = limb.aim;
    }
    for (auto& track : action.tracks) (track.isShiftOrAim ? second : main)[track.bone] = valueAt(track, action, frame);

    Pose pose(count);
    std::size_t nextLimb = 0;
    for (std::size_t i = 0; i < count; ++i) {
        auto& bone = figure.bones[i];
        Place parent = bone.parent < 0 ? Place{} : pose[bone.parent];
        if (nextLimb < figure.limbs.size() && figure.limbs[nextLimb].first == int(i)) {
            pose[i].at = parent(bone.offset);
            reach(figure.limbs[nextLimb++], parent, pose[0], main[i + 2], second[i + 2], &pose[i]);
            i += 2;
            continue;
        }
        Vec3 degrees = main[i];
        if (bone.name.back() == 'L') degrees = {degrees.x, -degrees.y, -degrees.z};
        pose[i] = {parent.turn * turned(degrees), parent(bone.offset + second[i])};
    }
    return pose;
}

}
