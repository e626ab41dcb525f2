#pragma once
// The looks of pictures: object.shader(Shader::SHADER_TYPE_GRAY); object.shader() for the usual one.
// Some take values, by name: shader(SHADER_TYPE_BLUR, {{"resolution", {1280, 720}}, {"blurRadius", {10}}}).
//     Blur        resolution (x, y), blurRadius = 2, sampleStep = 1
//     Relief      width, height = the node's
//     Outline     u_threshold, u_radius, u_outlineColor (red, green, blue)
//     BlackWhite  u_threshold
//     JumpRide    tick

#include <array>
#include <string>
#include <vector>

namespace engine {
class Node;
}

namespace Shader {

inline constexpr const char *SHADER_TYPE_GRAY = "Gray", *SHADER_TYPE_FROZEN = "Frozen", *SHADER_TYPE_ICE = "Ice",
                            *SHADER_TYPE_POISON = "Poison", *SHADER_TYPE_STONE = "Stone",
                            *SHADER_TYPE_BANISH = "Banish", *SHADER_TYPE_RELIEF = "Relief", *SHADER_TYPE_BLUR = "Blur",
                            *SHADER_TYPE_NEGATIVE = "Negative", *SHADER_TYPE_OUTLINE = "Outline",
                            *SHADER_TYPE_BLACKWHITE = "BlackWhite", *SHADER_TYPE_HIGHLIGHT = "Highlight",
                            *SHADER_TYPE_RED = "Red";

// Looks with a shader program of their own. prepare() compiles it in advance.
inline constexpr const char* programs[] = {
    SHADER_TYPE_FROZEN, SHADER_TYPE_ICE,  SHADER_TYPE_POISON,   SHADER_TYPE_STONE,   SHADER_TYPE_BANISH,
    SHADER_TYPE_RELIEF, SHADER_TYPE_BLUR, SHADER_TYPE_NEGATIVE, SHADER_TYPE_OUTLINE, SHADER_TYPE_BLACKWHITE};
void prepare(const char* program);

// For setEffect().
enum EffectType {
    SHADER_EFFECT_TYPE_NONE,
    SHADER_EFFECT_TYPE_HIGHLIGHT,
    SHADER_EFFECT_TYPE_GRAY,
    SHADER_EFFECT_TYPE_RED,
    SHADER_EFFECT_TYPE_HIGHLIGHT_2,
};

using Values = std::vector<std::pair<std::string, std::array<float, 4>>>;

// These work on any node, including bones and texts.
void setShader(engine::Node&, const std::string& program = {}, Values = {});
void setCascadeShader(engine::Node&, const std::string& program = {}, const Values& = {});  // and all nodes below
void setEffect(engine::Node&, int effect);

}
