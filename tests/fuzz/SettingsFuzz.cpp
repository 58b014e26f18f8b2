// Any JSON: read as targeting rules of both engines, which are then asked, and as the block of every settings model.
// A block may be refused; nothing else may happen.
#include "game/settings/SettingsModels.h"
#include "game/settings/targeting/PlayerTargeting.h"
#include "game/settings/targeting/ValidationCriteriaFactory.h"
#include "game/startup/Game.h"

namespace {
void AskAsRules(const Json& json) {
    IPlayerFacts facts;
    facts.now = Always(2'000'000'000);
    facts.dateTimeNow = Always(DateTime::FromEpochSeconds(2'000'000'000));
    facts.purchaseHistory = Always(std::vector<IPlayerFacts::Purchase>{{"a", 1000, 4.99}});
    facts.rewardedAdTimes = facts.levelCompletionTimes = Always(std::vector<std::int64_t>{1000});
    facts.saleViews = Always(std::vector<IPlayerFacts::SaleView>{{"a", 1000}});
    JsonValidationCriteriaFactory(facts).Create(json)->IsMet();
    ComplaintsAboutJsonRules(json);

    ValidationCriteria record;
    try {
        FromJson(json, record, {.anyCase = true});
    } catch (const DataError&) { return; }
    PlayerTargeting targeting(facts);
    targeting.IsInitialised = true;
    targeting.IsValid(record, true);
    targeting.ValidationList(record, true);
    ValidationCriteriaFactory(facts).Create(record)->IsMet();
}

void ReadAsBlock(const SettingsModelType& type, const Json& json) {
    SettingsModelType::Model model;
    try {
        model = type.Read(json);
    } catch (const std::exception&) { return; }
    model->Check();
    type.clone(*model);
    type.Defaults(model.get());
}
}

extern "C" int LLVMFuzzerTestOneInput(const char* data, std::size_t size) {
    SetLogSink([](LogLevel, const std::string&) {});
    Game::RegisterTypesOnce();
    Json json;
    try {
        json = ParseJson({data, size});
    } catch (const DataError&) { return 0; }
    AskAsRules(json);
    for (const SettingsModelType& type : SettingsModels()) ReadAsBlock(type, json);
    // The shipped file makes a good seed, so each block of such a file goes to its own model.
    for (const SettingsModelType& type : SettingsModels())
        if (json.contains("DataModels") && json["DataModels"].contains(type.className))
            ReadAsBlock(type, json["DataModels"][type.className]);
    return 0;
}
