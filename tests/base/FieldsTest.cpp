#include <gtest/gtest.h>

ENUM(Language, English, German, French = 5, Romance = French | 8);

namespace {
struct Price {  // a plain record: no base, an aggregate
    std::string currency = "USD";
    float amount = 0;
    void Describe(Fields& fields) {
        fields("currency", currency);
        fields("amount", amount);
    }
};

struct Reward : Described {};
struct Coins : Reward {
    int count = 0;
    void Describe(Fields& fields) override { fields("count", count); }
};
struct Chest : Reward {
    std::vector<std::unique_ptr<Reward>> rewards;
    void Describe(Fields& fields) override { fields("rewards", rewards); }
};

struct AuthData : Described {
    std::string gameCode = "none", token;
    Language language = Language::English;
    std::uint8_t level = 1;
    std::uint64_t id = 0;
    double ratio = 0;
    bool isGuest = false;
    std::optional<Price> price;
    std::vector<int> scores;
    std::map<Language, Price> prices;
    nlohmann::ordered_map<std::string, int> counts;
    std::unique_ptr<Reward> reward;
    Json extra;

    void Describe(Fields& fields) override {
        fields("gameCode", gameCode).Required();
        fields("token", token).Secret();
        fields("language", language);
        fields("level", level);
        fields("id", id);
        fields("ratio", ratio);
        fields("isGuest", isGuest);
        fields("price", price);
        fields("scores", scores).OmitEmpty();
        fields("prices", prices).OmitEmpty();
        fields("counts", counts).OmitEmpty();
        fields("reward", reward);
        fields("extra", extra).OmitEmpty();
    }
};

void RegisterTestTypes(Types& types) {
    types.Add<AuthData>("Vantrel.GameManager.PersistentData.AuthData");
    types.Add<Reward>("Vantrel.Rewards.Reward");
    types.Add<Coins>("Vantrel.Rewards.Coins");
    types.Add<Chest>("Vantrel.Rewards.Chest");
}
const bool registered = (RegisterTestTypes(Types::All()), true);

std::string ErrorOf(const char* json, const JsonStyle& style = {}) {
    AuthData data;
    try {
        FromJson(Json::parse(json), data, style);
        return "";
    } catch (const DataError& error) { return error.what(); }
}
}

TEST(Fields, SurviveAJsonRoundTrip) {
    auto json = Json::parse(R"({"gameCode":"x1","token":"t","language":"French","level":255,"id":18446744073709551615,
        "ratio":0.1,"isGuest":true,"price":{"currency":"EUR","amount":0.1},"scores":[3,1,2],
        "prices":{"German":{"currency":"EUR","amount":4.99}},"counts":{"z":1,"a":2},
        "reward":{"$type":"Vantrel.Rewards.Chest","rewards":[{"$type":"Vantrel.Rewards.Coins","count":7},null]},"extra":[1,{"a":null}]})");
    AuthData data;
    FromJson(json, data);
    EXPECT_EQ(data.id, UINT64_MAX);
    EXPECT_EQ(data.prices.at(Language::German).amount, 4.99f);
    EXPECT_EQ(ToJson(data).dump(), json.dump());
}

TEST(Fields, AreReadAsTheCallerAsks) {
    AuthData data;
    std::string unknown;
    JsonStyle style{.anyCase = true, .unknown = [&](const std::string& path) { unknown += path + " "; }};
    FromJson(
        Json::parse(
            R"({"GAMECODE":"x","Language":"german","LEVEL":"7","ratio":3,"scores":null,"price":{"vat":1,"AMOUNT":2},"more":0})"),
        data, style);
    EXPECT_EQ(data.gameCode, "x");
    EXPECT_EQ(data.language, Language::German);
    EXPECT_EQ(data.level, 7);
    EXPECT_EQ(data.price->currency, "USD");  // missing: keeps its default
    EXPECT_EQ(unknown, "price.vat more ");
    FromJson(Json::parse(R"({"gameCode":"y","language":13})"), data);
    EXPECT_EQ(data.language, Language::Romance);
    EXPECT_EQ(data.level, 7);
}

TEST(Fields, AreWrittenAsTheCallerAsks) {
    AuthData data;
    data.token = "secret";
    EXPECT_EQ(ToJson(data, {.nulls = false, .enumNumbers = true, .secrets = false}).dump(),
              R"({"gameCode":"none","language":0,"level":1,"id":0,"ratio":0.0,"isGuest":false})");
}

TEST(Fields, AreHyphenatedWhereTheirClassSaysSo) {
    struct Player {
        std::string deviceId, playerID, Href;
        std::map<std::string, Price> prices;
        void Describe(Fields& fields) {
            fields.Hyphenated();
            fields("deviceId", deviceId);
            fields("playerID", playerID);
            fields("Href", Href).AsWritten();
            fields("prices", prices);
        }
    } player;
    auto json = R"({"device-id":"d","player-i-d":"p","Href":"/x","prices":{"inEuro":{"currency":"EUR","amount":1.0}}})";
    FromJson(Json::parse(json), player);
    EXPECT_EQ(player.playerID, "p");
    EXPECT_EQ(ToJson(player).dump(), json);
}

TEST(Fields, ErrorsNameThePlace) {
    EXPECT_EQ(ErrorOf("{}"), "\"gameCode\" is missing");
    EXPECT_EQ(ErrorOf(R"({"gameCode":null})"), "\"gameCode\" is missing");
    EXPECT_EQ(ErrorOf(R"({"gameCode":"x","level":256})"), "level: the number is out of range");
    EXPECT_EQ(ErrorOf(R"({"gameCode":"x","scores":[1,"b"]})"), "scores[1]: expected a whole number, found \"b\"");
    EXPECT_EQ(ErrorOf(R"({"gameCode":"x","price":{"amount":1e39}})"), "price.amount: expected a number, found 1e+39");
    EXPECT_EQ(ErrorOf(R"({"gameCode":"x","token":["secret"]})"), "\"token\" does not fit");
    EXPECT_EQ(ErrorOf(R"({"gameCode":"x","language":"Klingon"})"),
              "language: expected one of English, German, French, Romance, found \"Klingon\"");
    EXPECT_EQ(ErrorOf(R"({"gameCode":"x","reward":{"$type":"AuthData"}})"),
              "reward: \"$type\": AuthData does not fit here");
    EXPECT_EQ(ErrorOf(R"({"gameCode":"x","reward":{"$type":"Chest","rewards":[{"$type":"Nope"}]}})"),
              "reward.rewards[0]: there is no class \"Nope\"");
    EXPECT_EQ(ErrorOf(R"({"gameCode":"x","prices":{"Latin":{}}})"),
              "prices: expected one of English, German, French, Romance, found \"Latin\"");
}

TEST(Fields, CanBeListed) {
    auto sample = Types::All().Create("AuthData");
    Fields description(*sample);
    EXPECT_EQ(description.fields.size(), 13u);
    EXPECT_STREQ(description.fields[1].name, "token");
    EXPECT_TRUE(description.fields[1].secret);
    EXPECT_EQ(description.fields[9].type->item->kind, FieldType::Record);
}

TEST(Types, KnowNamesAndBases) {
    auto& types = Types::All();
    auto coins = types.Create("Vantrel.Rewards.Coins");
    EXPECT_EQ(types.NameOf(*coins), "Vantrel.Rewards.Coins");
    EXPECT_EQ(types.Under<Reward>(),
              (std::vector<std::string>{"Vantrel.Rewards.Reward", "Vantrel.Rewards.Coins", "Vantrel.Rewards.Chest"}));
    EXPECT_THROW(types.Create("Coin"), DataError);
}
