/*
 * Parks suspended routines in queues, one for each kind of wait, and resumes them when the frame
 * reaches the matching phase. Start links a routine to its owner and runs its first stretch; a
 * co_await files a Waiting, and a phase function hands it back to Resume. The queues hold Refs, so
 * ending a routine needs no search there: its entry tests false and is skipped. Nothing is locked,
 * so all of this belongs on one thread.
 */
#include "engine/object/routine.h"

#include <algorithm>
#include <vector>

#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/time/time.h"

using routines::Promise;

namespace {

struct Waiting {
  double due;
  uint64_t begun;  // those due together go on in the order in which their waits began
  int frame;
  Ref<Promise> promise;
  // The standard heap keeps its greatest element in front, so the later wait counts as less: of
  // two due at 2.0 and 3.5, the one at 2.0 comes out first.
  bool operator<(const Waiting& o) const { return due != o.due ? due > o.due : begun > o.begun; }
};

struct Queues {
  std::vector<Waiting> game_time, real_time;  // heaps, the next one on top
  std::vector<Waiting> next_frame, end_of_frame, step, conditions, due;
  uint64_t begun = 0;
};
Queues& queues() {
  static Queues* queues = new Queues;
  return *queues;
}

void Unlink(Promise& promise) {
  if (!promise.owner) return;
  promise.owner = nullptr;
  if (promise.previous) promise.previous->next = promise.next;
  if (promise.next) promise.next->previous = promise.previous;
}

}  // namespace

void Awaitable::await_suspend(std::coroutine_handle<Promise> routine) {
  Queues& q = queues();
  Waiting waiting{0, ++q.begun, Time::frame(), &routine.promise()};
  switch (kind) {
    case Kind::Seconds:
    case Kind::RealSeconds: {
      if (!AreNumbers("a wait", {static_cast<float>(seconds)})) seconds = 0;
      bool real = kind == Kind::RealSeconds;
      auto& heap = real ? q.real_time : q.game_time;
      waiting.due = (real ? Time::real_now() : Time::now()) + seconds;
      heap.push_back(waiting);
      std::push_heap(heap.begin(), heap.end());
      break;
    }
    case Kind::NextFrame: q.next_frame.push_back(waiting); break;
    case Kind::EndOfFrame: q.end_of_frame.push_back(waiting); break;
    case Kind::Step: q.step.push_back(waiting); break;
    case Kind::Condition:
      // The Awaitable lies in the suspended routine's frame, so this pointer holds until the
      // routine is resumed or destroyed.
      routine.promise().condition = &condition;
      q.conditions.push_back(waiting);
      break;
  }
}

Running::Running(Promise& promise) : promise_(&promise) {}

namespace {

constexpr size_t kGrain = 64, kLargest = 1024;  // bytes
struct Spare {
  Spare* next;
};
#if __has_feature(address_sanitizer)
constexpr bool kReuses = false;  // or nobody would notice who still uses a routine that has ended
#else
constexpr bool kReuses = true;
#endif

// Spares are kept in steps of 64 bytes: a size of 100 gives index 2, whose blocks are allocated
// with 128 bytes and so fit any size of that index. Null sends the request to the global heap.
Spare** SparesOf(size_t size) {
  static Spare* spares[kLargest / kGrain + 1];
  return kReuses && size <= kLargest ? &spares[(size + kGrain - 1) / kGrain] : nullptr;
}

}  // namespace

void* Promise::operator new(size_t size) {
  Spare** spares = SparesOf(size);
  if (!spares) return ::operator new(size);
  if (Spare* spare = *spares) {
    *spares = spare->next;
    return spare;
  }
  return ::operator new((size + kGrain - 1) / kGrain * kGrain);
}

void Promise::operator delete(void* memory, size_t size) {
  Spare** spares = SparesOf(size);
  if (spares) *spares = new (memory) Spare{*spares};
  else ::operator delete(memory);
}

void Promise::unhandled_exception() {
  // The owner is null when StopAll let go of the routine during its stretch. The exception is
  // still being handled here, so the bare throw below can fetch it again.
  if (owner) return ReportFault(*owner, "routine");
  try {
    throw;
  } catch (const std::exception& fault) {
    Log::Note("a routine ended: ", fault.what());
  }
}

