#pragma once

namespace content {

// The interface's font, of the Debian package fonts-lxgw-wenkai: readable at 18 units, and written as if by a brush.
inline constexpr const char* fontFile = "/usr/share/fonts/truetype/lxgw-wenkai/LXGWWenKai-Bold.ttf";

}
