#pragma once
// How often this thread has called `new`: to test code that mustn't allocate.

long allocations();
