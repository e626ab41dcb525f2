#pragma once
// What is saved goes into the database's journal, which is quick. Now and then all of it has to be moved into the file, and
// that waits for the disk: so a thread of its own does it, and no frame.

#include <condition_variable>
#include <mutex>
#include <string>
#include <thread>

namespace server {

class Journal {
public:
    explicit Journal(const std::string& database, double secondsBetween = 20);
    ~Journal();  // before the database is closed

private:
    std::mutex lock_;
    std::condition_variable wake_;
    bool isEnding_ = false;
    std::thread thread_;
};

}
