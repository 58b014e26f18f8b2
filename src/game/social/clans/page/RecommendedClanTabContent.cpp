#include "RecommendedClanTabContent.h"

#include "game/framework/widgets/ListView.h"
#include "game/social/SocialServices.h"
#include "game/social/clans/ClanController.h"

void RecommendedClanTabContent::Created() { clans->retry.Add(this, &RecommendedClanTabContent::UpdateInfo); }

void RecommendedClanTabContent::UpdateInfo() {
    loading.Stop();
    loading = StartRoutine(Load());
}

Routine RecommendedClanTabContent::Load() {
    const SocialServices& social = SocialServices::Current();
    if (clans->CurrentState() != ListView::State::Rows) clans->ShowLoading();
    co_await Until([&social] { return !social.isConnecting(); });
    const auto answer = co_await social.clans->RequestRecommendedClans();
    if (answer.IsDone())
        ShowClans(*clans, row, answer.data, "Recommended");
    else
        clans->ShowFailed();
}

void RecommendedClanTabContent::OnClanChanged() { RefreshPendingStatus(*clans); }

void RecommendedClanTabContent::Describe(Fields& fields) {
    fields("clans", clans).Required();
    fields("row", row).Required();
}
