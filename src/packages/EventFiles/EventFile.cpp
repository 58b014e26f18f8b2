/*
 * Turns the description of an event into the JSON for one of its runs. The Describe methods bind
 * the description's fields by name, and ContentFor then puts together texts, view, components and
 * downloads. The parts refer to one another by their "rel" names: rewards name goals, goals name
 * the item, and the view names texts and downloads. A name changed in one place must therefore
 * change in the other. A reward condition that cannot be read ends the work with a DataError.
 */
#include "EventFile.h"

// The start of round 0, from which the other rounds are counted.
const DateTime EventFile::firstMonday = DateTime::FromText("2026-01-05T00:00:00Z");

// Days count from 1 and the last one is included: in round 0, from 1 to 3 runs from 5 January
// 00:00 until 8 January 00:00.
EventFile::Run::Times EventFile::Run::In(int round) const {
    const DateTime monday = firstMonday + fortnight * round;
    return {monday + 24h * (from - 1), monday + 24h * to};
}

void EventFile::Run::Describe(Fields& fields) {
    fields("from", from);
    fields("to", to);
    fields("view", view);
}

void EventFile::Reward::Describe(Fields& fields) {
    fields("at", at).Required();
    fields("costs", costs);
    fields("product", product);
    fields("pays", pays).Required();
}

void EventLeague::Describe(Fields& fields) {
    fields("groups", groups);
    fields("players", players);
    fields("leastPerDay", leastPerDay);
    fields("mostPerDay", mostPerDay).Required();
    fields("step", step);
}

void EventFile::Describe(Fields& fields) {
    fields("type", type).Required();
    fields("runs", runs);
    fields("onlyForTesters", isOnlyForTesters);
    fields("tester", tester);
    fields("testerStarts", testerStarts);
    fields("customPayload", customPayload);
    fields("collectableItemId", collectableItemId);
    fields("fromLevel", fromLevel);
    fields("shownFromLevel", shownFromLevel);
    fields("viewType", viewType);
    fields("view", view);
    fields("rewards", rewards);
    fields("league", league);
    fields("giveaway", isGiveaway);
    fields("components", components);
    fields("texts", texts);
}

// ---- Its parts ----

static Json EventPart(const char* type, const std::string& rel, Json data) {
    // The common wrapper of a part; `rel` is the name by which other parts refer to it.
    return {{"type", type}, {"rel", rel}, {"data", std::move(data)}};
}

// The type also serves as the part's name, and the level is written as text.
static Json LevelCriterion(const std::string& type, int level) {
    return EventPart("criterion-v1", type, {{"type", type}, {"value", std::to_string(level)}});
}

static Json GoalOf(const std::string& rel, const char* item, const std::string& comparator, const std::string& number) {
    // std::atoi gives 0 for text that is no number, so this refuses that along with zero and
    // negatives.
    if (std::atoi(number.c_str()) < 1) throw DataError(fmt::format("expected a number above 0, not \"{}\"", number));
    // The "item" here is the name of the collectable item that ComponentsFor adds.
    const Json rule = {{"collectable-item-rel", "item"},
                       {"type", item},
                       {"comparator", comparator},
                       {"formula-type", "constant-type"},
                       {"values", Json::array({{{"value", std::atoi(number.c_str())}}})}};
    return EventPart("goal-v3", rel, {{"rules", Json::array({rule})}});
}

// ">= 40" asks for collected items; "place 3" and "place 4-10" for a place in the event's league.
static std::vector<Json> GoalsFor(const std::string& at, const std::string& rel) {
    static constexpr auto items = "collectable-item", place = "leaderboard-position";
    const std::vector<std::string> words = Split(at, " ");
    if (words.size() != 2) throw DataError(fmt::format("at \"{}\": expected \">= 40\" or \"place 3\"", at));
    if (words[0] != "place") return {GoalOf(rel, items, words[0], words[1])};
    const std::vector<std::string> range = Split(words[1], "-");
    if (range.size() == 1) return {GoalOf(rel, place, "=", range[0])};
    // A range needs two goals with names of their own: for "G2", "place 4-10" gives "G2-from" with
    // >= 4 and "G2-to" with <= 10.
    return {GoalOf(rel + "-from", place, ">=", range[0]), GoalOf(rel + "-to", place, "<=", range[1])};
}

static Json RewardAfter(const std::vector<Json>& goals, const EventFile::Reward& reward, const std::string& rel) {
    Json credits = Json::array(), rules = Json::array();
    for (auto& [item, quantity] : reward.pays)
        credits.push_back({{"currency", item}, {"creditType", item}, {"quantity", quantity}});
    // One rule for each goal, so a reward for a range of places has two.
    for (const Json& goal : goals) rules.push_back({{"comparator", "isGoalComplete"}, {"goal-rel", goal["rel"]}});
    return EventPart("reward-v2", rel,
                     {{"rules", rules},
                      {"credits", credits},
                      {"type", "items"},
                      {"reward-view-rel", ""},
                      {"iap-id", reward.product},
                      {"additional-unlock-criteria", reward.costs}});
}

