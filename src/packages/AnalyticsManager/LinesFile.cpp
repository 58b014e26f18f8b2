/*
 * Queues JSON lines and lets a short-lived thread append them to a file in batches. Add starts
 * that thread when none is running, and Run ends once the queue is empty. The mutex guards the
 * queue and isRunning but is free during the writing, so Add does not wait for the disk.
 */
#include "LinesFile.h"

#include <fstream>

namespace fs = std::filesystem;

void LinesFile::Add(Json line) {
    std::unique_lock lock(mutex);
    waiting.push_back(std::move(line));
    // Run finds the queue empty and clears isRunning under one lock, so a running thread is sure
    // to see this line.
    if (std::exchange(isRunning, true)) return;
    lock.unlock();
    // A former thread is done but still joinable, and assigning over a joinable std::thread ends
    // the program.
    Finish();
    thread = std::thread(&LinesFile::Run, this);
}

void LinesFile::Finish() {
    if (thread.joinable()) thread.join();
}

void LinesFile::Run() {
    std::unique_lock lock(mutex);
    while (!waiting.empty()) {
        auto lines = std::exchange(waiting, {});
        lock.unlock();
        Guard("the analytics file", [&] { Write(std::move(lines)); });
        lock.lock();
    }
    isRunning = false;
}

// A game that was killed, or a full disk, may have left half a line at the end.
static std::uintmax_t CutToWholeLines(const fs::path& path) {
    std::error_code none;
    if (!fs::is_regular_file(path, none)) return 0;
    const auto whole = fs::file_size(path);
    auto size = whole;
    std::ifstream file(path, std::ios::binary);
    for (std::string block; size > 0; size -= block.size()) {  // from the end
        block.resize(std::min<std::uintmax_t>(size, 4096));
        file.seekg(std::streamoff(size - block.size())).read(block.data(), std::streamsize(block.size()));
        if (auto lineEnd = block.rfind('\n'); lineEnd != std::string::npos) {
            // With 5000 bytes and the last line end at index 4000 of the final 4096, 95 bytes go
            // and 4905 stay.
            size -= block.size() - lineEnd - 1;
            break;
        }
    }
    if (size != whole) fs::resize_file(path, size);
    return size;
}

// A number of single precision reads as it was written: 0.4, and not 0.4000000059604645.
static void ShortenNumbers(Json& value) {
    if (value.is_structured())
        for (Json& part : value) ShortenNumbers(part);
    else if (value.is_number_float())
        if (auto number = value.get<double>(); number == double(float(number)))
            value = std::stod(fmt::format("{}", float(number)));
}

void LinesFile::Write(std::vector<Json> lines) const {
    std::string text;
    for (Json& line : lines) {
        ShortenNumbers(line);
        text += PrintJson(line) + "\n";
    }
    const std::uintmax_t size = CutToWholeLines(path);
    // An empty file takes any batch, even one above the limit. A full events.jsonl becomes
    // events.old.jsonl and replaces the former one.
    if (size > 0 && size + text.size() > mostBytes)
        fs::rename(path, fs::path(path).replace_extension("old" + path.extension().string()));
    std::ofstream file(path, std::ios::binary | std::ios::app);
    if (!(file << text << std::flush))
        LogOnce(LogLevel::Warn, "Analytics events are lost: " + path.string() + " cannot be written");
}
