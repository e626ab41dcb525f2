/*
 * Declares static functions that work on a Skill handed in by reference and keep no state of their
 * own. run() is the single public way in: a caller chooses an effect by number and can't call a
 * recipe directly, because they are all private. Skill and Role are just forward-declared, which
 * is enough for references.
 */
#pragma once

namespace earlier {

class Role;
class Skill;

// The effects for each `effect_type` of the table skill.
struct SkillRecipes {
    static void run(int effectType, Skill& skill);

private:
    // Takes the same parameter as the other recipes for a lone skill, so it can stand where one of
    // them is expected.
    static void nothing(Skill&) {}
    static void stroke(Skill& skill);
    static void seals(Skill& skill);
    static void starburst(Skill& skill);
    static void slash(Skill& skill);
    static void fan(Skill& skill);
    static void flight(Skill& skill);
    static void iceSky(Skill& skill);
    static void shot(Skill& skill);
    static void chain(Skill& skill);
    static void ahead(Skill& skill);
    static void narrowFan(Skill& skill);
    static void furrow(Skill& skill);
    static void ring(Skill& skill);
    static void onTarget(Skill& skill);
    static void line(Skill& skill);
    static void trap(Skill& skill);
    static void tornado(Skill& skill);
    static void iceSeals(Skill& skill);
    static void thrown(Skill& skill);
    static void onOwner(Skill& skill);
    static void volley(Skill& skill);
    static void arrow(Skill& skill);

    static void flyOutAndBack(Skill& skill, float scale);
    static void addGhosts(Skill& skill, Role& caster, float angle);
    static void shoot(Skill& skill, const Role& target, float launchHeight);
};

}
