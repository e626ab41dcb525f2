#pragma once
// How often this thread has allocated memory with `new`: for code that must not.

long allocations();
