/*
 * Works out where each bone of a figure is at one moment of an action. poseAt() starts from the
 * standing goals of the limbs, replaces them and the other bones' turns and shifts with the values
 * valueAt() blends from the keys, and then walks the bones from parent to child. Limbs are solved
 * as a whole by reach(), which derives their joints from the goal.
 */
#include "content/figures/Figure.h"

namespace content::figures {

// Needs at least one key, and the keys sorted by frame.
static Vec3 valueAt(const Track& track, const Action& action, float frame) {
    const auto& keys = track.keys;
    const int count = int(keys.size());
    const auto key = [&](int i) -> std::pair<float, Vec3> {
        if (!action.loop) return keys[std::size_t(std::clamp(i, 0, count - 1))];
        // Keys outside the list come from the neighbouring rounds. With 3 keys in 8 frames, index
        // -1 gives turn -1, so key 2 with its time 8 frames earlier.
        const int turn = (i < 0 ? i - count + 1 : i) / count;  // rounded down
        const auto& [at, value] = keys[std::size_t(i - turn * count)];
        return {at + float(turn * action.frames), value};
    };
    int i = -1;
    while (i + 1 < count && keys[std::size_t(i + 1)].first <= frame) ++i;
    const auto before = key(i), after = key(i + 1);
    // Before the first or after the last key of an action without a loop, both keys are the same
    // one; the gap is 0 and the value holds.
    const float gap = after.first - before.first, t = gap > 0 ? (frame - before.first) / gap : 0;
    return curve(key(i - 1).second, before.second, after.second, key(i + 2).second, t);
}

// Sets the three bones of a limb so that its end is at `goal`, or as near as it can reach.
static void reach(const Limb& limb, const Place& parent, const Place& ground, Vec3 goal, Vec3 aim, Place* bones) {
    // The caller must have placed the first bone already.
    const Vec3 shoulder = bones[0].at;
    const Vec3 wanted = (limb.ground ? ground(goal) : shoulder + parent.turn * goal) - shoulder;
    // Keeps the triangle of the two bones solvable and the limb slightly bent. Two bones of 10
    // reach from 0.5 to 19.9, and the length never gets to 0 as a divisor.
    const float nearest = std::abs(limb.upper - limb.lower) + 0.5f, farthest = (limb.upper + limb.lower) * 0.995f;
    const float length = std::clamp(wanted.length(), nearest, farthest);
    const Vec3 way = wanted.unit({0, 0, -1}), end = shoulder + way * length;
    // The law of cosines: bones of 10 and 10 with length 16 put the elbow 8 along the way and 6
    // aside.
    const float along = (length * length + limb.upper * limb.upper - limb.lower * limb.lower) / (2 * length);
    const float aside = std::sqrt(std::max(0.f, limb.upper * limb.upper - along * along));
    Vec3 bend = parent.turn * limb.bend;
    // Only the part of the bend at right angles to the way counts; if none is left, the parent's
    // forward axis serves.
    bend = (bend - way * bend.dot(way)).unit(parent.turn.y);
    const Vec3 elbow = shoulder + way * along + bend * aside;
    const auto hanging = [&](Vec3 from, Vec3 to) {  // a limb's bone runs along its own -z
        const Vec3 z = (from - to).unit(), x = parent.turn.y.cross(z).unit(parent.turn.x);
        return Turn{x, z.cross(x), z};
    };
    bones[0].turn = hanging(shoulder, elbow);
    bones[1] = {hanging(elbow, end), elbow};
    const Place& from = limb.ground ? ground : parent;
    bones[2] = {facing(from.turn * aim, limb.ground ? ground.turn.z : bones[1].turn.z), end};
}

Pose poseAt(const Figure& figure, const Action& action, float frame) {
    const std::size_t count = figure.bones.size();
    std::vector<Vec3> turnsOrGoals(count), shiftsOrAims(count);
    for (const Limb& limb : figure.limbs) {
        turnsOrGoals[std::size_t(limb.first + 2)] = limb.goal;
        shiftsOrAims[std::size_t(limb.first + 2)] = limb.aim;
    }
    for (const Track& track : action.tracks)
        (track.isShiftOrAim ? shiftsOrAims : turnsOrGoals)[std::size_t(track.bone)] = valueAt(track, action, frame);

    Pose pose(count);
    std::size_t nextLimb = 0;
    for (std::size_t i = 0; i < count; ++i) {
        const Bone& bone = figure.bones[i];
        const Place parent = bone.parent < 0 ? Place{} : pose[std::size_t(bone.parent)];
        // Works only if limbs are sorted by first bone and each has its three bones in a row. Keys
        // on a limb's first two bones have no effect, as only the entries of its end are read.
        if (nextLimb < figure.limbs.size() && figure.limbs[nextLimb].first == int(i)) {
            pose[i].at = parent(bone.offset);
            reach(figure.limbs[nextLimb++], parent, pose[0], turnsOrGoals[i + 2], shiftsOrAims[i + 2], &pose[i]);
            i += 2;
            continue;
        }
        Vec3 degrees = turnsOrGoals[i];
        // Left bones take the same degrees as right ones and are mirrored here. Shifts are not,
        // since the reader has mirrored them.
        if (bone.name.back() == 'L') degrees = {degrees.x, -degrees.y, -degrees.z};
        pose[i] = {parent.turn * turned(degrees), parent(bone.offset + shiftsOrAims[i])};
    }
    return pose;
}

}
