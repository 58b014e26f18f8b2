/*
 * Checks which log lines get through in each environment, and how a developer's own logging
 * configuration comes about. Both tests send lines through WhatGetsThrough, which logs one error
 * under a service's name, one plain warning and one plain error, and compare what LoggedLines has
 * caught.
 */
#include "game/startup/StavelConfigurationProvider.h"

#include "game/RunningGame.h"
#include "packages/CoreDebugLayer/DebugManager.h"
#include "packages/FileManagement/FileSystem.h"

static std::string WhatGetsThrough(LoggedLines& logged) {
    DebugManager::GetDebug("Vantrel.Test.Service").Error("service");
    Log(LogLevel::Warn, "warning");
    Log(LogLevel::Error, "error");
    return logged.Take();
}

TEST(LogConfiguration, InProductionOnlyTheGamesOwnErrorsAreLogged) {
    for (auto [environment, lines] : {std::pair(GameManagerEnvironment::Staging, "service\nwarning\nerror\n"),
                                      {GameManagerEnvironment::Production, "error\n"}}) {
        LoggedLines logged;
        Bot bot({.environment = environment});
        EXPECT_EQ(WhatGetsThrough(logged), lines);
    }
}

TEST(LogConfiguration, ADevelopersOwnCopyIsMadeOnceAndThenKept) {
    LoggedLines logged;
    Game game;
    TemporaryFolder project;
    StavelConfigurationProvider provider(game.console);
    // The project has no stavel.xml yet, so there is nothing to copy and the call has to throw.
    EXPECT_ANY_THROW(provider.GetEditorConfig(project.path));
    UnencryptedFileSystem files(project.path);
    ASSERT_TRUE(files.SaveFile("stavel.xml", R"(<stavel><root><level value="error"/></root></stavel>)"));
    std::string first = provider.GetEditorConfig(project.path);
    // The project's file changes after the copy was made. The same answer as before shows that the
    // copy is kept.
    ASSERT_TRUE(files.SaveFile("stavel.xml", "<stavel/>"));
    EXPECT_EQ(provider.GetEditorConfig(project.path), first);
    EXPECT_FALSE(WhatGetsThrough(logged).contains("warning"));
}
