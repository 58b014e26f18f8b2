/*
 * Enters the classes of the social screens into a Types registry under fixed names, and adds the
 * settings and save models that go with them. RegisterSocial is the way in from outside; it runs
 * the two static helpers for chat and clans first and then adds the rest itself. A class that is
 * left out of these lists gets no name here, even if its header is included.
 */
#include "RegisterSocial.h"

#include "game/save/SaveModels.h"
#include "game/settings/SettingsModels.h"
#include "game/social/chat/ChatPreview.h"
#include "game/social/chat/ClanChatListView.h"
#include "game/social/chat/ClanChatSample.h"
#include "game/social/chat/ClanChatTabContent.h"
#include "game/social/chat/ClanJoinRequestPopup.h"
#include "game/social/clans/ClanCacheDataModel.h"
#include "game/social/clans/ClanSettingsModel.h"
#include "game/social/clans/page/CreateClanTabContent.h"
#include "game/social/clans/page/MyClanInfoPanel.h"
#include "game/social/clans/page/MyClanTabContent.h"
#include "game/social/clans/page/RecommendedClanTabContent.h"
#include "game/social/clans/page/SearchTabContent.h"
#include "game/social/clans/page/SocialTab.h"
#include "game/social/clans/popups/ClanBannedNoticePopup.h"
#include "game/social/clans/popups/ClanEditInfoPopup.h"
#include "game/social/clans/popups/ClanLanguageAndBadgeSelectPopup.h"
#include "game/social/clans/popups/ClanLeaveConfirmationPopup.h"
#include "game/social/clans/popups/ClanStateChangedInfoPopup.h"
#include "game/social/clans/popups/ClanTeamInfoPopup.h"
#include "game/social/clans/popups/ClansErrorPopup.h"
#include "game/social/clans/popups/PlayerInfoClanActionConfirmationPopup.h"
#include "game/social/leaderboards/LeaderboardTab.h"
#include "game/social/leaderboards/LeaderboardsSettingsModel.h"
#include "game/social/leaderboards/PlayerScoresCache.h"
#include "game/social/popups/ModerationPopups.h"
#include "game/social/popups/NameChangedFlow.h"
#include "game/social/popups/ReportPopups.h"
#include "game/social/profile/OwnPortrait.h"
#include "game/social/profile/popups/AvatarSelectionPopup.h"
#include "game/social/profile/popups/PlayerProfilePopup.h"

// The names are plain strings, so the compiler checks the class but not the text beside it.
// Renaming a class leaves its registered name as it was, and a slip in the string still compiles.
static void RegisterClans(Types& types) {
    // ClanForm and ClanListEntry have no header of their own name in the list above; they come in
    // through other headers. Check for such types before dropping an include that looks idle.
    types.Add<ClanForm>("Vantrel.Social.ClanForm");
    types.Add<ClanListEntry>("Vantrel.Social.ClanListEntry");
    types.Add<CreateClanTabContent>("Vantrel.Social.CreateClanTabContent");
    types.Add<MyClanInfoPanel>("Vantrel.Social.MyClanInfoPanel");
    types.Add<MyClanTabContent>("Vantrel.Social.MyClanTabContent");
    types.Add<RecommendedClanTabContent>("Vantrel.Social.RecommendedClanTabContent");
    types.Add<SearchTabContent>("Vantrel.Social.SearchTabContent");
    types.Add<SocialTab>("Vantrel.Social.SocialTab");
    types.Add<ClanBannedNoticePopup>("Vantrel.Social.ClanBannedNoticePopup");
    // Another class without a header of its own name above, registered beside the popups.
    types.Add<ClanChoiceButton>("Vantrel.Social.ClanChoiceButton");
    types.Add<ClanEditInfoPopup>("Vantrel.Social.ClanEditInfoPopup");
    types.Add<ClanLanguageAndBadgeSelectPopup>("Vantrel.Social.ClanLanguageAndBadgeSelectPopup");
    types.Add<ClanLeaveConfirmationPopup>("Vantrel.Social.ClanLeaveConfirmationPopup");
    types.Add<ClanStateChangedInfoPopup>("Vantrel.Social.ClanStateChangedInfoPopup");
    types.Add<ClanTeamInfoPopup>("Vantrel.Social.ClanTeamInfoPopup");
    types.Add<ClansErrorPopup>("Vantrel.Social.ClansErrorPopup");
    types.Add<PlayerInfoClanActionConfirmationPopup>("Vantrel.Social.PlayerInfoClanActionConfirmationPopup");
}

// Also takes in popups for reports and changed names, so look here too when searching for one of
// those.
static void RegisterChat(Types& types) {
    types.Add<ChatPreview>("Vantrel.Social.ChatPreview");
    // The small "e" in "entry" is the spelling of the class itself, and the string follows it,
    // unlike the two entries below. Changing the string alone would change the name under which
    // the class is registered.
    types.Add<ClanChatentryNotificationChat>("Vantrel.Social.ClanChatentryNotificationChat");
    types.Add<ClanChatEntryNotificationLives>("Vantrel.Social.ClanChatEntryNotificationLives");
    types.Add<ClanChatEntryNotificationSystem>("Vantrel.Social.ClanChatEntryNotificationSystem");
    types.Add<ClanChatListView>("Vantrel.Social.ClanChatListView");
    types.Add<ClanChatSample>("Vantrel.Social.ClanChatSample");
    types.Add<ClanChatTabContent>("Vantrel.Social.ClanChatTabContent");
    types.Add<ClanIntroTutorialPopup>("Vantrel.Social.ClanIntroTutorialPopup");
    types.Add<ClanJoinRequestPopup>("Vantrel.Social.ClanJoinRequestPopup");
    types.Add<ConfirmReportPopup>("Vantrel.Social.ConfirmReportPopup");
    types.Add<NameChangedPopup>("Vantrel.Social.NameChangedPopup");
    types.Add<ReportErrorPopup>("Vantrel.Social.ReportErrorPopup");
}

// The helpers get the same Types object, so what they add lands in one registry along with the
// entries below.
void RegisterSocial(Types& types) {
    RegisterChat(types);
    RegisterClans(types);
    types.Add<LeaderboardTab>("Vantrel.Social.LeaderboardTab");
    types.Add<OwnPortrait>("Vantrel.Social.OwnPortrait");
    types.Add<AvatarIcon>("Vantrel.Social.AvatarIcon");
    types.Add<AvatarSelectionPopup>("Vantrel.Social.AvatarSelectionPopup");
    // TypedEntry opens this popup when a player who is banned from changing his name selects the
    // field, and ProfanityDetectedPopup when a text is refused.
    types.Add<BanInfoPopup>("Vantrel.Social.BanInfoPopup");
    types.Add<PlayerProfileMiniPopup>("Vantrel.Social.PlayerProfileMiniPopup");
    types.Add<PlayerProfilePopup>("Vantrel.Social.PlayerProfilePopup");
    types.Add<ProfanityDetectedPopup>("Vantrel.Social.ProfanityDetectedPopup");

    // The models are added through free functions that don't receive the types argument. Calling
    // RegisterSocial with another Types object would thus add these four models a second time.
    AddSettingsModel<ClanSettingsModel>("Vantrel.ClanSettingsModel");
    AddSettingsModel<LeaderboardsSettingsModel>("Vantrel.LeaderboardsSettingsModel");
    // Save models take a number besides the name, which the settings models above do without.
    AddSaveModel<ClanCacheDataModel>("Vantrel.ClanCacheDataModel", 1);
    AddSaveModel<PlayerScoresCache>("Vantrel.PlayerScoresCache", 1);
}
