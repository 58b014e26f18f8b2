/*
 * Fills the table through which a record of a move finds the function that shows it. The first
 * call of All() passes one empty table through each Add function and keeps the result; later calls
 * return the same constant table. A record type that none of them registers keeps a null entry,
 * and Show passes over it.
 */
#include "PlaybackBuilder.h"

// One for each file in actions/.
void AddBoostViews(RecordViews& views);
void AddClaimViews(RecordViews& views);
void AddCombinationViews(RecordViews& views);
void AddFallViews(RecordViews& views);
void AddLaunchViews(RecordViews& views);
void AddMovementViews(RecordViews& views);
void AddRemovalViews(RecordViews& views);
void AddShuffleCeremonyViews(RecordViews& views);
void AddSmallViews(RecordViews& views);
void AddSpawnViews(RecordViews& views);
void AddSpotViews(RecordViews& views);
void AddSpreadViews(RecordViews& views);
void AddTransformationViews(RecordViews& views);
void AddViewUpdates(RecordViews& views);

const RecordViews& RecordViews::All() {
    // The order matters only where two functions register the same record type: Add overwrites the
    // entry, so the later one would win.
    static const RecordViews views = [] {
        RecordViews views;
        AddBoostViews(views);
        AddClaimViews(views);
        AddCombinationViews(views);
        AddFallViews(views);
        AddLaunchViews(views);
        AddMovementViews(views);
        AddRemovalViews(views);
        AddShuffleCeremonyViews(views);
        AddSmallViews(views);
        AddSpawnViews(views);
        AddSpotViews(views);
        AddSpreadViews(views);
        AddTransformationViews(views);
        AddViewUpdates(views);
        return views;
    }();
    return views;
}
