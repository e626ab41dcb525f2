#pragma once
// How often this thread has allocated memory with `new`: for tests and measurements of code that must not.

long allocations();
