/*
 * Builds the shader programs and keeps each after its first use. Programs joins the source from
 * fixed pieces, or from a file for named effects, and picks the program by texture count and mask
 * or by name. Program compiles and links it, gives each sampler its texture unit and lists the
 * uniforms, so that set() can find them by name. All of this needs a current GL context.
 */
#include "platform/engine/Programs.h"

#include "platform/base/Errors.h"

#include <GLES2/gl2.h>

namespace engine {

// u_view scales and then shifts: a scale of 2 / 800 and a shift of -1 would bring x = 400 to 0,
// the middle. Colour, tone and slot come with each vertex, so nodes that differ in them can share
// a draw call.
static const char* vertexProgram = R"(
attribute vec2 a_at;
attribute vec2 a_uv;
attribute vec4 a_color;
attribute vec3 a_tone;
attribute float a_slot;
uniform vec4 u_view;
varying vec2 v_uv;
varying vec4 v_color;
varying vec3 v_tone;
varying float v_slot;
void main() {
    gl_Position = vec4(a_at * u_view.xy + u_view.zw, 0.0, 1.0);
    v_uv = a_uv;
    v_color = a_color;
    v_tone = a_tone;
    v_slot = a_slot;
}
)";

static const char* plainVertex = R"(
attribute vec2 a_at;
attribute vec2 a_uv;
attribute vec4 a_color;
uniform vec4 u_view;
varying vec2 v_uv;
varying vec4 v_color;
void main() {
    gl_Position = vec4(a_at * u_view.xy + u_view.zw, 0.0, 1.0);
    v_uv = a_uv;
    v_color = a_color;
}
)";

// High precision is optional in fragment shaders of OpenGL ES 2, hence the fallback to mediump.
static const char* plainFragment = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
varying vec2 v_uv;
varying vec4 v_color;
uniform sampler2D u_texture0;
void main() { gl_FragColor = texture2D(u_texture0, v_uv) * v_color; }
)";

// The varyings must have the same types as in the vertex program, or linking fails; this also
// binds a vertex file that belongs to a named effect.
static const char* fragmentHead = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
varying vec2 v_uv;
varying vec4 v_color;
varying vec3 v_tone;
varying float v_slot;
uniform sampler2D u_texture0;
)";

// A slot above 0.5 stands for no texture here and gives white, so the vertex colour remains.
// `#line` makes the compiler's messages count from the start of the effect's file instead of this
// head.
static const char* namedHead = R"(
uniform vec2 u_pixel;
uniform float u_time;
vec4 texel(vec2 uv) { return v_slot > 0.5 ? vec4(1.0) : texture2D(u_texture0, uv); }
#line 1
)";

// Gray, light and red are computed here, so that such nodes stay in one batch with all others.
static const char* usualBody = R"(
void main() {
    vec4 color = texel() * v_color;
    float gray = dot(color.rgb, vec3(0.30, 0.59, 0.11));
    color.rgb = mix(color.rgb, vec3(gray), v_tone.x);
    color.rgb += (color.rgb * 0.6 + 0.14 * color.a) * v_tone.y;
    color.rgb = mix(color.rgb, vec3(0.35 * color.a + 0.65 * gray, gray * 0.45, gray * 0.4), v_tone.z);
#ifdef MASK
    if (color.a <= u_threshold) discard;
#endif
    gl_FragColor = color;
}
)";

static std::string usualFragment(int textures, bool mask) {
    std::string text = mask ? std::string("#define MASK\nuniform mediump float u_threshold;\n") : "";
    text = fragmentHead + text;
    // Starts at 1, since fragmentHead declares u_texture0 already.
    for (int i = 1; i < textures; ++i) text += "uniform sampler2D u_texture" + std::to_string(i) + ";\n";
    text += "vec4 texel() {\n";
    for (int i = 0; i < textures; ++i) {
        std::string number = std::to_string(i);
        // Samplers can't be chosen freely by a varying in this GLSL, so a chain of comparisons
        // does it. Slot 2 fails at 0.5 and 1.5 and takes u_texture2 at 2.5; the half steps absorb
        // small errors of interpolation. A slot past the last texture falls through to white.
        text += "    if (v_slot < " + number + ".5) return texture2D(u_texture" + number + ", v_uv);\n";
    }
    return text + "    return vec4(1.0);\n}\n" + usualBody;
}

// ---- one program

static unsigned compile(unsigned kind, const std::string& text) {
    unsigned shader = glCreateShader(kind);
    const char* source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    int done = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &done);
    if (done) return shader;
    char log[600] = "";
    glGetShaderInfoLog(shader, sizeof log, nullptr, log);
    // The log is read before the shader is deleted, and the deletion comes before fail(), which
    // doesn't return.
    glDeleteShader(shader);
    fail(log);
}

