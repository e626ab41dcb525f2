#pragma once

// A mount is drawn in two halves, behind and in front of its rider. All other models are whole: `back`.
enum class ModelHalf : bool { back, front };
