// Runs the benchmarks and prints one figure a line, "name: value": the counters that a benchmark
// sets, or else its time per iteration in nanoseconds. Ratios say more than times: machines are
// shared.
#include <benchmark/benchmark.h>

#include <cstdio>

namespace {

class Figures : public benchmark::BenchmarkReporter {
 public:
  bool ReportContext(const Context&) override { return true; }
  void ReportRuns(const std::vector<Run>& runs) override {
    for (const Run& run : runs) {
      if (run.error_occurred)
        std::printf("%s: %s\n", run.run_name.function_name.c_str(), run.error_message.c_str());
      for (const auto& [name, value] : run.counters)
        std::printf("%s: %.3g\n", name.c_str(), value.value);
      if (run.counters.empty())
        std::printf("%s: %.3g\n", run.run_name.function_name.c_str(), run.GetAdjustedRealTime());
    }
    std::fflush(stdout);
  }
};

}  // namespace

int main(int count, char** arguments) {
  benchmark::Initialize(&count, arguments);
  if (benchmark::ReportUnrecognizedArguments(count, arguments)) return 1;
  Figures figures;
  benchmark::RunSpecifiedBenchmarks(&figures);
}
