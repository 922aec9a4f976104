/*
 * Reads push commands from links and follows them through PushCommandManager. describe() flattens
 * a parsed command to one string with bars between its parts, so a case is one comparison. The
 * second test collects in a string which handlers run, and in what order, while commands are held
 * and released.
 */
#include "engine/app/PushCommandManager.h"
#include "engine/data/DatabaseManager.h"

#include <gtest/gtest.h>

namespace Tessaro {
namespace {

std::string describe(const std::string& uri) {
    std::optional<PushCommand> command = PushCommand::parse(uri);
    if (!command)
        return "none";
    std::string text = command->command + "|" + command->id + "|" + command->fragment;
    for (const auto& [key, value] : command->values)
        text += "|" + key + "=" + value.asString();
    return text;
}

TEST(PushCommand, IsReadFromALink) {
    EXPECT_EQ(describe("pfd2://LocationMapPopup:Inbox"), "LocationMapPopup|Inbox|");
    EXPECT_EQ(describe("x://screen:Store?PopAllScreens=True;Mode=A#Top"),
              "screen|Store|Top|mode=a|popallscreens=true");
    EXPECT_EQ(describe("x://cmd?a=1;"), "cmd|||a=1");
    // A name runs to the next equals sign, even past a semicolon, so the first entry is named a;b
    // and the second b.
    EXPECT_EQ(describe("x://cmd?a;b=2"), "cmd|||a;b=2|b=2");
    EXPECT_EQ(describe("x://cmd?t=1:2"), "cmd?t=1|2||t=1:2");
    EXPECT_EQ(describe("x://a#b?c=1"), "a#b||b?c=1|c=1");
    EXPECT_EQ(describe("x:/cmd"), "none");
    EXPECT_EQ(describe("://"), "||");
}

TEST(PushCommand, IsHeldUntilTheGameIsReady) {
    constexpr int kDatabase = 6;
    DatabaseManager::openDatabase(":memory:", kDatabase);
    DatabaseManager::executeQuery(kDatabase, "CREATE TABLE CommandURI (HeldPushCommand TEXT)");
    // Held commands must come back in the same way with key -1 and with the table of this test.
    for (int database : {-1, kDatabase}) {
        PushCommandManager commands;
        std::string heard;
        commands.setHeldCommandDatabase(database);
        commands.addCommandHandler(
            [&](const PushCommand& command) {
                heard += command.id;
                if (command.id == "2")
                    commands.holdCommands();
            },
            "GO");
        commands.addCommandHandler([&](const PushCommand&) { heard += "!"; }, "go", "1", "Top");
        // The third id has a quote and SQL in it and must come back as plain text.
        for (const char* id : {"1#top", "2", "3'; DROP TABLE CommandURI; --"})
            commands.pushCommand(std::string("x://go:") + id);
        commands.pushCommand("x://go:0", true);
        EXPECT_EQ(heard, "0");
        commands.releaseHeldCommands();
        // Handling 2 holds the commands again, so the third waits for the next release. The
        // exclamation mark comes from the handler for id 1 and fragment Top, matched without
        // regard to case.
        EXPECT_EQ(heard, "01!2");
        commands.releaseHeldCommands();
        EXPECT_EQ(heard, "01!23'; DROP TABLE CommandURI; --");
        commands.releaseHeldCommands();
        commands.removeCommandHandlers("GO");
        commands.pushCommand("x://go:4");
        EXPECT_EQ(heard, "01!23'; DROP TABLE CommandURI; --");
    }
    DatabaseManager::closeDatabase(kDatabase);
}

}
}
