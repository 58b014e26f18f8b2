#include "CreateClanTabContent.h"

#include "base/RandomNumberProvider.h"
#include "game/framework/time/TimeUtils.h"
#include "game/menu/MenuServices.h"
#include "game/save/Player.h"
#include "game/save/models/player/PlayerBehaviour.h"
#include "game/social/clans/ClanFlow.h"
#include "game/social/clans/popups/ClanTexts.h"
#include "game/social/profile/MetaRegionsConfig.h"
#include "game/social/profile/RandomisedNamesConfig.h"

static constexpr auto coin = "Coin";

void CreateClanTabContent::Opened() {
    const SocialServices& social = SocialServices::Current();
    const auto& badges = social.badges->Badges();
    ClanPostModel clan;
    clan.name = social.names->GetClanName();
    clan.description = LocalisationUtils::GetLocalisedTextFromKey("Info[Clans_DefaultDescription]");
    clan.locale = social.regions->GetLocalRegionCode();
    clan.language = social.regions->GetLocalLanguageCode();
    clan.minimumLevel = 1;
    if (!badges.empty()) clan.image = badges[std::size_t(RandomNumberProvider().Next(int(badges.size())))].id;
    clanForm->Show(clan);
    createText->LocaliseWithKey("Prompt[Clans_CreateTeamConfirm]",
                                {LocalisationUtils::GetLocalisedDouble(social.clans->Settings().clanCreationCost)});
}

void CreateClanTabContent::OnCreateButtonPressed() {
    const SocialServices& social = SocialServices::Current();
    const std::optional<ClanPostModel> clan = clanForm->Take();
    if (isCreating || !clan) return;
    if (social.player->Inventory.GetQuantity(coin) < social.clans->Settings().clanCreationCost)
        return MenuServices::Current().shop->OpenWithContext("CreateClanTab", "HomeScreen");
    (void)Create(*clan);
}

static void PayForClan(Player& player, int price) {
    player.Inventory.TryTake(coin, price);
    Ref<PlayerBehaviour> behaviour = player.Model<PlayerBehaviour>();
    behaviour->CreatedAClan = true;
    behaviour->CreatedAClanTimeStamp = TimeUtils::GetUtcNow();
}

Task<> CreateClanTabContent::Create(ClanPostModel clan) {
    isCreating = true;
    const SocialServices& social = SocialServices::Current();
    auto pay = [&player = *social.player, price = social.clans->Settings().clanCreationCost] {
        PayForClan(player, price);
    };
    co_await social.clanFlow->TryCreateClan(clan, pay);
    isCreating = false;
}

void CreateClanTabContent::Describe(Fields& fields) {
    fields("clanForm", clanForm).Required();
    fields("createText", createText).Required();
    fields.Operation("OnCreateButtonPressed", &CreateClanTabContent::OnCreateButtonPressed).Required();
}
