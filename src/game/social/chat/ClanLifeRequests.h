#pragma once
#include "game/menu/services/IHomeListener.h"
#include "game/social/clans/ClanController.h"
#include "packages/Datastores/DataStoreManager.h"

class GiftController;
class GiftService;

// A help that is under way.  It is kept until its life has reached the server.
struct PendingHelp {
    std::string helper, requestId, clanId, receiver;
    std::int64_t giftId = 0;
    bool operator==(const PendingHelp&) const = default;

    void Describe(Fields& fields) {
        fields("helper", helper);
        fields("requestId", requestId);
        fields("clanId", clanId);
        fields("receiver", receiver);
        fields("giftId", giftId);
    }
};

struct PendingHelpsDataStore : DataStoreBase {
    static constexpr auto fullName = "Vantrel.Social.PendingHelpsDataStore";
    std::vector<PendingHelp> helps;
    void Describe(Fields& fields) override { fields("helps", helps); }
};

// Members of a clan ask each other for lives.  Who helps gets a coin, once for each request, and gives one life.  What
// the game was killed in, or what had no answer, is finished later.
class ClanLifeRequests : public IService, public IHomeListener {
public:
    struct Surroundings {
        ClanController& clans;
        GMClanService& server;
        IOnlineAuthenticator& login;
        GiftService& gifts;
        GiftController& inbox;
        Player& player;
        DataStoreManager& stores;
        std::function<std::string()> playerName;
    };
    explicit ClanLifeRequests(Surroundings surroundings);

    const std::vector<ClanGiftRequestModel>& Requests() const { return requests; }  // oldest first
    Task<> GetListOfGiftRequest();  // and takes the lives that wait on the server into the inbox
    void DoClanGiftRequest();       // each frame while the menu shows: fetches them now and then
    void UpdateInMenu() override { DoClanGiftRequest(); }
    Event<> UpdateChatRequestCompleteEvent;
    Event<> OnLifeGiven;  // to a member of the clan

    // ---- Asking ----
    std::int64_t SecondsUntilAsking() const;  // 0: the player may ask
    bool IsInboxFull() const;                 // with lives that nobody has taken: then he may not
    bool IsPosting() const { return isPosting; }
    const std::string& OwnLine() const { return ownLine; }  // names his last request before and after the answer
    Task<ClanOutcome> PostGiftRequest();

    // ---- Helping ----
    bool HasHelped(const ClanGiftRequestModel& request) const;
    bool IsClanHopping() const;    // who goes from clan to clan can't help for a while
    int GetTimeUntilHelp() const;  // in seconds, while he is clan hopping
    // Says whether a coin was granted now.  It is held back from its counter until it has been flown there.
    Task<ClanReply<bool>> PutFulfilGiftRequest(ClanGiftRequestModel request);

    int GetNotificationNumber() const;  // of what waits for the player in the clan

private:
    Task<> Fetch();
    void Forget();
    void NoteOwnRequests();
    void ShowOwnRequest(ClanGiftRequestModel request);
    Task<ClanReply<bool>> Finish(PendingHelp help, bool isCoinFlown);
    Task<> SendLife(PendingHelp help);
    Task<> FinishPendingHelps();
    void Remove(const PendingHelp& help);

    const Surroundings s;
    std::vector<ClanGiftRequestModel> requests;
    Ref<PendingHelpsDataStore> pending;
    std::set<std::string> underWay;  // the requests whose helps are being finished
    Task<> fetching;
    bool isPosting = false;
    std::string ownLine;
    std::int64_t lastFetch = 0;
};
