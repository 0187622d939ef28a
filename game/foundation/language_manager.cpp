/*
 * Reads key-to-text tables from the content folder, one file per language, and answers each lookup
 * first from the chosen language and then from English. Each manager holds both tables, so a
 * lookup needs no further file. One static instance serves the whole game: it is picked by the
 * device's language on first use, and replaced only when a table is written during play. The
 * checks at the end load all the files again and send what they find to the log.
 */
#include "game/foundation/language_manager.h"

#include <algorithm>
#include <filesystem>
#include <set>

#include "engine/device.h"
#include "engine/graphics/text_mesh.h"
#include "engine/log.h"
#include "engine/object/object.h"
#include "engine/object/play.h"
#include "engine/resources/text.h"
#include "engine/ui/text.h"
#include "game/foundation/developer_cfg.h"
#include "game/foundation/text_tools.h"

namespace {

const std::string kTables = "Dictionary/Translations/", kEnglish = "translation.english";
constexpr const char *kCode = "language.code", *kTypeface = "language.typeface";

// Cuts the first line off text, which shrinks with each call until it is empty. A Windows line end
// "\r\n" counts as two ends and gives an empty line between them, which Load skips. The views
// point into the caller's text, so that has to outlive them.
std::string_view TakeLine(std::string_view& text) {
  size_t end = std::min(text.find_first_of("\r\n"), text.size());
  std::string_view line = text.substr(0, end);
  text.remove_prefix(std::min(end + 1, text.size()));
  return Trim(line);
}

}  // namespace

// The file name is moved into file_ first, and the table is then loaded from file_, not from the
// emptied parameter. This relies on file_ being declared before the tables in the class.
LanguageManager::LanguageManager(std::string file, const std::string& spoken)
    : file_(std::move(file)),
      mUsedLanguage(spoken),
      mLanguage(Load(file_)),
      mFallbackLanguage(Load(kEnglish)) {}

// Starts out as English, which stays if no file speaks the language; GetLanguage then still gives
// what was asked for.
LanguageManager::LanguageManager(const std::string& spoken) : LanguageManager(kEnglish, spoken) {
  std::vector<LanguageManager> all = All();
  // The full code is tried on all files before the short one: for "pt_BR" a file that names
  // "pt_BR" wins over one that has only "pt", wherever they stand in the list. A code without '_'
  // is simply tried twice.
  for (const std::string& code : {spoken, spoken.substr(0, spoken.find('_'))})
    for (LanguageManager& one : all)
      if (one.Speaks(code)) {
        *this = std::move(one);
        // The move also replaced mUsedLanguage, which is now the first code of the file found.
        return;
      }
}

std::vector<LanguageManager> LanguageManager::All() {
  std::vector<LanguageManager> all;
  // With an error code, a folder that can't be opened gives an empty list instead of an exception.
  std::error_code none;
  for (const auto& file :
       std::filesystem::directory_iterator(Resources::root() + "/text/" + kTables, none)) {
    LanguageManager one(file.path().filename(), "");
    if (auto codes = one.mLanguage.find(kCode); codes != one.mLanguage.end())
      one.mUsedLanguage = codes->second.substr(0, codes->second.find(' '));
    all.push_back(std::move(one));
  }
  // A folder is listed in no fixed order. Sorting by file name decides which of two files with the
  // same code is chosen, and keeps the reports in order.
  std::ranges::sort(all, {}, &LanguageManager::file_);
  return all;
}

// The spaces around both sides make only whole codes match: in "pt_BR pt_PT", "pt_BR" is found but
// "pt" is not.
bool LanguageManager::Speaks(const std::string& code) const {
  auto codes = mLanguage.find(kCode);
  return codes != mLanguage.end() &&
         (" " + codes->second + " ").find(" " + code + " ") != std::string::npos;
}

LanguageManager& LanguageManager::Instance() {
  static LanguageManager instance = [] {
    LanguageManager chosen(Device::language());
    if (DeveloperCfg::debug) Log::Game("LANGUAGE: ", chosen.Translate("language.name"));
    return chosen;
  }();
  return instance;
}
const LanguageManager& LanguageManager::GetInstance() { return Instance(); }

