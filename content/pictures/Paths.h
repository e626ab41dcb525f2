#pragma once

namespace content {

// Any kind may put pictures of its own on sheets: a packed PictureIndex below this name joins ui/pictures.index. The
// kind "picture-index" must list that kind in `after`.
inline constexpr const char* sheetRecords = "parts/sheets/";

}
