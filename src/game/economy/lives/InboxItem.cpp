/*
 * Fills one row of the inbox from a gift and plays its clips. SetMailItem keeps a copy of the gift
 * and derives the texts and pictures from it, asking the senders, if there are any, for a current
 * name and portrait. A tap only raises OnAccepted, and the clips are started from outside through
 * the public methods. RemoveFromInbox ends the row.
 */
#include "InboxItem.h"

#include "IGiftSenders.h"
#include "engine/Text.h"
#include "game/economy/rewards/RewardServices.h"
#include "game/framework/Refs.h"
#include "game/framework/text/LocalisationUtils.h"
#include "game/framework/widgets/AvatarView.h"
#include "game/framework/widgets/RewardSpriteConfig.h"

static bool IsRewardTypeBoughtInShop(RewardType type) {
    using enum RewardType;
    return type == eBoughtInShop || type == eBoughtInShop_Blue || type == eBoughtInShop_Gold
           || type == eBoughtInShop_StarterBundle;
}

static std::string MessageOfGift(const GiftInventoryModel& gift) {
    const bool isSingle = gift.giftedItemValue < 2;
    const char* key = IsRewardTypeBoughtInShop(gift.rewardType)                ? "Info[Inbox_YourLife]"
                      : isSingle && gift.rewardType == RewardType::eExtraLives ? "Info[Inbox_ClanLife]"
                                                                               : "Info[Inbox_FreeLife]";
    // A single gift returns the bare key. A larger one is localised here because its number goes
    // in front: a value of 3 gives "3 " and the text for a local gift, and "Sent you 3 " and the
    // text for a player's.
    if (isSingle) return key;
    return fmt::format("{}{} {}", gift.isLocal ? "" : "Sent you ", gift.giftedItemValue,
                       LocalisationUtils::GetLocalisedTextFromKey(key));
}

void InboxItem::SetMailItem(GiftInventoryModel newGift, Ref<IGiftSenders> senders) {
    gift = std::move(newGift);
    ShowSender(senders);
    messageText->text = MessageOfGift(gift);
    itemImage->picture = Project().RewardSpriteConfig->GetSpriteForItem(gift.giftedItemID);
    newMarker->SetActive(gift.isNew);
}

// Only the game's own gifts name their giver by a key.  Whatever another player has chosen is shown as it stands.
void InboxItem::ShowSender(Ref<IGiftSenders> senders) {
    // A local gift that does carry a sender name takes the path below, like a gift from a player.
    if (gift.isLocal && gift.senderName.empty()) {
        senderText->text = gift.senderID;
        return portrait->Show(GiftImageFor(gift.rewardType));
    }
    const bool isMuted = senders && senders->IsMuted(gift.senderID);
    // A clan member's profile comes before the name and image stored in the gift. It is not
    // requested for a muted sender, whose portrait then comes from the stored image.
    const auto member = senders && !isMuted ? senders->GetClanMemberProfile(gift.senderID) : std::nullopt;
    senderText->text =
        isMuted ? "Info[Name_Muted]" : TextShaper::Literal(member ? member->displayName : gift.senderName);
    Ref<IRewardAvatars> avatars = RewardServices::Current().avatars;
    portrait->Show(avatars ? avatars->PictureOfAvatar(member ? member->icon : gift.senderImage)
                           : GiftImageFor(RewardType::eAny));
}

std::string InboxItem::GiftImageFor(RewardType type) const {
    // The picture for the type itself is tried first, then the one for eAny. If neither is set,
    // the result is empty.
    for (RewardType each : {type, RewardType::eAny})
        if (auto found = giftImages.find(each); found != giftImages.end()) return found->second;
    return "";
}

void InboxItem::PlayAlert(const std::string& key) {
    alertText->text = key;
    TriggerAnimation("LivesFull");
}

void InboxItem::PlayOpenAnimation() {
    // Switched off before the clip starts, so that a second tap does not accept the same gift
    // while it plays.
    Object().isInteractable = false;
    TriggerAnimation("Selected");
}

void InboxItem::PlayCloseAnimation() {
    Object().isInteractable = false;
    TriggerAnimation("Close");
}

void InboxItem::RemoveFromInbox() {
    // The row leaves the layout before the event, so listeners that arrange the remaining rows no
    // longer count it. It is destroyed last, after they have run.
    Object().isLaidOut = false;
    OnRemoved.Raise();
    Object().Destroy();
}

void InboxItem::Describe(Fields& fields) {
    AnimatedGameComponent::Describe(fields);
    fields("senderText", senderText).Required();
    fields("messageText", messageText).Required();
    fields("alertText", alertText).Required();
    fields("portrait", portrait).Required();
    fields("itemImage", itemImage).Required();
    fields("newMarker", newMarker).Required();
    fields("giftImages", giftImages);
    fields("livesFullLocKey", livesFullLocKey);
    fields("livesInfiniteLocKey", livesInfiniteLocKey);
    // Nothing in this class calls these two methods directly. They are reached by these names, so
    // a name has to change together with whatever refers to it.
    fields.Operation("AcceptMail", &InboxItem::AcceptMail).Required();
    fields.Operation("RemoveFromInbox", &InboxItem::RemoveFromInbox).Required();
}
