#pragma once
#include "IAdsFlow.h"
#include "IPlayerLivesController.h"
#include "IShop.h"
#include "game/menu/services/IDialogueConditions.h"
#include "game/save/Player.h"

struct HomeServices;
class IGiftInbox;
class IHomeScreenContext;
class IKitchenCash;
class ISideMapTickets;

// What the top menu needs from the rest of the game.  The start-up fills the slots.  Only the first three are
// required: a counter whose feature is missing hides itself or does nothing.  Popups come set up, but not launched.
struct MenuServices : Tracked {
    static MenuServices& Current();  // of the running game

    Ref<Player> player;
    Ref<IPlayerInventory> inventory;  // the player's
    Ref<IPlayerLivesController> lives;

    Ref<HomeServices> home;
    Ref<IGiftInbox> gifts;
    Ref<IKitchenCash> kitchenCash;
    Ref<ISideMapTickets> sideMapTickets;
    Ref<IShop> shop;
    Ref<IAdsFlow> ads;
    Ref<IDialogueConditions> dialogueConditions;

    Ref<IHomeScreenContext> HomeScreen() const;  // null in a level
    bool IsAdAvailable(const std::string& placement) const { return ads && ads->IsAdAvailableForPlacement(placement); }
    bool RequestAdIfAvailable(const std::string& placement, const std::string& context = "") const;
    void OpenShop(const std::string& openingContext, const std::string& contextPrefix) const;  // if there is one
};
