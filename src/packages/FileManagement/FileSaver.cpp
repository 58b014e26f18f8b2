#include "FileSaver.h"

void FileSaver::Save(const FileSystem& files, std::string path, std::string contents) {
    std::unique_lock lock(mutex);
    if (auto job = std::ranges::find(jobs, path, &Job::path); job != jobs.end())
        *job = {&files, std::move(path), std::move(contents)};
    else
        jobs.emplace_back(&files, std::move(path), std::move(contents));
    if (std::exchange(isRunning, true)) return;
    lock.unlock();
    if (thread.joinable()) thread.join();
    thread = std::thread(&FileSaver::Run, this);
}

void FileSaver::Run() {
    std::unique_lock lock(mutex);
    while (!jobs.empty()) {
        Job job = std::move(jobs.front());
        jobs.erase(jobs.begin());
        lock.unlock();
        Guard("saving a file", [&] {
            if (auto result = job.files->SaveFile(job.path, job.contents); !result)
                Log(LogLevel::Error, "Could not save " + result.error().ToText());
        });
        lock.lock();
    }
    isRunning = false;
}

void FileSaver::Finish() {
    if (thread.joinable()) thread.join();
}
