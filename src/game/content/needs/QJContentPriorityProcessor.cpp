/*
 * Passes on what someone waiting for content needs: urgency goes to the priorities for the
 * dependency as a whole, errors are cleared pack by pack in the downloader.
 */
#include "QJContentPriorityProcessor.h"

#include "DependencyPriorityManager.h"
#include "game/content/downloads/QJContentDownloader.h"

void QJContentPriorityProcessor::SetPriorityToImmediateForDependency(const ContentDependency& dependency) {
    priorities.SetDependencyPriority(dependency, QJPriorityUtils::Now);
}

void QJContentPriorityProcessor::ClearErrorsOnContentDependency(const ContentDependency& dependency) {
    for (const PackDependency& pack : dependency.Packs) downloader.ClearPackError(pack.Name);
}
