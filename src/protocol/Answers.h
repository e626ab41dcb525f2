#pragma once
// How the server answers requests. The game's packets use 1 for both success and refusal, so the type says which it is.
// A packet with more answers has its own enum.

enum class Granted : int { no, yes };
enum class Refused : int { no, yes };
