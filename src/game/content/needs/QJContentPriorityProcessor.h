#pragma once
#include "ContentDependency.h"

class DependencyPriorityManager;
class QJContentDownloader;

// For whoever waits for content.
class QJContentPriorityProcessor : public Tracked {
public:
    QJContentPriorityProcessor(DependencyPriorityManager& priorities, QJContentDownloader& downloader)
        : priorities(priorities),
          downloader(downloader) {}

    void SetPriorityToImmediateForDependency(const ContentDependency& dependency);
    void ClearErrorsOnContentDependency(const ContentDependency& dependency);  // so that its packs are tried again

private:
    DependencyPriorityManager& priorities;
    QJContentDownloader& downloader;
};
