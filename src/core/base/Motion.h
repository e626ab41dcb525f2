#pragma once

// Whether something moves to its new place, or is there at once.
enum class Motion : bool { none, animated };
