/*
 * Lists, deletes and creates gifts between players, each with one session-authenticated request.
 * The list is taken as raw JSON and its entries are parsed one at a time, so that an unreadable
 * gift costs only itself. The id that a listed gift gets comes from its own link, and is what the
 * deletion later puts back into a URL.
 */
#include "GMGiftService.h"

#include "UrlEncoder.h"
#include "packages/CoreDebugLayer/DebugManager.h"

static const IDebug debug = DebugManager::GetDebug("Vantrel.GameManager.Gifts.GMGiftService");
// Creation both sends and accepts v2 of this type, while the listing asks for v3, so the two must
// not be merged into one constant.
static constexpr auto createdListType = "application/vnd.vantrel.gifts.assigned-list.v2+json";

namespace {
struct GiftAssignmentsListResponse : BaseResponse {
    // Left unparsed on purpose: typed entries here would let one malformed gift fail the whole
    // answer.
    Json assigned;
    void Describe(Fields& fields) { fields("assigned", assigned); }
};

// The shape of one entry of the list. Sender, gift data and links are required, while the profile
// may be missing. Profile and gift data stay raw JSON, as their content is up to the sender's
// game.
struct GiftAnswer {
    struct Sender {
        struct Profile {
            Json data;
            void Describe(Fields& fields) { fields("data", data); }
        };
        std::string id;
        std::optional<Profile> profile;
        void Describe(Fields& fields) {
            fields("id", id).Required();
            fields("profile", profile);
        }
    };
    Sender sender;
    Json gift_data;
    std::vector<GenericLink> links;
    void Describe(Fields& fields) {
        fields("sender", sender).Required();
        fields("gift_data", gift_data).Required();
        fields("links", links).Required();
    }
};
}

GiftAssignmentDataModel GiftAssignmentDataModel::FromAnswer(const Json& assignment) {
    GiftAnswer answer;
    FromJson(assignment, answer);
    const std::string address = FindLink(answer.links, "self");
    // Takes what follows the last slash: "/gifts/assignment/42" gives "42". Without a slash, rfind
    // returns npos, and npos + 1 wraps to 0, so the whole text is the id. An empty link or one
    // that ends in a slash leaves nothing, and is refused below, since such a gift could not be
    // deleted.
    const std::string id = address.substr(address.rfind('/') + 1);
    if (id.empty()) throw DataError("a gift without an address");
    // The id is decoded because DeleteGiftAssignment encodes it again; otherwise "a%2Fb" would go
    // out as "a%252Fb" and name another gift.
    return {UrlDecode(id), answer.sender.id, answer.sender.profile ? answer.sender.profile->data : Json(),
            answer.gift_data};
}

Task<DataResponse<std::vector<GiftAssignmentDataModel>>> GMGiftService::GetGiftAssignments() {
    const auto answer = co_await serviceBase->PerformOnline<GiftAssignmentsListResponse>(
        onlineAuthenticator, {.Key = RouteKeys::GetGiftAssignments,
                              .Url = serviceBase->HttpDomain() + "/gifts/assignments",
                              .Auth = AuthType::SessionAuth,
                              .AcceptHeader = {"application/vnd.vantrel.gifts.assigned-list.v3+json"}});
    std::vector<GiftAssignmentDataModel> gifts;
    // Anything but an array, such as a missing list, counts as no gifts.
    for (const Json& assignment : answer.assigned.is_array() ? answer.assigned : Json::array()) {
        try {
            gifts.push_back(GiftAssignmentDataModel::FromAnswer(assignment));
        } catch (const DataError&) {  // whose text may quote what the other player wrote
            debug.Warn("A gift on the server cannot be read, and is left there");
        }
    }
    // The answer goes along with the list, as an empty list alone does not tell a failed call from
    // a player without gifts.
    co_return DataResponse<std::vector<GiftAssignmentDataModel>>(std::move(gifts), answer);
}

// Expects the decoded id, as FromAnswer gives it.
Task<SimpleResponse> GMGiftService::DeleteGiftAssignment(std::string id) {
    return serviceBase->PerformOnline<SimpleResponse>(
        onlineAuthenticator, {.Key = RouteKeys::DeleteGiftAssignment,
                              .Method = MethodType::DELETE,
                              .Url = serviceBase->HttpDomain() + "/gifts/assignment/" + UrlEncode(id),
                              .Auth = AuthType::SessionAuth,
                              .AcceptHeader = {"application/json"}});
}

Task<SimpleResponse> GMGiftService::CreateGiftAssignments(std::string platform, std::vector<std::string> recipients,
                                                          Json payload) {
    // One request serves all recipients, who share the same platform and payload.
    const Json body = {{"recipients", recipients}, {"platform", platform}, {"payload", payload}};
    return serviceBase->PerformOnline<SimpleResponse>(onlineAuthenticator,
                                                      {.Key = RouteKeys::PostCreateGiftAssignments,
                                                       .Method = MethodType::POST,
                                                       .Url = serviceBase->HttpDomain() + "/gifts/assignments",
                                                       .Auth = AuthType::SessionAuth,
                                                       .AcceptHeader = {createdListType},
                                                       .OutboundContentType = createdListType,
                                                       .Body = PrintJson(body)});
}
