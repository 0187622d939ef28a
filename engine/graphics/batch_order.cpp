// In which order the triangles of a batch go out: in as few draw calls as what covers what allows.
#include <algorithm>
#include <bit>
#include <utility>

#include "engine/graphics/batch.h"

namespace {
constexpr int kMost = 64;  // runs that are arranged at a time: a bit each
}

void Batch::Join() {
  if (pieces_.empty()) return;
  Arrange();
  int first = 0;
  for (int i : order_) {
    runs_[i].first = first;
    first += std::exchange(runs_[i].count, 0);
  }
  joined_.resize(indices_.size());
  for (const Piece& piece : pieces_) {
    Run& run = runs_[piece.run];
    std::copy_n(&indices_[piece.first], piece.count, &joined_[run.first + run.count]);
    run.count += piece.count;
  }
  std::swap(indices_, joined_);
  pieces_.clear();

  unmixed_.clear();
  for (int i : order_) {
    const Run& run = runs_[i];
    if (!unmixed_.empty() && unmixed_.back().GoesWith(run)) {
      unmixed_.back().count += run.count;
      unmixed_.back().fades |= run.fades;
    } else {
      unmixed_.push_back(run);
    }
  }
  std::swap(runs_, unmixed_);
}

void Batch::Arrange() {
  order_.clear();
  int count = static_cast<int>(runs_.size());
  for (int first = 0, end; first < count; first = end) {
    for (end = first + 1; end < count && end < first + kMost; ++end)
      if (runs_[end].view != runs_[first].view) break;
    Arrange(first, end);
  }
}

// Takes all that can go out together now, again and again: first what leaves none of its kind for
// later, then what is most.
void Batch::Arrange(int first, int end) {
  uint64_t below[kMost], alike[kMost];  // of each run: whom it covers, and who goes with it
  int count = end - first;
  for (int i = 0; i < count; ++i) {
    const Run& run = runs_[first + i];
    below[i] = 0;
    alike[i] = uint64_t{1} << i;
    for (int j = 0; j < i; ++j) {
      const Run& other = runs_[first + j];
      if (other.GoesWith(run)) {
        alike[i] |= uint64_t{1} << j;
        alike[j] |= uint64_t{1} << i;
      }
      if (other.covers.Overlaps(run.covers)) below[i] |= uint64_t{1} << j;
    }
  }
  uint64_t all = count == kMost ? ~uint64_t{0} : (uint64_t{1} << count) - 1, done = 0;
  while (done != all) {
    uint64_t best = 0, seen = done;
    int most = -1;
    for (int i = 0; i < count; ++i) {
      if (seen >> i & 1 || below[i] & ~done) continue;
      uint64_t taken = 0;
      for (uint64_t left = alike[i] & ~done; left; left &= left - 1) {
        int next = std::countr_zero(left);
        if (!(below[next] & ~done & ~taken)) taken |= uint64_t{1} << next;
      }
      seen |= taken;
      int worth = std::popcount(taken) + (taken == (alike[i] & ~done) ? kMost : 0);
      if (worth <= most) continue;
      most = worth;
      best = taken;
    }
    for (uint64_t left = best; left; left &= left - 1)
      order_.push_back(first + std::countr_zero(left));
    done |= best;
  }
}
