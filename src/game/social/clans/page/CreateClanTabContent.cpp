/*
 * Proposes a new clan at each opening and founds it on a press. Opened fills the form; the press
 * takes the checked texts from it, then compares the cost with the player's coins, and only then
 * hands the clan to ClanFlow, which also shows a failure.
 */
#include "CreateClanTabContent.h"

#include "base/RandomNumberProvider.h"
#include "game/menu/MenuServices.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/clans/popups/ClanTexts.h"
#include "game/social/profile/MetaRegionsConfig.h"
#include "game/social/profile/RandomisedNamesConfig.h"

// Each visit proposes another team.  Who may join it stays as he has chosen.
void CreateClanTabContent::Opened() {
    const SocialServices& social = SocialServices::Current();
    const auto& badges = social.badges->Badges();
    // Starting from what the form shows keeps the access and minimum level; the lines below
    // replace the rest.
    ClanPostModel clan = clanForm->Shown();
    clan.name = social.names->GetClanName();
    clan.description = LocalisationUtils::GetLocalisedTextFromKey("Info[Clans_DefaultDescription]");
    clan.locale = social.regions->GetLocalRegionCode();
    clan.language = social.regions->GetLocalLanguageCode();
    // Without badges the form's present image stays.
    if (!badges.empty()) clan.image = badges[std::size_t(RandomNumberProvider().Next(int(badges.size())))].id;
    clanForm->Show(clan);
    createText->LocaliseWithKey("Prompt[Clans_CreateTeamConfirm]",
                                {LocalisationUtils::GetLocalisedDouble(social.clans->Settings().clanCreationCost)});
}

void CreateClanTabContent::OnCreateButtonPressed() {
    const SocialServices& social = SocialServices::Current();
    const std::optional<ClanPostModel> clan = clanForm->Take();
    if (isCreating || !clan) return;
    // Nothing is sent in this case: the shop opens, and the player has to press again after
    // buying.
    if (!social.clans->CanPayForClan())
        return MenuServices::Current().shop->OpenWithContext("CreateClanTab", "HomeScreen");
    (void)Create(*clan);
}

Task<> CreateClanTabContent::Create(ClanPostModel clan) {
    // The tab may be gone when the server answers. Whatever the outcome, a tab that still exists
    // accepts presses again.
    const Ref<CreateClanTabContent> self = this;
    isCreating = true;
    co_await SocialServices::Current().clanFlow->TryCreateClan(clan);
    if (self) isCreating = false;
}

void CreateClanTabContent::Describe(Fields& fields) {
    fields("clanForm", clanForm).Required();
    fields("createText", createText).Required();
    fields.Operation("OnCreateButtonPressed", &CreateClanTabContent::OnCreateButtonPressed).Required();
}
