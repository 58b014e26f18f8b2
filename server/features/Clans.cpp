// The clans that players have founded.
#include "server/World.h"

extern const ServerFeature clansFeature = {
    .name = "clans",
    .tables = {R"(CREATE TABLE clans (
        id TEXT PRIMARY KEY,
        name TEXT NOT NULL,
        image TEXT NOT NULL,
        region TEXT NOT NULL))"},
};
