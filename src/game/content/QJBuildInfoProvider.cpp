#include "QJBuildInfoProvider.h"

#include "packages/FileManagement/FileSystem.h"

std::optional<QJPostBuildInfo> QJBuildInfoProvider::GetPostBuildInfo() {
    if (postBuildInfo) return postBuildInfo;
    auto text = UnencryptedFileSystem(dataFolder).LoadFile("BuildInfo/PostBuildInfo.json");
    if (!text && text.error().IsMissing()) return std::nullopt;
    if (!text) throw DataError(text.error().ToText());
    QJPostBuildInfo info;
    FromJson(ParseJson(*text), info);
    return postBuildInfo = info;
}
