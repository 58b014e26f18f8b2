#pragma once

struct SaveOptions {
    bool immediate = false;         // otherwise it waits until 10 s have passed since the last save or load
    bool forceOfflineSave = false;  // a save stays on the device if every request since the last one has said so
    // Called once the models, as they are at this request, are on the device's disk.
    std::function<void()> whenOnDisk = {};
};
