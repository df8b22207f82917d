/*
 * Collects the written lines through a handler on Log::written and compares them, in order, with
 * one expected text covering levels, patterns, colours and lists.
 */
#include "foundation/log.h"

#include "tests/support/test.h"

TEST(Log, linesAndLevels) {
  Headless game;
  std::string lines;
  Log::written.add([&](LogLevel level, const std::string& text, const std::string&) {
    // Levels 0, 1 and 2 pick I, W or E as the mark of the line.
    lines += "IWE"[int(level)] + (" " + text) + "\n";
  });
  DebugX::Log(5);
  DebugX::Log("{0}");  // no pattern without values
  DebugX::LogWarning("{0}-{1}", 3, "x");
  DebugX::LogError(std::runtime_error("broken"));
  DebugX::LogColor(5, "red");
  DebugX::Logs(std::vector{'a', 'b'}, [](int index, char c) { return Text::Format("{0}{1}", index, c); });
  // Without a converter the list adds no line.
  DebugX::Logs(std::vector{'a', 'b'}, nullptr);
  DebugX::Log(DebugTintColor::TintOrange("o") + DebugTintColor::TintYellow("y"));
  EXPECT_EQ(lines,
            "I QUARV: 5\n"
            "I QUARV: {0}\n"
            "W QUARV: 3-x\n"
            "E QUARV: broken\n"
            "I QUARV: <color=red>5</color>\n"
            "I QUARV: 0a\n"
            "I QUARV: 1b\n"
            "I QUARV: <color=orange>o</color><color=yellow>y</color>\n");
}
