/*
 * Ties the types of events to the names by which servers and screens ask for them. EventTypes
 * gives the event service one row for each type, with a function that makes such an event on
 * demand. RegisterEvents enters the popups and the smaller parts of screens under fixed text
 * names, and then the settings models. The two lists do not depend on each other: a new type of
 * event needs a row in the first to be made at all, and entries in the second for the classes that
 * its screens name.
 */
#include "EventsRegistrar.h"

#include "game/events/bingo/BingoAdMark.h"
#include "game/events/bingo/BingoEventPopup.h"
#include "game/events/bingo/BingoEventRewardPopup.h"
#include "game/events/bingo/BingoEventShopPopup.h"
#include "game/events/bingo/BingoLeavePopup.h"
#include "game/events/chainoffer/ChainOfferEventPopup.h"
#include "game/events/clans/CollaborativeTeamEventPopups.h"
#include "game/events/clans/CompetitiveTeamEventPopups.h"
#include "game/events/clans/TeamEventMessagingForNonTeamMembersPopup.h"
#include "game/events/collectshop/CollectShopPopups.h"
#include "game/events/doublereward/DoubleCollectableEventPopups.h"
#include "game/events/endofcontent/EndOfContentAdRewardSettingsModel.h"
#include "game/events/endofcontent/EndOfContentPopups.h"
#include "game/events/endofcontent/LegacyQJEventServiceSettingsModel.h"
#include "game/events/endofcontent/SimulatedLeaguePopup.h"
#include "game/events/endofcontent/VIPLeagueHUD.h"
#include "game/events/firsttry/FirstTryCompletionEventMainPopup.h"
#include "game/events/giveaway/GiveawayMedallion.h"
#include "game/events/giveaway/GiveawayPopups.h"
#include "game/events/giveaway/GiveawayProgressionEventDetailsPopup.h"
#include "game/events/giveaway/GiveawayProgressionEventProgressBarView.h"
#include "game/events/home/EventMedallion.h"
#include "game/events/hotstreak/HotStreakEventPopup.h"
#include "game/events/hotstreak/HotStreakOven.h"
#include "game/events/hotstreak/HotStreakPips.h"
#include "game/events/plinko/PlinkoController.h"
#include "game/events/plinko/PlinkoEvent.h"
#include "game/events/popups/AnimatedTextUpdater.h"
#include "game/events/popups/BaseEventMetaInfo.h"
#include "game/events/popups/BaseEventPopups.h"
#include "game/events/popups/OutOfStarsPopup.h"
#include "game/events/race/RacePopups.h"
#include "game/events/rewards/BaseEventRewardHamperPopup.h"
#include "game/events/rewards/GMEventAdRewardSettingsModel.h"
#include "game/events/rewardtrack/RewardTrackEventPopup.h"
#include "game/events/rewardtrack/RewardTrackEventRewardHamperPopup.h"
#include "game/events/rewardtrack/RewardTrackPips.h"
#include "game/events/rewardtrack/RewardTrackProgressBar.h"
#include "game/events/seasonpass/SeasonPassEvent.h"
#include "game/events/sidemap/SideMapEventShopPopup.h"
#include "game/settings/SettingsModels.h"

// Describes an event class by its static members TypeAndVersion, EventName and ViewType, so a
// class without one of them does not compile here. The same holds for a constructor that takes the
// service and the surroundings.
template<class T> static LiveEventType Row(const EventSurroundings& game) {
    return {T::TypeAndVersion, T::EventName, T::ViewType,
            [&game](EventService& service) { return std::make_unique<T>(service, game); }};
}

// Servers know the list in this order.
std::vector<LiveEventType> EventTypes(const EventSurroundings& game) {
    // A new type belongs at the end, where it leaves the places of the others as they are. Sorting
    // the rows would change what a server understands by them.
    return {
        Row<CollaborativeTeamEvent>(game),   Row<CompetitiveTeamEvent>(game),
        Row<EndOfContentGMCEvent>(game),     Row<CollectShopEvent>(game),
        Row<FirstTryCompletionEvent>(game),  Row<BingoEvent>(game),
        Row<DoubleCollectableEvent>(game),   Row<SideMapEvent>(game),
        Row<CompetitiveRaceEvent>(game),     Row<ChainOfferEvent>(game),
        Row<GiveawayProgressionEvent>(game), Row<RewardTrackEvent>(game),
        Row<SeasonPassEvent>(game),          Row<HotStreakEvent>(game),
    };
}

