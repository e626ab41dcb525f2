#pragma once
// Fetches the files of a manifest into a staging folder, and checks their sums, for updates and extension packs.
// Releasing the object stops it; complete files stay for the next attempt.

#include "platform/base/Call.h"
#include "platform/base/Scope.h"
#include "platform/zr/Update.h"

namespace zr {
struct DownloadRecord;
class Downloader;
}

struct DownloadProgress {
    std::int64_t bytes = 0, allBytes = 0;
    int files = 0, allFiles = 0;
    std::int64_t began = 0;  // milliseconds on the client's clock

    std::string amounts() const;  // "0.25MB/0.60MB"
    std::string speed() const;    // "1.20MB/s"; "" while it is unknown
};
constexpr double megabyte = 1048576;
std::string megabytes(double bytes);  // "0.60MB"

class FileFetch : public Counted {
public:
    struct Order {
        std::string address, staging;  // both end in "/"
        update::Manifest files;
        int retries = 0;  // for each file
        Call<void(const DownloadProgress&)> onProgress;
        Call<void(update::Manifest failed)> onEnd;
    };
    explicit FileFetch(Order order);
    ~FileFetch() override;
    void start();

private:
    void onClear() override;
    void push(const std::string& path);
    void onRecord(const zr::DownloadRecord& record);
    void fileEnded(const std::string& path, const zr::DownloadRecord& record);

    Order order_;  // the files are those not finished yet
    update::Manifest failed_;
    std::map<std::string, int> retried_;
    DownloadProgress progress_;
    Ref<zr::Downloader> downloader_;
};

// Fetches a manifest that must have the given sum. `reached`: the server has answered, perhaps with a wrong file.
using ManifestAnswer = Call<void(bool reached, const std::optional<update::Manifest>&)>;
void fetchManifest(Scope& scope, const std::string& url, const std::string& md5, ManifestAnswer answer);

// Removes complete staged files from the list.
void excludeStaged(update::Manifest& files, const std::string& staging);
