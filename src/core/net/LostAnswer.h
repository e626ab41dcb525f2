#pragma once
// The connection broke before the server had answered a packet that buys, claims, uses or starts something: whoever tells
// the player what he has asks for that when he is back. True once for each loss.
bool takeLostAnswer();