Program::Program(const std::string& vertex, const std::string& fragment) : id_(glCreateProgram()) {
    // If the constructor throws, ~Program() doesn't run, so this deletes the GL program instead.
    // The last line disarms it once all has worked.
    struct Undo {
        Program* program;
        ~Undo() {
            if (program) glDeleteProgram(program->id_);
        }
    } undo{this};
    for (auto [kind, text] : {std::pair{GL_VERTEX_SHADER, &vertex}, {GL_FRAGMENT_SHADER, &fragment}}) {
        unsigned shader = compile(unsigned(kind), *text);
        glAttachShader(id_, shader);
        glDeleteShader(shader);  // the program keeps it as long as it needs it
    }
    const char* attributes[] = {"a_at", "a_uv", "a_color", "a_tone", "a_slot"};  // in the order of Attribute
    // Locations take effect at linking, so they are bound before it. Names a program lacks, like
    // a_tone in the plain one, do no harm.
    for (unsigned i = 0; i < std::size(attributes); ++i) glBindAttribLocation(id_, i, attributes[i]);
    glLinkProgram(id_);
    int done = 0, count = 0;
    glGetProgramiv(id_, GL_LINK_STATUS, &done);
    char text[600] = "";
    if (!done) {
        glGetProgramInfoLog(id_, sizeof text, nullptr, text);
        fail(text);
    }
    // Only uniforms that the linked program really uses are listed; set() passes over all other
    // names without an error.
    glGetProgramiv(id_, GL_ACTIVE_UNIFORMS, &count);
    for (int i = 0; i < count; ++i) {
        int size = 0;
        unsigned type = 0;
        glGetActiveUniform(id_, unsigned(i), sizeof text, nullptr, &size, &type, text);
        uniforms_.push_back({text, glGetUniformLocation(id_, text), type});
    }
    // glUniform calls act on the program in use, so it has to be current here and also before
    // set(). It stays current after the constructor.
    use();
    for (const Uniform& uniform : uniforms_) {
        // The last digit is the texture unit: u_texture3 reads from unit 3. Only one digit is
        // read, which is enough for the at most 8 textures of usual().
        if (uniform.name.starts_with("u_texture")) glUniform1i(uniform.place, uniform.name.back() - '0');
    }
    undo.program = nullptr;
}

Program::~Program() { glDeleteProgram(id_); }

void Program::use() const { glUseProgram(id_); }

void Program::set(const std::string& name, const std::array<float, 4>& value) const {
    for (const Uniform& uniform : uniforms_) {
        if (uniform.name != name) continue;
        // GL rejects a call that doesn't fit the uniform's type. A vec2 takes the first two of the
        // four values, and an int cuts 2.9 to 2.
        switch (uniform.type) {
        case GL_FLOAT: glUniform1fv(uniform.place, 1, value.data()); break;
        case GL_FLOAT_VEC2: glUniform2fv(uniform.place, 1, value.data()); break;
        case GL_FLOAT_VEC3: glUniform3fv(uniform.place, 1, value.data()); break;
        case GL_FLOAT_VEC4: glUniform4fv(uniform.place, 1, value.data()); break;
        case GL_INT: glUniform1i(uniform.place, int(value[0])); break;
        default: break;
        }
        return;
    }
}

// ---- all of them

const Program& Programs::usual(int textures, bool mask) {
    // Rounded up, so that few programs are compiled: 3 textures use the program for 4, and more
    // than 4 the one for 8.
    textures = textures <= 1 ? 1 : textures <= 4 ? 4 : 8;
    // Doubling leaves room for the mask: 4 textures give 8 without it and 9 with it.
    auto& place = usual_[textures * 2 + mask];
    if (!place) place = std::make_unique<Program>(vertexProgram, usualFragment(textures, mask));
    return *place;
}

const Program& Programs::plain() {
    if (!plain_) plain_ = std::make_unique<Program>(plainVertex, plainFragment);
    return *plain_;
}

const Program* Programs::named(const std::string& name) {
    auto found = named_.find(name);
    if (found != named_.end()) return found->second.get();
    // The empty entry is made before the attempt. If that fails, null stays in the map and later
    // calls return it without reading the files again, so callers must expect null.
    auto& place = named_[name];
    try {
        std::string fragment = read_("shader/" + name + ".fsh"), vertex = read_("shader/" + name + ".vsh");
        require(!fragment.empty(), "there is no such file");
        // The vertex file is optional; the fragment file isn't.
        if (vertex.empty()) vertex = vertexProgram;
        place = std::make_unique<Program>(vertex, std::string(fragmentHead) + namedHead + fragment);
    } catch (const std::exception& error) {
        warnOnce("shader/" + name + ".fsh: " + error.what());
    }
    return place.get();
}

}  // namespace engine
