#include "SampleServices.h"

#include "game/framework/application/AppLifecycle.h"
#include "packages/CommunicationServices/Http/HttpRequestBuilder.h"
#include "packages/CommunicationServices/Http/HttpResponse.h"
#include "packages/ConnectivityService/ConnectivityService.h"
#include "packages/TimeService/TimeService.h"
#include "packages/crashlogging/CrashLoggingService.h"

namespace {
struct Folder {
    std::string path = std::filesystem::temp_directory_path() / "brevlin-XXXXXX";
    Folder() {
        if (!mkdtemp(path.data())) throw std::runtime_error("no temporary folder");
    }
    ~Folder() {
        std::error_code ignored;
        std::filesystem::remove_all(path, ignored);
    }
};

struct SampleCrashLoggingProvider : ICrashLoggingProvider {
    std::string GetName() const override { return "SampleCrashLoggingProvider"; }
    void SetUserId(const std::string&) override {}
    void SetCustomMetadataItem(const std::string&, const std::string&) override {}
};
}

struct SampleServices::Parts {
    Folder folder;
    UnencryptedFileSystem fileSystem{folder.path};
    EncryptedFileSystem encryptedFileSystem{folder.path, "sample"};
    CrashLoggingService crashLogging{std::make_unique<SampleCrashLoggingProvider>()};
    ConnectivityService connectivity{fileSystem, encryptedFileSystem};
    TimeService time{{.connectivityService = &connectivity,
                      .fileSystem = fileSystem,
                      .encryptedFileSystem = encryptedFileSystem,
                      .applicationFocusChanged = AppLifecycle::GetInstance().OnApplicationFocusStateChanged}};
};

SampleServices::SampleServices() : parts(std::make_unique<Parts>()) {
    ServiceManager::Add(parts->crashLogging);
    ServiceManager::Add(parts->connectivity);
    ServiceManager::Add(parts->time);
    for (unsigned milliseconds : {84, 112, 97}) {
        HttpResponse response{.ResultCode = 200, .NetworkSuccess = true, .RoundTripTimeMilliseconds = milliseconds};
        parts->connectivity.ProcessResponse(HttpRequestBuilder().WithTimeoutSeconds(5), &response, 0);
    }
}
SampleServices::~SampleServices() = default;

void SampleServices::Update(float seconds) { ServiceManager::Update(seconds); }
