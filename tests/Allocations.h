#pragma once
// How often this thread has asked for memory with `new`, for tests and measurements of what must not.

long allocations();
