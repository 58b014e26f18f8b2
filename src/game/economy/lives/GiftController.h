#pragma once
#include "GiftsInventoryModel.h"
#include "IGiftSenders.h"
#include "game/menu/IGiftInbox.h"
#include "game/save/Player.h"
#include "packages/GiftService/IGiftService.h"

class IPlayerLivesController;

// Claimed: the gift has left the inbox, but there was nothing, or nothing more, to pay.
ENUM(OpenGiftResult, Paid, Claimed, LivesAreFull, LivesAreInfinite, Refused);

// The inbox, in which gifts of the game and of other players wait until they are opened.  It is part of the save.  No
// two gifts share an id, and each is paid once, wherever the game is killed.
class GiftController : public IGiftInbox {
public:
    GiftController(Player& player, IPlayerLivesController& lives);

    Ref<IGiftService> giftService;  // both are optional
    Ref<IGiftSenders> senders;

    std::vector<GiftInventoryModel> GetGifts() const;
    int GiftCount() const override;
    std::optional<GiftInventoryModel> GetFirstGiftedLife() const;
    bool HasGiftedLife() const override { return GetFirstGiftedLife().has_value(); }

    // Giving asks for no save: the giver saves the gifts together with its own mark.
    void GiveGiftsWithUniqueId(std::vector<GiftInventoryModel> gifts);  // each id gets a running number: "L_1"
    // One gift for each unit of the payout.  `senderKey` is the key of the localised text that names the giver.  What
    // is given under a name is the same wherever that happens again: on another device, or after the game was killed.
    void GiveGiftsWithUniqueId(const std::string& senderKey, const RewardPayout& payout, RewardType rewardType,
                               const std::string& name = "");

    // Pays the gift, removes it and saves.  A life stays in the inbox unless the lives are below their maximum.
    OpenGiftResult OpenGift(const std::string& giftID, bool addToCurrencyBlock);
    void MarkGiftsSeen();  // none is new any more
    void ClaimAllGifts();  // for testers: empties the inbox without paying

    // Moves the gifts that wait on the server into the inbox.  A call during a run makes that run fetch once more.
    Task<> RedeemGifts();

    std::function<Ref<AbstractPopupController>()> createLivesInboxPopup;
    Ref<AbstractPopupController> CreateLivesInboxPopup() override;

private:
    GiftsInventoryModel& Model() const;
    void OnDataModelsUpdated();
    void AnnounceChange();
    bool IsKnown(const std::string& giftID) const;
    void Add(const std::vector<GiftInventoryModel>& gifts);
    void Save();

    Task<> RedeemWhileRequested();
    Task<> Redeem(std::vector<InboxEntry> entries);
    bool HasReceived(const GiftInventoryModel& gift) const;
    GiftInventoryModel MakeGift(const InboxEntry& entry) const;
    ServerPlayerProfile SenderOf(const InboxEntry& entry) const;

    Player& player;
    IPlayerLivesController& lives;
    Task<> redemption;
    bool isRedemptionRequested = false;
};
