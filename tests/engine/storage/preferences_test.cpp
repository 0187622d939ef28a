/*
 * Checks that settings and progress survive whatever may happen to their file: odd values, damage,
 * edits by hand, a kill in the middle of writing and a second game in the same folder. Preferences
 * is one global store, so a test sets values, flushes them and calls Open() again, which replaces
 * what is in memory with what is on the disk. Where a crash or a rival is needed, the test forks a
 * real process, steered by ptrace or by pipes. Problems are counted in faults.
 */
#include "engine/storage/preferences.h"

#include <sys/ptrace.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <limits>

#include "tests/playground.h"

namespace {

class PreferencesTest : public Playground {
 protected:
  // saves_ is declared further down but is already set here, since members are initialized before
  // the constructor's body runs.
  PreferencesTest() { Preferences::Open(saves_); }

  // A file that can't be read gives an empty text, which is how a test sees that nothing has been
  // written yet.
  std::string Kept() {
    std::string text;
    Resources::ReadFile(saves_ / "preferences.txt", text);
    return text;
  }
  void Keep(const std::string& text) { Give("saves/preferences.txt", text); }

  std::filesystem::path saves_ = folder_ / "saves";
};

TEST_F(PreferencesTest, EveryValueComesBackAsItWas) {
  std::string bytes;
  for (int c = 0; c < 256; ++c) bytes += static_cast<char>(c);
  // The values are compared exactly: 0.1f has no exact decimal form of its own in binary, and
  // -1e-38f is below the smallest normal float.
  constexpr float kFloats[] = {0.1f, -1e-38f, std::numeric_limits<float>::max(),
                               std::numeric_limits<float>::infinity()};
  Preferences::SetText(bytes, bytes + bytes);
  Preferences::SetText("", "");
  Preferences::SetInt("least", std::numeric_limits<int>::min());
  Preferences::SetInt("end", std::numeric_limits<int>::max());
  for (float value : kFloats) Preferences::SetFloat(Log::Join(value), value);
  // It is flushed once before it is deleted, so that the deletion has to reach the disk too.
  Preferences::SetInt("gone", 1);
  ASSERT_TRUE(Preferences::Flush());
  Preferences::Delete("gone");
  ASSERT_TRUE(Preferences::Flush());

  Preferences::Open(saves_);
  EXPECT_EQ(Preferences::GetText(bytes), bytes + bytes);
  EXPECT_TRUE(Preferences::Has(""));
  EXPECT_EQ(Preferences::GetInt("least"), std::numeric_limits<int>::min());
  EXPECT_EQ(Preferences::GetInt("end"), std::numeric_limits<int>::max());
  for (float value : kFloats) EXPECT_EQ(Preferences::GetFloat(Log::Join(value)), value);
  EXPECT_FALSE(Preferences::Has("gone"));
  EXPECT_EQ(Preferences::GetText("end", "otherwise"), "otherwise") << "it holds an int";
  EXPECT_EQ(faults, std::vector<std::string>());
}

TEST_F(PreferencesTest, AFileCutOffAnywhereGivesWayToTheCopyBefore) {
  Preferences::SetText("word", "cat");
  Preferences::Flush();
  Preferences::SetText("word", "dog\n\"house\"");
  Preferences::Flush();
  std::string whole = Kept(), before;
  ASSERT_TRUE(Resources::ReadFile(saves_ / "preferences.before.txt", before));
  // The last length leaves "en" of the closing "end". Cutting only the final line break is left
  // out, as the file would still be complete.
  for (size_t length = 0; length < whole.size() - 1; ++length) {
    SCOPED_TRACE(whole.substr(0, length));
    faults.clear();
    // Both files are put back in each round, because the flush below replaces them. The damaged
    // ones stay and are numbered on: length 0 leaves "damaged1".
    Keep(whole.substr(0, length));
    Give("saves/preferences.before.txt", before);
    Preferences::Open(saves_);
    EXPECT_EQ(Preferences::GetText("word"), "cat");
    EXPECT_EQ(faults.size(), 1u);
    std::string aside = Log::Join("preferences.txt.damaged", length + 1);
    EXPECT_TRUE(std::filesystem::exists(saves_ / aside));
    EXPECT_TRUE(Preferences::Flush());
    EXPECT_EQ(Kept(), before) << "the recovered values are kept";
  }
}

TEST_F(PreferencesTest, AnEditedFileIsReadAsItIsMeant) {
  Keep("\r\n  \"volume\"   float 1 \r\n\"a\\\"b\" text \"\xc3\xa9\"\r\n\r\nend\r\n\"late\" int -3");
  Preferences::Open(saves_);
  EXPECT_EQ(Preferences::GetFloat("volume"), 1);
  EXPECT_EQ(Preferences::GetText("a\"b"), "\xc3\xa9");
  EXPECT_EQ(Preferences::GetInt("late"), -3);
  EXPECT_EQ(faults, std::vector<std::string>());

  Keep("\"whole\" int 1\n\"large\" int 99999999999\n\"other\" int 2\nend\n");
  Preferences::Open(saves_);
  EXPECT_EQ(Preferences::GetInt("whole") + Preferences::GetInt("other"), 3)
      << "without a copy, what can be read is used";
  ASSERT_EQ(faults.size(), 1u);
  EXPECT_NE(faults[0].find("preferences.txt: line 2 can't be read"), std::string::npos)
      << faults[0];
}

TEST_F(PreferencesTest, AFolderThatWasClearedAwayIsMadeAgain) {
  std::filesystem::remove_all(saves_);
  Preferences::SetInt("a", 1);
  EXPECT_TRUE(Preferences::Flush());
  Preferences::Open(saves_);
  EXPECT_EQ(Preferences::GetInt("a"), 1);
}

TEST_F(PreferencesTest, ADiskThatRefusesIsReported) {
  Give("file", "");
  Preferences::Open(folder_ / "file" / "saves");
  Preferences::SetInt("a", 1);
  EXPECT_FALSE(Preferences::Flush());
  EXPECT_EQ(faults.size(), 1u);
  EXPECT_EQ(Preferences::GetInt("a"), 1);
}

// A process is killed at each of the system calls that its flush makes, the first in the first
// round, the second in the next... What it leaves is complete, and from before or after the flush.
TEST_F(PreferencesTest, AKillAtAnyMomentLosesNothing) {
  constexpr const char* kKeys[] = {"a", "b", "c"};
  // The three keys get the same number, so a mixture of an old and a new file would show.
  auto count_to = [&](int count) {
    for (const char* key : kKeys) Preferences::SetInt(key, count);
    return Preferences::Flush();
  };
  ASSERT_TRUE(count_to(1));
  int rounds = 0, before = 0, after = 0;
  for (bool finished = false; !finished; ++rounds) {
    int count = Preferences::GetInt("a");
    pid_t child = fork();
    // The child stops itself until the parent steers it, and leaves by _exit() so that it doesn't
    // run the rest of the tests.
    if (child == 0) {
      ptrace(PTRACE_TRACEME);
      raise(SIGSTOP);
      count_to(count + 1);
      _exit(0);
    }
    int status = 0;
    waitpid(child, &status, 0);
    // PTRACE_SYSCALL stops the child both as it enters a call and as it returns, so a call takes
    // two rounds. Round 0 kills it before it has done anything; the loop is over once the child
    // reaches its own end.
    for (int call = 0; call < rounds && !finished; ++call) {
      ASSERT_EQ(ptrace(PTRACE_SYSCALL, child, 0, 0), 0);
      waitpid(child, &status, 0);
      finished = WIFEXITED(status);
    }
    kill(child, SIGKILL);
    waitpid(child, nullptr, 0);

    Preferences::Open(saves_);
    int found = Preferences::GetInt("a");
    for (const char* key : kKeys) ASSERT_EQ(Preferences::GetInt(key), found) << rounds;
    if (found == count) ++before;
    else if (found == count + 1) ++after;
    else FAIL() << "found " << found << " instead of " << count << ", killed at call " << rounds;
  }
  EXPECT_GT(before, 5);
  EXPECT_GT(after, 1);
  EXPECT_EQ(faults, std::vector<std::string>());
}

// Several parts of the game ask for it as he comes into a segment.
TEST_F(PreferencesTest, AFrameReachesTheDiskOnce) {
  // Compares memory with the disk after one frame. Opening again also throws away what wasn't
  // written, such as the 4 below.
  auto written = [this] {
    Frames(1);
    int all = Preferences::GetInt("a");
    Preferences::Open(saves_);  // the disk has had its time
    return all == Preferences::GetInt("a");
  };
  Preferences::SetInt("a", 1);
  Preferences::FlushSoon();
  EXPECT_EQ(Kept(), "");
  EXPECT_TRUE(written());
  // A flush moves the former file to the copy. Had 2 been written, the copy would hold 2 and not
  // 1.
  for (int value : {2, 3}) {
    Preferences::SetInt("a", value);
    Preferences::FlushSoon();
  }
  EXPECT_TRUE(written());
  std::string before;
  ASSERT_TRUE(Resources::ReadFile(saves_ / "preferences.before.txt", before));
  EXPECT_EQ(before, "\"a\" int 1\nend\n") << "the one in between was never written";
  Preferences::SetInt("a", 4);
  EXPECT_FALSE(written()) << "nobody has asked";
  Preferences::SetInt("a", 5);
  Frames(40, 0.1f);
  EXPECT_TRUE(written()) << "but it doesn't wait for ever";
}

// Another game, in a process of its own. It counts on whenever it is told to.
class OtherGame {
 public:
  // The child stays in this constructor until it is killed or hears 0. Its first count needs no
  // order, and HasBegun() takes the answer to it; that has to happen before CountOn(), or each
  // answer would belong to the count before.
  explicit OtherGame(const std::string& saves) {
    if (pipe(orders_) != 0 || pipe(answers_) != 0) std::abort();
    process_ = fork();
    if (process_ > 0) return;
    Preferences::Open(saves);
    for (char order = 1; order; order = Hear(orders_)) {
      Preferences::SetInt("a", Preferences::GetInt("a") + 1);
      Say(answers_, Preferences::Flush());
    }
    _exit(0);
  }
  bool CountOn() const { return Say(orders_, 1), Hear(answers_); }
  bool HasBegun() const { return Hear(answers_); }
  // Waiting makes sure that the process is gone, and with it whatever it held open, before the
  // test goes on.
  void Crash() const {
    kill(process_, SIGKILL);
    waitpid(process_, nullptr, 0);
  }

