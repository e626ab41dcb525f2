#pragma once
// The looks that display objects can take: object.shader(Shader::SHADER_TYPE_GRAY), and object.shader() for the usual one.
// Values for those that take some follow: shader(SHADER_TYPE_BLUR, {{"resolution", {1280, 720}}, {"blurRadius", {10}}}).

namespace Shader {

inline constexpr const char *SHADER_TYPE_GRAY = "Gray", *SHADER_TYPE_FROZEN = "Frozen", *SHADER_TYPE_ICE = "Ice",
    *SHADER_TYPE_POISON = "Poison", *SHADER_TYPE_STONE = "Stone", *SHADER_TYPE_BANISH = "Banish", *SHADER_TYPE_RELIEF = "Relief",
    *SHADER_TYPE_BLUR = "Blur", *SHADER_TYPE_NEGATIVE = "Negative", *SHADER_TYPE_OUTLINE = "Outline",
    *SHADER_TYPE_BLACKWHITE = "BlackWhite", *SHADER_TYPE_BLINK = "Blink", *SHADER_TYPE_HIGHLIGHT = "Highlight",
    *SHADER_TYPE_RED = "Red", *SHADER_TYPE_JUMPRIDE = "JumpRide", *SHADER_TYPE_DARD = "Dark";

// For setEffect().
enum EffectType { SHADER_EFFECT_TYPE_NONE, SHADER_EFFECT_TYPE_HIGHLIGHT, SHADER_EFFECT_TYPE_GRAY, SHADER_EFFECT_TYPE_RED,
                  SHADER_EFFECT_TYPE_HIGHLIGHT_2 };

}
