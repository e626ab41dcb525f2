#pragma once
// Saved data goes into the database's journal, which is fast. From time to time the journal must be moved into the
// file, which waits for the disk. A thread does that, so that no frame waits.

#include <condition_variable>
#include <mutex>
#include <string>
#include <thread>

namespace server {

class Journal {
public:
    explicit Journal(const std::string& database, double secondsBetween = 20);
    ~Journal();  // destroy it before the database is closed

private:
    std::mutex lock_;
    std::condition_variable wake_;
    bool isEnding_ = false;
    std::thread thread_;
};

}
