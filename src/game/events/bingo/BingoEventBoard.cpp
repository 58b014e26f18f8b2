/*
 * Draws the bingo card: one square object for each place on it, with its number and, once covered,
 * a cupcake. Setup has the event deal the card, then builds the squares and covers those that
 * already count. Later calls find a square by its number or its place and change only its looks;
 * which squares are covered is asked of the event. Setup has to come first, as the rest relies on
 * the event pointer and the squares it stores.
 */
#include "BingoEventBoard.h"

#include "game/events/popups/EventPicture.h"
#include "game/framework/utilities/ListUtils.h"

// ---- A square ----

void BingoBoardSpace::Setup(const BingoEvent& shown, int number, int cupcake) {
    event = &shown;
    // The parameter hides the member cupcake here, the object that PlaceCupcake switches on.
    cupcakeId = cupcake;
    ShowEventPicture(*tile, event->Picture("EventPopupNumbersBackgroundImageRel"));
    openNumber->text = cupcakeNumber->text = std::to_string(number);
}

// Pictures load when they are asked for, and a new card needs few of them.
void BingoBoardSpace::PlaceCupcake(bool isSeen) {
    ShowEventPicture(*shadow, event->Picture("CupcakeShadowImageRel"));
    ShowEventPicture(*card, event->GetCupcakeImage(cupcakeId));
    cupcake->SetActive(true);
    // Cupcakes from earlier calls just stand there when the card is built; only a new one glows
    // and appears.
    if (!isSeen) return;
    tileAnimator->Play("GameCardTileGlow");
    cupcakeAnimator->Play("GameCardCupcake_Appear");
}

void BingoBoardSpace::ShowAsWon() {
    wonTile->SetActive(true);
    tileAnimator->Play("GameCardTileContinuousGlow");
}

void BingoBoardSpace::PlayIdleFlourish() { cupcakeAnimator->Play("GameCardCupcake_IdleFlourish"); }

void BingoBoardSpace::Describe(Fields& fields) {
    fields("tile", tile).Required();
    fields("shadow", shadow).Required();
    fields("card", card).Required();
    fields("openNumber", openNumber).Required();
    fields("cupcakeNumber", cupcakeNumber).Required();
    fields("cupcake", cupcake).Required();
    fields("wonTile", wonTile).Required();
    fields("tileAnimator", tileAnimator).Required();
    fields("cupcakeAnimator", cupcakeAnimator).Required();
}

// ---- The card ----

void BingoEventBoard::Setup(BingoEvent& shown) {
    event = &shown;
    // Until it is dealt the card is empty, and the lookups below would run past its end.
    event->DealBoard();
    spaces.assign(BingoCard::Size, nullptr);
    for (int i = 0; i < BingoCard::Size; ++i) {  // the screen goes row by row, and the card column by column
        // With i = Side + 2, second row and third column, place is 2 * Side + 1. Squares are
        // created in screen order but stored by place, so spaces and GetBoard share an index.
        const int place = i % BingoCard::Side * BingoCard::Side + i / BingoCard::Side;
        const int number = event->GetBoard()[std::size_t(place)];
        spaces[place] = bingoBoardSpacePrefab.Create(Object());
        spaces[place]->Setup(*event, number, CupcakeOf(number));
        if (event->IsCovered(place)) spaces[place]->PlaceCupcake(/*isSeen=*/false);
    }
}

// Null for a number that is not on the card; callers must check.
Ref<BingoBoardSpace> BingoEventBoard::SpaceOf(int number) const {
    const int place = ListUtils::FindFirstIndex(event->GetBoard(), number);
    return place < 0 ? nullptr : spaces[std::size_t(place)];
}

int BingoEventBoard::CupcakeOf(int number) const {
    const std::vector<int>& arrangement = event->CurrentSegmentation().VisualArrangement;
    const int place = ListUtils::FindFirstIndex(event->GetBoard(), number);
    // Cupcake 1 stands in when the arrangement is too short or the number is not on the card.
    return place >= 0 && place < int(arrangement.size()) ? arrangement[std::size_t(place)] : 1;
}

void BingoEventBoard::AddCupcakeToBoard(int number) {
    if (auto space = SpaceOf(number)) space->PlaceCupcake(/*isSeen=*/true);
}

void BingoEventBoard::ShowPattern(const BingoCard::CompletedPatternData& pattern) {
    for (int place : pattern.Squares) spaces[std::size_t(place)]->ShowAsWon();
}

Routine BingoEventBoard::Flourish() {
    while (true) {
        co_await Seconds(random.NextSingle(IdleAnimationMinInterval, IdleAnimationMaxInterval));
        // Gathered afresh after each wait, so squares covered meanwhile can be picked too.
        std::vector<Ref<BingoBoardSpace>> covered;
        for (const auto& space : spaces)
            if (space->HasCupcake()) covered.push_back(space);
        if (!covered.empty()) ListUtils::RandomElement(covered, random)->PlayIdleFlourish();
    }
}

void BingoEventBoard::Describe(Fields& fields) {
    fields("bingoBoardSpacePrefab", bingoBoardSpacePrefab).Required();
    // Bounds in seconds for the pause between two flourishes.
    fields("IdleAnimationMinInterval", IdleAnimationMinInterval);
    fields("IdleAnimationMaxInterval", IdleAnimationMaxInterval);
}
