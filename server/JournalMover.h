#pragma once
// Saved data goes into the database's journal, which is fast. Now and then, a thread moves the journal into the file,
// so that no frame waits for the disk.

#include <condition_variable>
#include <mutex>
#include <string>
#include <thread>

namespace server {

class JournalMover {
public:
    explicit JournalMover(const std::string& database, double secondsBetween = 20);
    ~JournalMover();  // destroy it before the database is closed

private:
    std::mutex lock_;
    std::condition_variable wake_;
    bool isEnding_ = false;
    std::thread thread_;
};

}
