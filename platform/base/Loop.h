#pragma once

// Whether an animation or a sound starts again at its end.
enum class Loop : bool { no, yes };