// Each class is entered under a text that is written out and not derived from the C++ name.
// Renaming a class in the code therefore leaves its text alone, and changing a text means changing
// the screens that use it. A class must be complete here, which is why the headers of all these
// events are included above.
void RegisterEvents(Types& types) {
    // ---- Of one type of event ----
    types.Add<AvatarPip>("Vantrel.HotStreak.AvatarPip");
    // The entries are sorted by class name and not by the folder of the event, so the classes of
    // one event can stand apart. Of the hot streak, AvatarPip comes first and the rest follow much
    // further down.
    types.Add<BingoAdMark>("Vantrel.Events.BingoAdMark");
    types.Add<BingoBoardSpace>("Vantrel.Events.BingoBoardSpace");
    types.Add<BingoEventBoard>("Vantrel.Events.BingoEventBoard");
    types.Add<BingoEventPopup>("Vantrel.Events.BingoEventPopup");
    types.Add<BingoEventRewardPopup>("Vantrel.Events.BingoEventRewardPopup");
    types.Add<BingoEventShopPopup>("Vantrel.Events.BingoEventShopPopup");
    types.Add<BingoLeavePopup>("Vantrel.Events.BingoLeavePopup");
    types.Add<BingoPatternView>("Vantrel.Events.BingoPatternView");
    types.Add<ChainOfferEventPopup>("Vantrel.Events.ChainOfferEventPopup");
    types.Add<ChainOfferView>("Vantrel.Events.ChainOfferView");
    types.Add<CollaborativeTeamEventJoinPopup>("Vantrel.Events.CollaborativeTeamEventJoinPopup");
    types.Add<CollaborativeTeamEventMainPopup>("Vantrel.Events.CollaborativeTeamEventMainPopup");
    types.Add<CollaborativeTeamEventProgressBar>("Vantrel.Events.CollaborativeTeamEventProgressBar");
    types.Add<CollaborativeTeamEventRewardChestView>("Vantrel.Events.CollaborativeTeamEventRewardChestView");
    types.Add<CollaborativeTeamEventStartPopup>("Vantrel.Events.CollaborativeTeamEventStartPopup");
    types.Add<CollectShopEventDoubleCurrencyPopup>("Vantrel.Events.CollectShopEventDoubleCurrencyPopup");
    types.Add<CollectShopEventPopup>("Vantrel.Events.CollectShopEventPopup");
    types.Add<CollectShopItem>("Vantrel.Events.CollectShopItem");
    types.Add<CollectShopNotEnoughStickersPopup>("Vantrel.Events.CollectShopNotEnoughStickersPopup");
    types.Add<CompetitiveRaceEventDonkeyView>("Vantrel.Events.CompetitiveRaceEventDonkeyView");
    types.Add<CompetitiveRaceEventEndPopup>("Vantrel.Events.CompetitiveRaceEventEndPopup");
    types.Add<CompetitiveRaceEventErrorPopup>("Vantrel.Events.CompetitiveRaceEventErrorPopup");
    types.Add<CompetitiveRaceEventMainPopup>("Vantrel.Events.CompetitiveRaceEventMainPopup");
    // This name and the next have no "Event" after "Race", unlike those before them. They have to
    // be copied as they stand.
    types.Add<CompetitiveRaceLeaderboardEntry>("Vantrel.Events.CompetitiveRaceLeaderboardEntry");
    types.Add<CompetitiveRaceStartPopup>("Vantrel.Events.CompetitiveRaceStartPopup");
    types.Add<CompetitiveTeamEventContributorsPopup>("Vantrel.Events.CompetitiveTeamEventContributorsPopup");
    types.Add<CompetitiveTeamEventMainPopup>("Vantrel.Events.CompetitiveTeamEventMainPopup");
    types.Add<DoubleCollectableEventAnnouncingPopup>("Vantrel.Events.DoubleCollectableEventAnnouncingPopup");
    types.Add<DoubleCollectableEventMainPopup>("Vantrel.Events.DoubleCollectableEventMainPopup");
    // These three names have no "Events" part, while SimulatedLeaguePopup and VIPLeagueHUD, whose
    // headers lie in the same folder, do have one.
    types.Add<EndOfContentLeaderboardPopup>("Vantrel.EndOfContentLeaderboardPopup");
    types.Add<EndOfContentRewardHamperPopup>("Vantrel.EndOfContentRewardHamperPopup");
    types.Add<EndOfContentStartPopup>("Vantrel.EndOfContentStartPopup");
    types.Add<FirstTryCompletionAttemptPanel>("Vantrel.Events.FirstTryCompletionAttemptPanel");
    types.Add<FirstTryCompletionEventMainPopup>("Vantrel.Events.FirstTryCompletionEventMainPopup");
    // Giveaways have a medallion class of their own besides the general EventMedallion, which is
    // entered further down. A screen gets the one whose name it uses.
    types.Add<GiveawayMedallion>("Vantrel.Events.GiveawayMedallion");
    types.Add<GiveawayProgressionEventCarrouselPopup>("Vantrel.Events.GiveawayProgressionEventCarrouselPopup");
    types.Add<GiveawayProgressionEventDetailsPopup>("Vantrel.Events.GiveawayProgressionEventDetailsPopup");
    types.Add<GiveawayProgressionEventInfoPopup>("Vantrel.Events.GiveawayProgressionEventInfoPopup");
    types.Add<GiveawayProgressionEventPopup>("Vantrel.Events.GiveawayProgressionEventPopup");
    types.Add<GiveawayProgressionEventProgressBarView>("Vantrel.Events.GiveawayProgressionEventProgressBarView");
    // The hot streak has its own "Vantrel.HotStreak" prefix, here and for AvatarPip at the top, so
    // "Vantrel.Events" would not find these classes.
    types.Add<HotStreakEventPopup>("Vantrel.HotStreak.HotStreakEventPopup");
    types.Add<HotStreakEventStartPopup>("Vantrel.HotStreak.HotStreakEventStartPopup");
    types.Add<HotStreakOven>("Vantrel.HotStreak.HotStreakOven");
    types.Add<HotStreakPips>("Vantrel.HotStreak.HotStreakPips");
    types.Add<PlinkoController>("Vantrel.Events.PlinkoController");
    types.Add<PlinkoEventPopup>("Vantrel.Events.PlinkoEventPopup");
    types.Add<RewardTrackEventPopup>("Vantrel.Events.RewardTrackEventPopup");
    types.Add<RewardTrackEventRewardHamperPopup>("Vantrel.Events.RewardTrackEventRewardHamperPopup");
    types.Add<RewardTrackPips>("Vantrel.Events.RewardTrackPips");
    types.Add<RewardTrackProgressBar>("Vantrel.Events.RewardTrackProgressBar");
    types.Add<SideMapEventShopPopup>("Vantrel.Events.SideMapEventShopPopup");
    // From the folder of the end of content, yet with "Events" in its name, unlike the three
    // popups above.
    types.Add<SimulatedLeaguePopup>("Vantrel.Events.SimulatedLeaguePopup");
    types.Add<TeamEventMessagingForNonTeamMembersPopup>("Vantrel.Events.TeamEventMessagingForNonTeamMembersPopup");
    types.Add<VIPLeagueHUD>("Vantrel.Events.VIPLeagueHUD");
    types.Add<VerifiableInputField>("Vantrel.Events.VerifiableInputField");

    // ---- Of all ----
    types.Add<AdjustableRewardContainer>("Vantrel.Events.AdjustableRewardContainer");
    types.Add<AnimatedTextUpdater>("Vantrel.Events.AnimatedTextUpdater");
    // The Base classes are entered under names of their own, so a screen can use them directly and
    // an event needs no subclass where the general popup will do.
    types.Add<BaseEventAnnouncingPopup>("Vantrel.Events.BaseEventAnnouncingPopup");
    types.Add<BaseEventEndPopup>("Vantrel.Events.BaseEventEndPopup");
    types.Add<BaseEventMetaInfo>("Vantrel.Events.BaseEventMetaInfo");
    types.Add<BaseEventRewardContainer>("Vantrel.Events.BaseEventRewardContainer");
    types.Add<BaseEventRewardHamperPopup>("Vantrel.Events.BaseEventRewardHamperPopup");
    types.Add<BaseEventStartPopup>("Vantrel.Events.BaseEventStartPopup");
    types.Add<BaseEventStillRegisteringPopup>("Vantrel.Events.BaseEventStillRegisteringPopup");
    types.Add<BaseRewardChest>("Vantrel.Events.BaseRewardChest");
    types.Add<EventMedallion>("Vantrel.Events.EventMedallion");
    types.Add<EventRankRow>("Vantrel.Events.EventRankRow");
    types.Add<EventRanks>("Vantrel.Events.EventRanks");
    types.Add<EventShopItem>("Vantrel.Events.EventShopItem");
    // This class reads the same tables of keys as the events do, so a key renamed in a table has
    // to be renamed in the screens that carry a skin.
    types.Add<EventSkin>("Vantrel.Events.EventSkin");
    types.Add<OutOfStarsPopup>("Vantrel.Events.OutOfStarsPopup");

    // Settings models do not go into `types`: AddSettingsModel is not given it and takes only the
    // name. Their names lack the "Events" part too, even that of the general
    // GMEventAdRewardSettingsModel.
    AddSettingsModel<EndOfContentAdRewardSettingsModel>("Vantrel.EndOfContentAdRewardSettingsModel");
    AddSettingsModel<GMEventAdRewardSettingsModel>("Vantrel.GMEventAdRewardSettingsModel");
    AddSettingsModel<LegacyQJEventServiceSettingsModel>("Vantrel.LegacyQJEventServiceSettingsModel");
}