namespace {
// Changes the first place in each writing where the old words stand, so words built around them,
// such as a label with its value, survive. Inactive objects are included, as they may be shown
// later.
template <class Writing>
void Rewrite(Object& tree, const std::string& before, const std::string& now) {
  for (const Ref<Writing>& writing : tree.GetAllBelow<Writing>(Include::Everything))
    if (size_t at = writing->text.find(before); at != std::string::npos)
      writing->text.replace(at, before.size(), now);
}
}  // namespace

bool LanguageManager::Show(const std::string& file) {
  if (!file.starts_with(kTables)) return false;
  // The new manager is built in full before it takes the place of the old one, whose tables live
  // on in before for the comparison. They go when this returns, so a reference from Translate must
  // not be kept across this call.
  LanguageManager before = std::exchange(Instance(), LanguageManager(Instance().GetLanguage()));
  for (const auto& [key, text] : before.mLanguage) {
    const std::string* now = GetInstance().Find(key);
    // An empty old text would be found at the start of every writing, and the new one put in
    // there.
    if (!now || *now == text || text.empty()) continue;
    for (Object* root : Play::roots()) {
      Rewrite<Text>(*root, text, *now);
      Rewrite<TextMesh>(*root, text, *now);
    }
  }
  return true;
}

// Parses one table line by line; within says whether a text begun by <begin> is still open. Faulty
// lines are skipped, and told only to a caller that passes faults, so play goes on with the rest.
LanguageManager::Table LanguageManager::Load(const std::string& name, Faults* faults) {
  constexpr std::string_view kBegin = "<begin>", kEnd = "<end>";
  Table table;
  auto file = ::Load<TextFile>(kTables + name);
  if (!file) return table;
  std::string key, block;
  bool within = false;
  for (std::string_view rest = file->text; !rest.empty();) {
    std::string_view line = TakeLine(rest);
    if (line.empty()) continue;
    if (within) {
      size_t end = line.find(kEnd);
      // Any <end> closes the text. The loop drops every such marker in the line and keeps what
      // stands around it.
      within = end == line.npos;
      for (; end != line.npos; end = line.find(kEnd)) {
        block += line.substr(0, end);
        line.remove_prefix(end + kEnd.size());
      }
      block += line;
      if (within) block += '\n';
      else table.emplace(key, Trim(block));
      continue;
    }
    size_t equals = line.find('=');
    if (equals == line.npos) {
      if (faults) faults->push_back(Log::Join("expected \"key = text\", found \"", line, "\""));
      continue;
    }
    key = Trim(line.substr(0, equals));
    if (table.contains(key)) {
      if (faults) faults->push_back(key + " is there twice");
      continue;
    }
    std::string_view value = Trim(line.substr(equals + 1));
    within = value.starts_with(kBegin);
    if (within) block.assign(Trim(value.substr(kBegin.size()))) += '\n';
    else table.emplace(key, value);
  }
  // A text still open at the end of the file was never put into the table, so its key is missing
  // there.
  if (within && faults) faults->push_back(key + " begins, and has no <end>");
  return table;
}

// The pointer leads into a table of this manager and is valid only as long as that table.
const std::string* LanguageManager::Find(std::string_view key) const {
  for (const Table* table : {&mLanguage, &mFallbackLanguage})
    if (auto found = table->find(key); found != table->end()) return &found->second;
  return nullptr;
}

const std::string& LanguageManager::Translate(std::string_view key) const {
  static const std::string kMissing = "NA";
  static std::set<std::string, std::less<>> told;
  if (const std::string* text = Find(key)) return *text;
  // Each missing key is logged once, since a text may be asked for again and again.
  if (told.emplace(key).second) Log::Error("no text has the key \"", key, "\"");
  return kMissing;
}

// The cast picks the Read for plain strings; without it this would call itself. An empty key
// passes, as a field without a text.
void Read(TextKey& out, const Data& data) {
  Read(static_cast<std::string&>(out), data);
  if (!out.empty() && !LanguageManager::GetInstance().Has(out))
    data.Fail("no text has the key \"" + out + "\"");
}

// A language that names no typeface, or the same as English, keeps the font it is given. Otherwise
// both "-bold" and "-black" lead to the "-bold" of its own typeface, and everything else to the
// plain one.
Loaded<Font> LanguageManager::FontLike(const Loaded<Font>& other) const {
  auto own = mLanguage.find(kTypeface), usual = mFallbackLanguage.find(kTypeface);
  if (own == mLanguage.end() || (usual != mFallbackLanguage.end() && own->second == usual->second))
    return other;
  bool heavy = other && (other->path().ends_with("-bold") || other->path().ends_with("-black"));
  return ::Load<Font>(own->second + (heavy ? "-bold" : ""));
}

