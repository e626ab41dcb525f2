#pragma once
// Shows where the time of long frames goes. With VELKARO_FRAMES=20 in the environment, each frame that took the main
// thread longer than 20 ms is printed, with its parts in milliseconds. The taps of a script don't count.
//     frame 5214, 87.3 s: 38.4 ms: touches 0.1, server 0.4, packets 29.8, timers 0.2, nodes 1.9, ...

#include <string>
#include <utility>
#include <vector>

class FrameLog {
public:
    FrameLog();
    void begin();
    void part(const char* name);  // call it when this part of the frame has ended
    void end();

private:
    double limit_ = 0;  // milliseconds; 0: no frame is printed
    long frame_ = 0;
    double startSeconds_ = 0, began_ = 0, last_ = 0;
    std::vector<std::pair<const char*, double>> parts_;
};

FrameLog& frameLog();
