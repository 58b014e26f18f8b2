#include "BackgroundWork.h"

#include <condition_variable>
#include <mutex>

namespace {
struct WorkCount {
    std::mutex mutex;
    std::condition_variable ended;
    int works = 0, delays = 0;
    std::chrono::duration<double> delayed{};  // before `delayedSince`
    std::chrono::steady_clock::time_point delayedSince;

    static WorkCount& Get() {
        static auto& count = *new WorkCount;  // threads may end after every static object
        return count;
    }
    std::chrono::duration<double> Delayed() const {
        return delayed + (delays > 0 ? std::chrono::steady_clock::now() - delayedSince : std::chrono::seconds());
    }
    void ChangeDelays(int by) {
        std::lock_guard lock(mutex);
        delayed = Delayed();
        delayedSince = std::chrono::steady_clock::now();
        delays += by;
    }
};
}

BackgroundWork::BackgroundWork() {
    WorkCount& count = WorkCount::Get();
    std::lock_guard lock(count.mutex);
    ++count.works;
}

BackgroundWork::~BackgroundWork() {
    WorkCount& count = WorkCount::Get();
    std::lock_guard lock(count.mutex);
    --count.works;
    count.ended.notify_all();
}

bool BackgroundWork::IsUnderWay() {
    WorkCount& count = WorkCount::Get();
    std::lock_guard lock(count.mutex);
    return count.works > count.delays;
}

void BackgroundWork::AwaitNextEnd(std::chrono::milliseconds atMost) {
    WorkCount& count = WorkCount::Get();
    std::unique_lock lock(count.mutex);
    count.ended.wait_for(lock, atMost, [&, before = count.works] { return count.works < before; });
}

float BackgroundWork::SecondsOfFrame(float usual) {
    if (!IsUnderWay()) return usual;
    AwaitNextEnd(std::chrono::milliseconds(2));
    return 0;
}

DeliberateDelay::DeliberateDelay() { WorkCount::Get().ChangeDelays(+1); }
DeliberateDelay::~DeliberateDelay() { WorkCount::Get().ChangeDelays(-1); }

double DeliberateDelay::Seconds() {
    WorkCount& count = WorkCount::Get();
    std::lock_guard lock(count.mutex);
    return count.Delayed().count();
}
