/*
 * Gathers faults by subject and writes them out as text and as a sheet of photos. Add folds each
 * report into the one entry of its subject, which keeps the first and last moment, a count, and
 * the words and photo of the worst. Save then goes through the entries by the time of their worst
 * moment, for the terminal, the text file and the pictures alike.
 */
#include "tools/filming/warnings.h"

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "engine/log.h"
#include "tools/filming/sheet.h"

std::string Moment::Text() const {
  char text[64];
  std::snprintf(text, sizeof text, "%.0f s, x %.0f", time, place.x);
  return text;
}

void Warnings::Add(const std::string& subject, const Moment& moment, float badness,
                   const std::string& text, const Photo& photo) {
  Warning& warning = all_[subject];
  if (warning.times++ == 0) warning.first = moment;
  warning.last = moment;
  // The first report is stored whatever its badness, even 0; later ones must be strictly worse, so
  // the earliest of equals stays.
  if (warning.times > 1 && badness <= warning.badness) return;
  warning.worst = moment;
  warning.badness = badness;
  warning.text = text;
  warning.photo = photo;
}

std::string Warnings::Warning::Line() const {
  std::string line = worst.Text() + ": " + text;
  if (times > 1)
    line += Log::Join(" (worst of ", times, " times between ", std::lround(first.time), " and ",
                      std::lround(last.time), " s)");
  return line;
}

std::vector<const Warnings::Warning*> Warnings::InOrder() const {
  std::vector<const Warning*> order;
  // These pointers lead into the map, and hold as long as no entry is removed.
  for (const auto& [subject, warning] : all_) order.push_back(&warning);
  std::stable_sort(order.begin(), order.end(), [](const Warning* a, const Warning* b) {
    return a->worst.time < b->worst.time;
  });
  return order;
}

void Warnings::Save(const std::string& folder) const {
  std::ofstream text(folder + "/warnings.txt");
  for (const Warning* warning : InOrder()) {
    std::string line = warning->Line() + "\n";
    text << line;
    std::fputs(line.c_str(), stdout);
  }
  SavePictures(folder + "/warnings.png");
}

void Warnings::SavePictures(const std::string& file) const {
  constexpr int kColumns = 3, kWidth = 512, kHeight = 288, kText = 24;
  std::vector<const Warning*> seen = InOrder();
  std::erase_if(seen, [](const Warning* warning) { return warning->photo.pixels.empty(); });
  // Goes before the early return, or a film without photos would leave old pictures lying there.
  std::filesystem::remove(file);  // of the last film
  if (seen.empty()) return;
  // Rounds up to full rows: 7 photos in 3 columns need 3 rows.
  int count = static_cast<int>(seen.size()), rows = (count + kColumns - 1) / kColumns;
  Sheet sheet(std::min(count, kColumns) * kWidth, rows * (kHeight + kText));
  for (int i = 0; i < count; ++i) {
    int x = i % kColumns * kWidth, y = i / kColumns * (kHeight + kText);
    sheet.Write(seen[i]->worst.Text() + ": " + seen[i]->text, x + 4, y + 2, 14, Sheet::kFault,
                kWidth - 8);
    sheet.Put(seen[i]->photo, x + 1, y + kText, kWidth - 2, kHeight - 2);
  }
  sheet.Save(file);
}