namespace routines {

// Friends of Component can reach the head of its chain of routines.
void End(Promise& promise) {
  if (promise.owner && !promise.previous) Head(*promise.owner) = promise.next;
  Unlink(promise);
  Routine::Handle::from_promise(promise).destroy();
}

// It goes on only while both its owner and the component whose method it is are there.
bool Orphaned(const Promise& promise) {
  return promise.owner->dying() ||
         (promise.has_writer && (!promise.writer || promise.writer->dying()));
}

void Resume(Promise& promise) {
  if (Orphaned(promise)) return End(promise);
  Calling here(*promise.owner, "routine");
  // While this is set, Stop and StopAll only mark the routine, because a frame that is executing
  // must not be destroyed. The mark is honoured below, once the stretch has suspended or finished.
  promise.running = true;
  auto handle = Routine::Handle::from_promise(promise);
  handle.resume();
  promise.running = false;
  if (handle.done() || promise.stopped) End(promise);
}

Running Start(Component& owner, Routine routine) {
  // When refused, the Routine still holds its handle, and its destructor destroys the frame unrun.
  if (!owner.object().active() || owner.dying()) return {};
  Promise& promise = routine.Take().promise();
  promise.owner = &owner;
  promise.next = owner.routines_;
  if (promise.next) promise.next->previous = &promise;
  owner.routines_ = &promise;
  // Taken before Resume, which may end the routine and free the promise; the Ref inside then tests
  // false.
  Running running(promise);
  Resume(promise);
  return running;
}

void Stop(Promise& promise) {
  if (promise.running) promise.stopped = true;
  else End(promise);
}

void StopAll(Component& owner) {
  while (Promise* promise = owner.routines_) {
    if (!promise->running) {
      End(*promise);
      continue;
    }
    promise->stopped = true;  // its stretch is finished first
    // Without this the loop would meet the same head for ever. Unlinking also clears the owner, so
    // Resume can end the routine later without reaching into the component.
    owner.routines_ = promise->next;
    Unlink(*promise);
  }
}

Promise*& Head(Component& owner) { return owner.routines_; }

void ResumeAll(std::vector<Waiting>& batch) {
  for (size_t i = 0; i < batch.size(); ++i)
    if (Promise* promise = batch[i].promise.get()) Resume(*promise);
  batch.clear();
}

void ResumeAfterStep() {
  Queues& q = queues();
  std::vector<Waiting>& due = q.due;
  due.swap(q.step);
  // A condition may begin further waits: only those present now are tested, and by index, since
  // the vector may move.
  size_t tested = q.conditions.size();
  for (size_t i = 0; i < tested; ++i) {
    Promise* promise = q.conditions[i].promise.get();
    if (!promise) continue;
    if (Orphaned(*promise)) {
      End(*promise);
      continue;
    }
    bool holds = false, sound = false;
    promise->running = true;  // a condition that ends its own routine is answered first
    Guarded(*promise->owner, "condition", [&] {
      holds = (*promise->condition)();
      sound = true;
    });
    promise->running = false;
    if (!sound || promise->stopped) End(*promise);
    if (!holds) continue;
    // If the routine was ended just above, this Ref is already empty and ResumeAll passes over it.
    due.push_back(q.conditions[i]);
    q.conditions[i].promise = nullptr;
  }
  std::erase_if(q.conditions, [](const Waiting& waiting) { return !waiting.promise; });
  std::sort(due.begin(), due.end(),
            [](const Waiting& a, const Waiting& b) { return a.begun < b.begun; });
  ResumeAll(due);
}

void ResumeDue() {
  Queues& q = queues();
  std::vector<Waiting>& due = q.due;
  int frame = Time::frame();
  // A wait never ends in the frame in which it began, not even one of no seconds at all.
  auto collect = [&](std::vector<Waiting>& heap, double now) {
    // A wait of no seconds begun in frame 7 and found due in frame 7 moves to next_frame, and is
    // resumed in frame 8.
    while (!heap.empty() && heap.front().due <= now) {
      std::pop_heap(heap.begin(), heap.end());
      (heap.back().frame < frame ? due : q.next_frame).push_back(heap.back());
      heap.pop_back();
    }
  };
  std::erase_if(q.next_frame, [&](const Waiting& waiting) {
    if (waiting.frame < frame) due.push_back(waiting);
    return waiting.frame < frame;
  });
  collect(q.game_time, Time::now());
  collect(q.real_time, Time::real_now());
  // Within a batch the start of the wait decides, not its due time: number 12, due at 3.0, goes
  // before number 15, due at 2.9.
  std::sort(due.begin(), due.end(),
            [](const Waiting& a, const Waiting& b) { return a.begun < b.begun; });
  ResumeAll(due);
}

void ResumeAtEndOfFrame() {
  Queues& q = queues();
  // The swap leaves the queue empty, so a routine that waits for the end of the frame again is
  // held until the next call.
  q.due.swap(q.end_of_frame);
  ResumeAll(q.due);
}

}  // namespace routines

void Running::Stop() {
  if (Promise* promise = promise_.get()) routines::Stop(*promise);
}

// ---- delayed calls -------------------------------------------------------------------------

static Routine Later(Ref<Component> self, routines::Method method, float first, float interval) {
  co_await Seconds(first);
  for (;;) {
    (self.get()->*method)();
    if (interval <= 0) co_return;
    // Counted from the time after the call, so delays add up: with an interval of 0.5, a call made
    // at 1.02 is followed by one due at 1.52.
    co_await Seconds(interval);
  }
}

void Component::CallLater(float first, float interval, routines::Method method) {
  if (!AreNumbers("a delay", {first, interval})) return;
  // The first stretch of Later only begins its wait, so the routine just started is still the head
  // of the list.
  if (Run(Later(this, method, first, interval))) routines_->call = method;
}

void Component::CancelLater(routines::Method method) {
  for (Promise* promise = routines_; promise;) {
    Promise* next = promise->next;
    if (promise->call == method) routines::Stop(*promise);
    promise = next;
  }
}
