#pragma once
// What a file of steps/ needs in order to give rows of StartupOrder.cpp their bodies:
//
//     STARTUP_STEP(CreateAssetManager) { Project().AssetManager = &startup.Make<AssetManager>(); }
//     STARTUP_TASK(ConnectOffline) { (void)co_await startup.Get<GameManagerService>().Connect(true); }
//
// The file needs no registration.  A body that throws ends the start-up with the error screen.
#include "engine/Engine.h"
#include "game/framework/Refs.h"
#include "game/startup/GameSetup.h"
#include "packages/services/ServiceManager.h"

class Console;

// Owns what the steps make, for as long as the game runs, and carries it from one step to the next.
class Startup : public Tracked {
public:
    Startup(GameSetup setup, Ref<Console> console) : setup(std::move(setup)), console(console) {}
    ~Startup() override;  // destroys in reverse order: what was made later may use the rest to its end

    template<class T, class... Args> T& Make(Args&&... args) {
        auto object = std::make_shared<T>(std::forward<Args>(args)...);
        made.push_back({&typeid(T), object});
        return *object;
    }
    template<class T, class... Args> T& MakeService(Args&&... args) {  // and adds it to the ServiceManager
        T& service = Make<T>(std::forward<Args>(args)...);
        ServiceManager::Add(service);
        return service;
    }
    template<class T> T& LoadSettings(const std::string& resource) {  // makes it from data/<resource>.json
        T& settings = Make<T>();
        Read(resource, &settings, fieldType<T>);
        return settings;
    }
    template<class T> T& Get() const {  // what an earlier step made; throws when none did
        return *static_cast<T*>(Find(typeid(T), __PRETTY_FUNCTION__));
    }

    const GameSetup setup;
    const Ref<Console> console;

    // ---- Decisions that later steps follow ----
    bool asksForConsent = false;                // the player has questions to answer before the first scene
    bool isOver = false;                        // no further row runs: a forced update has taken over
    std::optional<std::string> looseLevelFile;  // from the command line: the only level read from outside the data
    std::string starterScene;                   // empty: the home screen
    bool hasBegunTestersEvent = false;          // a later login of the same run begins none

private:
    struct Made {
        const std::type_info* type;
        std::shared_ptr<void> object;
    };
    void* Find(const std::type_info& type, const char* prettyFunction) const;
    static void Read(const std::string& resource, void* record, const FieldType& type);
    std::vector<Made> made;
};

using StartupBodies = std::map<std::string, std::function<Task<>(Startup& startup)>>;
StartupBodies& ShippedStartupBodies();
bool AddStartupBody(const char* row, void (*body)(Startup&));
bool AddStartupBody(const char* row, Task<> (*body)(Startup&));

#define STARTUP_STEP(Row) STARTUP_BODY(void, Row)
#define STARTUP_TASK(Row) STARTUP_BODY(Task<>, Row)
#define STARTUP_BODY(Result, Row)                                                                                      \
    Result StartupBodyOf##Row(Startup&); /* not static: the linker refuses a second body for the row */                \
    static const bool hasStartupBody##Row = AddStartupBody(#Row, StartupBodyOf##Row);                                  \
    Result StartupBodyOf##Row([[maybe_unused]] Startup& startup)
