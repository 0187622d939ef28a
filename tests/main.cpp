#include <gtest/gtest.h>

// The software driver now and then leaves a little behind that isn't ours.
// NOLINTNEXTLINE(bugprone-reserved-identifier): the sanitizer asks for it by this name
extern "C" const char* __lsan_default_suppressions() { return "leak:swrast_dri.so\n"; }

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  return RUN_ALL_TESTS();
}
