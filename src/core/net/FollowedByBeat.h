#pragma once
// Of the packet that goes out now: a heart beat goes right behind it, whose answer tells that the server has dealt with it.
bool isFollowedByBeat();