 private:
  static void Say(const int (&to)[2], char what) {
    if (write(to[1], &what, 1) != 1) std::abort();
  }
  static char Hear(const int (&from)[2]) {
    char what = 0;
    return read(from[0], &what, 1) == 1 ? what : 0;
  }
  int orders_[2], answers_[2];
  pid_t process_;
};

TEST_F(PreferencesTest, TheSecondOfTwoGamesNeverOverwritesWhatTheFirstHasWon) {
  std::string both = folder_ / "both";
  OtherGame first(both);
  ASSERT_TRUE(first.HasBegun());
  Preferences::Open(both);
  EXPECT_TRUE(Preferences::taken());
  ASSERT_EQ(faults.size(), 1u);
  EXPECT_NE(faults[0].find("belongs to another game"), std::string::npos) << faults[0];
  EXPECT_EQ(Preferences::GetInt("a"), 1) << "it can be read";
  Preferences::SetInt("a", 100);
  EXPECT_FALSE(Preferences::Flush());
  EXPECT_TRUE(first.CountOn());
  EXPECT_FALSE(Preferences::OpenIfLeftUs());
  EXPECT_EQ(Preferences::GetInt("a"), 100) << "it plays on";

  first.Crash();
  // The first game went on to 2 after 1 was read here, so writing 100 would undo its progress.
  // Opening again drops the 100 and takes the 2.
  EXPECT_FALSE(Preferences::Flush()) << "its progress is older";
  EXPECT_TRUE(Preferences::OpenIfLeftUs()) << "nobody is locked out by a crash";
  EXPECT_EQ(Preferences::GetInt("a"), 2);
  Preferences::SetInt("a", 3);
  EXPECT_TRUE(Preferences::Flush());
  OtherGame third(both);
  EXPECT_FALSE(third.HasBegun());
  third.Crash();
  Preferences::Open(both);
  EXPECT_FALSE(Preferences::taken());
  EXPECT_EQ(Preferences::GetInt("a"), 3);
  EXPECT_EQ(faults.size(), 1u);
}

TEST_F(PreferencesTest, TheSecondOfTwoGamesGoesOnAloneIfTheFirstHasWonNothing) {
  std::string both = folder_ / "both";
  OtherGame first(both);
  ASSERT_TRUE(first.HasBegun());
  Preferences::Open(both);
  Preferences::SetInt("a", 100);
  // While the first game lives, 4 s change nothing. It stays at the 1 that was read here, so after
  // its crash the 100 may be written without a loss.
  Frames(40, 0.1f);
  EXPECT_TRUE(Preferences::taken());
  first.Crash();
  Frames(40, 0.1f);
  EXPECT_FALSE(Preferences::taken());
  Preferences::Open(both);
  EXPECT_EQ(Preferences::GetInt("a"), 100);
}

TEST_F(PreferencesTest, WithoutAHomeNothingIsKeptAndNobodyIsToldOtherwise) {
  // Nothing can be made below /dev/null, as it is no folder.
  setenv("HOME", "/dev/null", 1);
  unsetenv("XDG_DATA_HOME");
  Preferences::Open("");
  ASSERT_EQ(faults.size(), 1u);
  EXPECT_TRUE(faults[0].starts_with("settings and progress can't be kept: ")) << faults[0];
  Preferences::SetInt("segment", 3);
  EXPECT_FALSE(Preferences::Flush());
  EXPECT_EQ(Preferences::GetInt("segment"), 3);
}

}  // namespace
