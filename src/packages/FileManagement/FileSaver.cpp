/*
 * Passes files to a thread through a queue. Save adds a job and starts the thread if none is at
 * work; Run empties the queue and ends, keeping refused jobs apart for a later Save or Finish. The
 * lock is released while a file is written, so Save doesn't wait for the disk then.
 */
#include "FileSaver.h"

void FileSaver::Save(const FileSystem& files, std::string path, std::string contents) {
    // Otherwise TakeUpRefused would bring back the older contents of this path.
    GiveUp(path);
    std::unique_lock lock(mutex);
    TakeUpRefused();
    // A waiting job gets the new contents but keeps its turn.
    if (auto job = std::ranges::find(jobs, path, &Job::path); job != jobs.end())
        *job = {&files, std::move(path), std::move(contents)};
    else
        jobs.emplace_back(&files, std::move(path), std::move(contents));
    // A running thread will find the job, as it clears this flag under the same lock under which
    // it saw an empty queue.
    if (std::exchange(isRunning, true)) return;
    lock.unlock();
    // The last thread is done with its jobs, but assigning over a joinable one would end the
    // program.
    if (thread.joinable()) thread.join();
    thread = std::thread(&FileSaver::Run, this);
}

void FileSaver::TakeUpRefused() { std::ranges::move(std::exchange(refused, {}), std::back_inserter(jobs)); }

void FileSaver::Run() {
    std::unique_lock lock(mutex);
    while (!jobs.empty()) {
        Job job = std::move(jobs.front());
        jobs.erase(jobs.begin());
        lock.unlock();
        Guard("saving a file", [&] {
            const auto result = job.files->SaveFile(job.path, job.contents);
            if (!result && !job.wasRefused) Log(LogLevel::Error, "Could not save " + result.error().ToText());
            job.wasRefused = !result;
        });
        lock.lock();
        // Newer contents came in during the writing, so the refused ones must not be tried again.
        const bool isOutdated = std::ranges::count(jobs, job.path, &Job::path) > 0;
        if (job.wasRefused && !isOutdated) refused.push_back(std::move(job));
    }
    isRunning = false;
}

void FileSaver::Finish() {
    if (thread.joinable()) thread.join();
    if (refused.empty()) return;
    TakeUpRefused();
    // Runs on the calling thread, once: what is refused again stays in the list.
    Run();
}

bool FileSaver::GiveUp(const std::string& path) {
    std::lock_guard lock(mutex);
    return std::erase_if(refused, [&](const Job& job) { return job.path == path; }) > 0;
}