// English doesn't step in here, so that an empty result means the language has no entry.
std::string LanguageManager::GetAllWordTranslation(const std::string& key) const {
  auto found = mLanguage.find("word." + key);
  return found == mLanguage.end() ? "" : found->second;
}

void LanguageManager::CheckForDifferences() const {
  for (const auto& [key, text] : mFallbackLanguage)
    if (!mLanguage.contains(key)) Log::Note(kTables, file_, ": Missing: ", key);
}

LanguageManager::Faults LanguageManager::FaultsOfTable() const {
  Faults faults;
  Load(file_, &faults);
  // Missing keys are looked for only in a table that reads well, since a broken line may be the
  // very one that holds them.
  if (!faults.empty()) return faults;
  for (const char* key : {kCode, "language.name", kTypeface})
    if (auto said = mLanguage.find(key); said == mLanguage.end() || said->second.empty())
      faults.push_back(Log::Join("lacks ", key, ", as ", kEnglish, " has it"));
  // FontLike may ask for either weight, so both have to load.
  if (auto face = mLanguage.find(kTypeface); face != mLanguage.end() && !face->second.empty())
    if (!Resources::Load<Font>(face->second, true) ||
        !Resources::Load<Font>(face->second + "-bold", true))
      faults.push_back(Log::Join(kTypeface, ": expected a typeface of engine/graphics/font.cpp, ",
                                 "found \"", face->second, "\""));
  return faults;
}

// Works in stages, each of which runs only if the ones before logged no error: first each file by
// itself and its codes, then the keys against English, and last the texts still to be translated,
// which are mere notes.
void LanguageManager::CheckLanguages() {
  const int faults = Log::errors();
  if (Load(kEnglish).empty())
    return Log::Error("text/", kTables, kEnglish, ": expected all texts of the game, found none");
  const std::vector<LanguageManager> all = All();
  std::map<std::string, std::string> speakers;                // by code
  std::map<std::string, std::vector<std::string>> strangers;  // texts that English lacks
  for (const LanguageManager& language : all) {
    const std::string file = "text/" + kTables + language.file_;
    const Faults own = language.FaultsOfTable();
    for (const std::string& fault : own) Log::Error(file, ": ", fault);
    if (!own.empty()) continue;
    if (auto codes = language.mLanguage.find(kCode); codes != language.mLanguage.end())
      for (std::string_view code : Split(codes->second, " ")) {
        // The first file to name a code keeps it; emplace then returns that entry for the message
        // about the second.
        auto [other, is_free] = speakers.emplace(code, language.file_);
        // "nl" passes by its length of 2, and "pt_BR" because its '_' is at 2, below 4. "english"
        // has 7 letters and no '_', so find gives npos and it fails; "DE" fails by its capital.
        const bool sound = code.size() > 1 && (code.size() < 4 || code.find('_') < 4) &&
                           std::islower(static_cast<unsigned char>(code[0]));
        if (!sound)
          Log::Error(file, ": ", kCode, ": expected some such as \"nl\" or \"pt_BR\", found \"",
                     code, "\"");
        else if (!is_free)
          Log::Error(file, ": ", kCode, ": expected another than ", other->second, " has, found \"",
                     code, "\"");
      }
    // Keys with "word." belong to one language alone, for GetAllWordTranslation, and need no
    // English text.
    for (const auto& [key, text] : language.mLanguage)
      if (!language.mFallbackLanguage.contains(key) && !key.starts_with("word."))
        strangers[key].push_back(language.file_);
  }
  if (Log::errors() > faults) return;
  // What most have is missing in English; what one has is misspelled there.
  for (const auto& [key, files] : strangers)
    if (files.size() > 1) Log::Error("text/", kTables, kEnglish, ": lacks ", key);
    else Log::Error("text/", kTables, files[0], ": ", key, ": ", kEnglish, " has no such text");
  if (Log::errors() > faults) return;
  for (const LanguageManager& language : all) language.CheckForDifferences();
}
