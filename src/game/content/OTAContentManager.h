#pragma once
#include "packages/DLCService/DLCManifest.h"

#include <list>

class DLCService;
enum class DLCFileState;

// Asks for over-the-air files by name, and tells when they are installed and when they go.  A request stands: it also
// counts for files that are listed later, and for one that goes and comes again.
class OTAContentManager : public Tracked {
public:
    struct Request {
        std::string name;      // in any letter case
        bool isPartOf = true;  // of the files' names, or the whole name of one
        float priority = 1;
        using Callback = std::function<void(const std::string& fileName, const std::string& installationPath)>;
        Callback installationCallback, removalCallback;
        std::string complaint = {};  // is logged if such a file isn't listed
    };

    void CompleteInitialisation(DLCService& dlcService);
    void RequestDownload(Request request);           // at once for what is installed already
    bool IsUnderWay(const std::string& name) const;  // a file of that name may still be installed

private:
    struct StandingRequest : Request {
        std::map<std::string, std::string> installed = {};  // what it was told of: the paths by file id
    };
    bool Fits(const Request& request, const std::string& fileId) const;
    void Apply(StandingRequest& request, const std::string& fileId);
    void Tell(const Request::Callback& callback, const std::string& fileId, const std::string& path);
    void OnOtaManifestUpdated();
    void OnDLCFileStateChange(const std::string& fileId, DLCFileState state, ManifestType type);

    Ref<DLCService> dlcService;
    std::list<StandingRequest> requests;  // a callback may add one
};
