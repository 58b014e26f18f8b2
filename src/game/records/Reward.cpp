/*
 * Describes a reward's fields, with a nested ad reward as an optional field, and checks and
 * compares rewards. Init is meant to run once the fields are filled and goes on into the ad
 * reward. Names of reward types pass through a single table, which knows four of them.
 */
#include "Reward.h"

// A reward holds another one, which std::optional can't.
template<> constexpr FieldType fieldType<std::shared_ptr<const Reward>> = {
    .kind = FieldType::Optional,
    .item = &fieldType<Reward>,
    .clear = [](void* field) { static_cast<std::shared_ptr<const Reward>*>(field)->reset(); },
    .add = [](void* field, const std::string&) -> void* {
        // Made non-const so that the caller can fill it through the returned pointer. The field
        // holds the ownership, so that pointer lasts only as long as a reward shares the object.
        auto reward = std::make_shared<Reward>();
        *static_cast<std::shared_ptr<const Reward>*>(field) = reward;
        return reward.get();
    },
    .each =
        [](void* field, const FieldType::Visit& visit) {
            if (auto& reward = *static_cast<std::shared_ptr<const Reward>*>(field))
                visit({}, const_cast<Reward*>(reward.get()));
        }};

void Reward::Describe(Fields& fields) {
    fields("set", set);
    fields("setReference", setReference);
    fields("items", items);
    fields("minLevel", minLevel);
    fields("maxLevel", maxLevel);
    fields("includeFor", includeFor);
    fields("type", type);
    fields("adReward", adReward);
    fields("playerLevel", playerLevel);
    fields("uniqueId", uniqueId).OmitEmpty();
}

void Reward::Init() const {
    // The converted types are dropped; the call is made for the exception that an unknown name
    // throws.
    std::ranges::for_each(includeFor, RewardDeserializeUtils::ToRewardType);
    if (adReward) adReward->Init();
}

bool Reward::IsEligible(int currentGameLevel) const {
    // Both ends count: 10 to 20 admits 10 and 20. With a minimum of 10 and a maximum of 5, level
    // 30 passes too.
    return currentGameLevel >= minLevel && (maxLevel < 1 || maxLevel < minLevel || currentGameLevel <= maxLevel);
}

bool Reward::Equals(const Reward& other) const {
    auto scalars = [](const Reward& r) {
        return std::tuple(r.set, r.setReference, r.items.size(), r.minLevel, r.maxLevel, r.playerLevel, r.type);
    };
    auto isInOther = [&](const RewardPayout& payout) { return std::ranges::count(other.items, payout) > 0; };
    // The numbers, the size of the lists among them, are compared first, so lists of different
    // length are not searched.
    return scalars(*this) == scalars(other) && std::ranges::all_of(items, isInOther);
}

RewardType RewardDeserializeUtils::ToRewardType(const std::string& name) {
    using enum RewardType;
    static const std::map<std::string, RewardType> types = {
        {"Any", eAny}, {"LevelReward", eLevelReward}, {"PlayerXP", ePlayerXP}, {"VIPLeague", eVIPLeagueAdvert}};
    auto found = types.find(name);
    if (found == types.end()) throw DataError("there is no reward type \"" + name + '"');
    return found->second;
}
