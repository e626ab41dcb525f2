/*
 * Stores a shader program, its values and an effect in a node's look(). Resetting a node that has
 * no look of its own does nothing.
 */
#include "core/base/Shader.h"

#include "core/PlatformParts.h"
#include "platform/engine/Renderer.h"

namespace Shader {

void prepare(const char* program) { PlatformParts::current().renderer.prepareProgram(program); }

static void setIfMissing(Values& values, const char* name, float value) {
    // A value that the caller gave takes precedence over the default.
    if (!contains(values, name, &Values::value_type::first)) values.push_back({name, {value}});
}

void setShader(engine::Node& node, const std::string& program, Values values) {
    if (program.empty() && !node.ownLook()) return;
    if (program == SHADER_TYPE_RELIEF) {
        setIfMissing(values, "width", node.getContentSize().width);
        setIfMissing(values, "height", node.getContentSize().height);
    } else if (program == SHADER_TYPE_BLUR) {
        setIfMissing(values, "blurRadius", 2);
        setIfMissing(values, "sampleStep", 1);
    }
    node.look().program = program;
    node.look().values = std::move(values);
}

void setCascadeShader(engine::Node& node, const std::string& program, const Values& values) {
    setShader(node, program, values);
    // Passes on the caller's values, not the completed ones, so with Relief each node gets its own
    // width and height.
    for (const Ref<engine::Node>& child : node.nodes()) setCascadeShader(*child, program, values);
}

void setEffect(engine::Node& node, int effect) {
    if (effect != SHADER_EFFECT_TYPE_NONE || node.ownLook()) node.look().effect = engine::Effect(effect);
}

}
