#pragma once

// What merging the server's copy into a model has led to.
struct MergeResult {
    bool MergeOccurred = false;
    bool RequiresMainMenuReload = false;  // the home screen shows something that is no longer true

    static constexpr MergeResult WithNoMerge() { return {}; }
    static constexpr MergeResult WithMerge() { return {.MergeOccurred = true}; }
    constexpr MergeResult AndRequiresMainMenuReload() const { return {true, true}; }

    constexpr MergeResult Union(MergeResult other) const {
        return {MergeOccurred || other.MergeOccurred, RequiresMainMenuReload || other.RequiresMainMenuReload};
    }
    bool operator==(const MergeResult&) const = default;
};
