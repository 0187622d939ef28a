// Makes pictures and sounds from their texts while the game runs, with the tools of the build and
// beside the frames. Of a file that holds many, only those are made whose own text has changed.
#pragma once
#include <deque>
#include <future>
#include <map>
#include <string>
#include <vector>

class Making {
 public:
  // `texts` holds the content, and `made` is where the build puts what it makes of it. What the
  // build couldn't make is begun at once.
  Making(std::string texts, std::string made);

  // Whether something is made from it, such as "art/letters.svg".
  static bool Makes(const std::string& file) { return KindOf(file); }
  // It was written.
  void Begin(const std::string& file);
  // Goes on with what waits. Gives the files that are done since, each with what is wrong in it:
  // nothing, if it is sound.
  std::map<std::string, std::string> Advance();

 private:
  struct Kind;
  using Parts = std::map<std::string, std::string>;  // texts of what a file holds; "": the rest
  struct Job {
    std::string file, name;  // none: see what is wrong in it
    std::future<std::string> running;
  };
  static const Kind* KindOf(const std::string& file);
  std::vector<std::string> Made(const std::string& file, const std::string& name) const;
  bool Stale(const std::string& file, const std::string& name) const;
  void Add(const std::string& file, const std::string& name);
  std::string Command(const Job& job) const;

  std::string texts_, made_;
  std::map<std::string, Parts> known_;  // as they were made last
  std::deque<Job> jobs_;
  std::map<std::string, std::string> done_;  // and what was wrong
};
