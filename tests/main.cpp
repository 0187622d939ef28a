#include <gtest/gtest.h>

// The software driver now and then leaves a little behind that isn't ours.
// NOLINTNEXTLINE(bugprone-reserved-identifier): the sanitizer asks for it by this name
extern "C" const char* __lsan_default_suppressions() { return "leak:swrast_dri.so\n"; }

// The driver is loaded late, and whatever happens to lie before its threads' own memory would be
// taken for the size of that.
// NOLINTNEXTLINE(bugprone-reserved-identifier)
extern "C" const char* __asan_default_options() { return "intercept_tls_get_addr=0"; }

int main(int count, char** arguments) {
  testing::InitGoogleTest(&count, arguments);
  return RUN_ALL_TESTS();
}
