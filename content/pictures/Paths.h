#pragma once

namespace content {

// Any kind may put pictures of its own on sheets: a packed PictureIndex below this name joins ui/pictures.index. The
// kind "picture-index" has to come `after` it.
inline constexpr const char* sheetRecords = "parts/sheets/";

}
