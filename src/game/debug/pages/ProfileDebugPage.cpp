// The player's name and face, his avatars, and what the server knows of them.
#include "game/account/signin/SocialFlow.h"
#include "game/framework/Refs.h"
#include "game/hub/MetaGameHandler.h"
#include "game/level/LevelServices.h"
#include "game/social/profile/PlayerProfileManager.h"
#include "packages/DebugMenuSystem/DebugMenuPage.h"

class ProfileDebugPage : public DebugMenuPage {
    void OnPageOpened() override {
        Ref<PlayerProfileManager> profile = LevelServices::Current().metaGame->TryGetFeature<PlayerProfileManager>();
        if (!profile) return void(AddLabel("There is no profile."));
        // Asks for the profile at each call, so a new name or face shows without reopening the
        // page. The handlers hold their own Ref, as the local one ends with OnPageOpened.
        AddLiveLabel([=] {
            const ServerPlayerProfile& own = profile->Profile();
            return fmt::format("{}, {}, player {}", own.displayName, own.icon, own.gmId);
        });
        AddTextField("Name", [=](const std::string& name) {
            profile->SetPlayerName(name);
            // Changes to the name, the face and the avatars on this page each end with Save.
            profile->Save();
        });
        // The choice offers ids, not names, because SetPlayerIcon takes an id.
        std::vector<std::string> ids;
        for (const Avatar& avatar : profile->Avatars.GetOrderedAvatars()) ids.push_back(avatar.id);
        auto face = AddChoice("Face", ids, profile->Profile().icon);
        face->onChanged = [=](const std::string& id) {
            profile->SetPlayerIcon(id);
            profile->Save();
        };
        AddButton("Unlock all avatars", [=] {
            profile->Avatars.UnlockAllAvatars();
            profile->Save();
        });
        AddButton("Lock all but the first avatars", [=] {
            // The order matters: the validation works on the profile as the reset left it, and
            // Save comes last so that what is stored has been through both.
            profile->Avatars.ResetPlayerProfile();
            profile->Avatars.ValidatePlayerProfile();
            profile->Save();
        });
        AddButton("Report all values to the server", [=] { profile->SyncValues(); });
        // The toggle is there only if a SocialFlow exists when the page opens.
        if (Ref<SocialFlow> accounts = SocialFlow::Current())
            AddToggle("Ask which account before signing in", accounts->AllowDummySIWAflow,
                      [=](bool isOn) { accounts->AllowDummySIWAflow = isOn; });
        AddHeading("What the server gets");
        // Written once at opening. Unlike the live label at the top, it does not follow later
        // edits.
        AddLabel(ToJson(profile->Profile()).dump(1));
    }
};
DEBUG_PAGE(ProfileDebugPage);
