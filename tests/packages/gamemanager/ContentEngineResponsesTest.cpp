/*
 * Feeds JSON documents to the response types and compares the error text, which must name what is
 * wrong and the path to it. ComplaintAbout turns each reading into a string, so one table can hold
 * documents for several types. A second test fixes the order of versions.
 */
#include "packages/gamemanager/ContentEngineResponses.h"

#include "packages/serialisation/Serialisation.h"

#include <gtest/gtest.h>

// An empty string means that the document was accepted. Types with a ReadData are read in two
// steps, and an error from either ends in the same catch.
template<class T> static std::string ComplaintAbout(const std::string& document) {
    try {
        T response = Deserialize<T>(document);
        if constexpr (requires { response.ReadData(); }) response.ReadData();
        return "";
    } catch (const DataError& error) { return error.what(); }
}

// The data goes in as raw JSON, not as a quoted string. Complaints about it carry no path:
// {"payload": {}} gives just "type" is missing. An unknown type such as "of tomorrow" is accepted
// even with an array as its data.
static std::string OtaOf(const std::string& type, const std::string& data) {
    return R"({"content-analytics-id": {"experimentId": "e", "packageId": "p", "segmentId": "s", "experimentLabel": null,
                                        "iteration": "1", "otaName": "o"}, "type": ")"
           + type + R"(", "data": )" + data + "}";
}

TEST(ContentEngineResponses, NameWhatTheyLack) {
    struct Case {
        std::string (*read)(const std::string& document);
        std::string document, complaint;
    } cases[] = {
        {ComplaintAbout<ContentEngineResponse>,
         R"({"live-ops": {"game-events": [], "ota": [], "announcements": [], "shops": []}})", ""},
        {ComplaintAbout<ContentEngineResponse>,
         R"({"live-ops": {"game-events": [], "ota": [], "announcements": [], "shops": null}})",
         "live-ops: \"shops\" is missing"},
        {ComplaintAbout<ContentEngineResponse>,
         R"({"live-ops": {"game-events": [], "announcements": [], "shops": [],
                          "ota": [{"start-at": "", "end-at": "", "links": [{"rel": "self"}]}]}})",
         "live-ops.ota[0].links[0]: \"href\" is missing"},
        {ComplaintAbout<OTAContentResponse>, OtaOf("json", R"({"payload": {}, "type": "k"})"), ""},
        {ComplaintAbout<OTAContentResponse>, OtaOf("json", R"({"payload": {}})"), "\"type\" is missing"},
        {ComplaintAbout<OTAContentResponse>, OtaOf("zip", R"({"link": "l", "md5": "m", "name": "n"})"),
         "\"size\" is missing"},
        {ComplaintAbout<OTAContentResponse>, OtaOf("of tomorrow", "[]"), ""},
        {ComplaintAbout<SegmentationContentModel>,
         R"({"client-version": {"comparison-operator": 3, "target-version": "2.5"}})", ""},
        {ComplaintAbout<SegmentationContentModel>, R"({"client-version": {"target-version": "2.5"}})",
         "client-version: \"comparison-operator\" is missing"},
        {ComplaintAbout<SegmentationContentModel>,
         R"({"client-version": {"comparison-operator": "Any", "target-version": "2"}})",
         "client-version.target-version: expected a version like 1.2.3, found 2"},
    };
    for (auto& [read, document, complaint] : cases) EXPECT_EQ(read(document), complaint) << document;
}

TEST(ComponentVersion, RanksWhatIsNotGivenLowest) {
    // Each must be strictly less than the next: 1.2 ranks below 1.2.0 because a part that isn't
    // given counts less than 0, and 1.2.1 below 1.10 because parts compare as numbers.
    std::vector<std::string> sorted = {"1.2", "1.2.0", "1.2.0.0", "1.2.1", "1.10", "2.0"};
    for (std::size_t i = 1; i < sorted.size(); ++i)
        EXPECT_LT(ComponentVersion::FromText(sorted[i - 1]), ComponentVersion::FromText(sorted[i])) << sorted[i];
}
