#pragma once
// The device's shader programs: the built-in ones, which draw nearly everything, and those of the content package.
//
// shader/<name>.fsh is only the fragment program. A common head is put before it, which declares:
//     vec4 texel(vec2 uv)     the texture's colour at uv, alpha multiplied in
//     v_uv                    the point of the texture that is drawn
//     v_color                 the node's colour and opacity, by which the result has to be multiplied
//     u_pixel                 the size of one of the texture's pixels, as a part of the texture
//     u_time                  seconds, from 0 to 2 pi again and again, as some devices calculate with small numbers
//                             only. In sin(u_time * speed), a whole speed makes no jump
// It may declare more uniforms: Look::values sets them. shader/<name>.vsh is the vertex program, if it needs its own.

#include <array>
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

namespace engine {

class Program {
public:
    enum Attribute { at, uv, color, tone, slot };

    Program(const std::string& vertex, const std::string& fragment);  // throws with the compiler's message
    Program(const Program&) = delete;
    ~Program();

    void use() const;
    void set(const std::string& uniform, const std::array<float, 4>& value) const;  // unknown ones are ignored

private:
    struct Uniform {
        std::string name;
        int place;
        unsigned type;
    };
    unsigned id_ = 0;
    std::vector<Uniform> uniforms_;
};

class Programs {
public:
    explicit Programs(std::function<std::string(const std::string& path)> read) : read_(std::move(read)) {}

    // `mask`: drops pixels whose alpha isn't above the threshold.
    const Program& usual(int textures, bool mask);
    const Program& plain();                         // faster: for one texture, not greyed, lit up or reddened
    const Program* named(const std::string& name);  // null: it is missing or damaged, which is logged once

private:
    std::function<std::string(const std::string&)> read_;
    std::map<int, std::unique_ptr<Program>> usual_;
    std::unique_ptr<Program> plain_;
    std::map<std::string, std::unique_ptr<Program>, std::less<>> named_;
};

}  // namespace engine
