/*
 * Runs the HTTP transfers on one thread around a curl multi handle. send() wraps a request in a
 * Transfer, registers it with Background and queues it in waiting_; the thread moves it to
 * running_, drives it, and takes it out when curl reports its end or it is cancelled. Other
 * threads reach the worker through waiting_, under lock_, and a wakeup.
 */
#include "platform/engine/Http.h"

#include "platform/engine/Transfer.h"

#include <mutex>

namespace engine {

class Http::Worker {
public:
    Worker() : multi_(curl_multi_init()), thread_([this] { run(); }) {}

    // The flag is set before the wakeup, or the thread could go back to sleep. Transfers are
    // released after the join, when run() has taken their handles out of multi_.
    ~Worker() {
        stopping_ = true;
        curl_multi_wakeup(multi_);
        thread_.join();
        running_.clear();
        curl_multi_cleanup(multi_);
    }

    void add(std::shared_ptr<Transfer> transfer) {
        {
            std::lock_guard held(lock_);
            waiting_.push_back(std::move(transfer));
        }
        curl_multi_wakeup(multi_);
    }

private:
    void run() {
        while (!stopping_) {
            begin();
            int active = 0;
            curl_multi_perform(multi_, &active);
            int left = 0;
            while (CURLMsg* message = curl_multi_info_read(multi_, &left)) {
                // end() removes the handle, which invalidates `message`, so both fields are passed
                // by value.
                if (message->msg == CURLMSG_DONE) end(message->easy_handle, message->data.result);
            }
            // Returns after 500 ms at the latest, so begin() notices even a cancellation that came
            // without a wakeup.
            curl_multi_poll(multi_, nullptr, 0, 500, nullptr);
        }
        for (auto& transfer : running_) {
            curl_easy_setopt(transfer->easy(), CURLOPT_QUICK_EXIT, 1L);  // don't wait for a name server
            curl_multi_remove_handle(multi_, transfer->easy());
        }
    }

    void begin() {
        std::list<std::shared_ptr<Transfer>> fresh;
        {
            std::lock_guard held(lock_);
            fresh.swap(waiting_);
        }
        // Cancelled requests first, since a new one may need their file.
        std::erase_if(running_, [&](auto& transfer) {
            if (!transfer->cancelled) return false;
            curl_multi_remove_handle(multi_, transfer->easy());
            transfer->end(CURLE_ABORTED_BY_CALLBACK);  // closes the file
            return true;
        });
        for (auto& transfer : fresh) {
            if (transfer->cancelled || !transfer->begin(running_)) continue;
            curl_multi_add_handle(multi_, transfer->easy());
            running_.push_back(transfer);
        }
    }

    void end(CURL* easy, CURLcode result) {
        curl_multi_remove_handle(multi_, easy);
        // Handles enter and leave multi_ together with their transfers in running_, so the search
        // finds one.
        auto found = std::find_if(running_.begin(), running_.end(), [&](auto& one) { return one->easy() == easy; });
        std::shared_ptr<Transfer> transfer = *found;
        running_.erase(found);
        if (transfer->end(result)) return;
        std::lock_guard held(lock_);  // another try, without the partial data
        waiting_.push_back(std::move(transfer));
        // Ends the coming poll at once; otherwise the new try could wait for up to 500 ms.
        curl_multi_wakeup(multi_);
    }

    CURLM* multi_;
    std::mutex lock_;
    std::list<std::shared_ptr<Transfer>> waiting_;  // protected by lock_
    std::list<std::shared_ptr<Transfer>> running_;  // used by the thread only
    std::atomic<bool> stopping_ = false;
    std::thread thread_;  // last: it uses all the others
};

Http::Http(Background& background) : background_(background) {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    // Not in the initializer list, because curl_global_init() must come before the worker's first
    // curl call.
    worker_ = std::make_unique<Worker>();
}

Http::~Http() = default;

Ref<Counted> Http::send(HttpRequest request, Call<void(const HttpReply&)> done, Background::Progress progress) {
    auto transfer = std::make_shared<Transfer>(std::move(request));
    // The callback shares the transfer, so `reply` still exists when the thread has dropped its
    // own reference.
    auto watch = background_.watch(transfer, [transfer, done = std::move(done)] {
        if (done) done(transfer->reply);
    }, std::move(progress));
    worker_->add(std::move(transfer));
    return watch;
}

}  // namespace engine