Json EventFile::ComponentsFor(const Run& run) const {
    // Starts from a copy of the components written in the event's file, so those stay and the
    // generated ones are added after them.
    Json all = components;
    const Json item = {{"type", "collectable-item"}, {"item-group-rel", ""}, {"view-rel", ""}};
    all["items"].push_back(EventPart("collectable-item-v1", "item", item));
    if (fromLevel) {
        // A run for every level requires level 0, whatever the event asks for. Without `fromLevel`
        // no level criteria are added at all.
        const int level = run.isForEveryLevel ? 0 : *fromLevel;
        // An event can be visible before it can be played, but not the other way round: required
        // from 20 and shown from 15 gives 15 and 20, while shown from 25 gives 20 and 20.
        all["levels"].push_back(LevelCriterion("visibility-level", std::min(level, shownFromLevel.value_or(level))));
        all["levels"].push_back(LevelCriterion("required-level", level));
    }
    std::map<std::string, std::vector<Json>> goals;  // those that ask for the same share one
    for (std::size_t i = 0; i < rewards.size(); ++i) {
        // The condition's text is the key, so only identical texts share goals.
        auto [known, isNew] = goals.try_emplace(rewards[i].at);
        // Goals are named after the first reward that asks for them: if rewards 1 and 3 both say
        // ">= 40", they share "G1", and reward 2 has "G2".
        if (isNew) known->second = GoalsFor(rewards[i].at, fmt::format("G{}", i + 1));
        if (isNew)
            for (const Json& goal : known->second) all["goals"].push_back(goal);
        all["rewards"].push_back(RewardAfter(known->second, rewards[i], fmt::format("R{}", i + 1)));
    }
    return all;
}

// ---- All of it ----

Json EventFile::TextsIn(const std::string& language) const {
    Json all = Json::array();
    // The English texts decide which ids exist. An id missing from the translation falls back to
    // English, and one found only in the translation is left out.
    if (!texts.contains("en")) return all;
    auto translated = texts.find(language);
    for (auto& [id, english] : texts.at("en")) {
        const bool isTranslated = translated != texts.end() && translated->second.contains(id);
        all.push_back({{"rel", id}, {"text", isTranslated ? translated->second.at(id) : english}});
    }
    return all;
}

Json EventFile::ViewFor(const Run& run, const Json& shownTexts, const Json& downloads) const {
    // Each text and download first becomes a member that refers to itself by name. The updates
    // below overwrite equal names, so the event's view wins over these, and the run's view over
    // both.
    Json members = Json::object();
    for (const Json* list : {&shownTexts, &downloads})
        for (const Json& part : *list) members[part["rel"].get<std::string>()] = part["rel"];
    members.update(view);
    members.update(run.view);
    return EventPart(viewType.c_str(), "view", std::move(members));
}

Json EventFile::ContentFor(const std::string& name, const Run& run, const std::string& language,
                           const Json& downloads) const {
    // Made once and used for both the view and "locale-text", so the names in the view match the
    // texts sent along.
    const Json localeText = TextsIn(language);
    // Without a view type the list of views stays empty, but the components are still sent.
    const Json views = viewType.empty() ? Json::array() : Json::array({ViewFor(run, localeText, downloads)});
    return {{"content", {{"component-views", views}, {"components", ComponentsFor(run)}}},
            {"assets", downloads},
            {"locale-text", localeText},
            {"content-analytics-id",
             {{"experimentId", ""},
              {"packageId", name},
              {"segmentId", ""},
              {"experimentLabel", nullptr},
              {"iteration", run.number},
              {"eventName", name},
              {"packageInstanceUuid", fmt::format("{}-{}", name, run.number)}}},
            {"links", Json::array()},
            {"custom-payload", customPayload}};
}

// The build names them after the picture and a hash of what it shows: "panel-1f0c9b7e.png".
Json EventFile::DownloadsIn(const std::filesystem::path& folder, const std::string& address) {
    Json downloads = Json::array();
    std::error_code error;  // there may be none
    // If the folder cannot be opened, the iterator equals the end at once and the result is an
    // empty array.
    for (const auto& file : std::filesystem::directory_iterator(folder, error)) {
        const std::string name = file.path().filename();
        // The name is appended as it is, so `address` must bring its own separator. Only the last
        // hyphen splits off the hash: "main-panel-1f0c9b7e.png" gives the type "png" and the name
        // "main-panel", which the view uses as a member.
        downloads.push_back({{"href", address + name},
                             {"type", name.substr(name.rfind('.') + 1)},
                             {"rel", name.substr(0, name.rfind('-'))}});
    }
    return downloads;
}
