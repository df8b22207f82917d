#pragma once
#include <unistd.h>

#include <chrono>
#include <fstream>

// Seconds of one run, of as many as fit into a fifth of a second.
template <class Run>
double Measure(Run run) {
  using Clock = std::chrono::steady_clock;
  auto start = Clock::now();
  std::chrono::duration<double> passed{};
  int runs = 0;
  do {
    run();
    ++runs;
    passed = Clock::now() - start;
  } while (passed.count() < 0.2);
  return passed.count() / runs;
}

inline double Megabytes() {  // that the program holds now
  int64_t all = 0, resident = 0;
  std::ifstream("/proc/self/statm") >> all >> resident;
  return double(resident) * double(sysconf(_SC_PAGESIZE)) / 1e6;
}
