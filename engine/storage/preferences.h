// The player's settings and progress: ints, floats and texts by key, kept from run to run.
//
// Writing changes what is read at once, and reaches the disk by itself within seconds; a flush
// hurries it. The file is replaced as a whole: however a run ends, the next one finds all values
// from before or after that.
//
// A folder belongs to one game at a time. A second one finds what is kept there and keeps nothing
// itself as long as the first is open, nor later if that one has won something meanwhile: newer
// progress is never overwritten by older.
#pragma once
#include <string>
#include <string_view>

class Preferences {
 public:
  // Reads the store in this folder, or in the user's own when it is empty. A damaged file is set
  // aside and reported, and the copy before it is used.
  static void Open(const std::string& folder);
  static bool Flush();      // false when the disk refused, or nothing is kept
  static void FlushSoon();  // as this frame ends, and the next one doesn't wait for the disk
  static void EndFrame();
  static bool taken();                 // another game has the folder
  static bool OpenIfLeftUs();          // true: it has ended, and what it left has been read
  static const std::string& folder();  // where the player's files are kept

  // A key holds one value whatever its type; asked for as another type it gives the default.
  static bool Has(std::string_view key);
  static int GetInt(std::string_view key, int otherwise = 0);
  static float GetFloat(std::string_view key, float otherwise = 0);
  static std::string GetText(std::string_view key, std::string otherwise = "");
  static void SetInt(std::string_view key, int value);
  static void SetFloat(std::string_view key, float value);
  static void SetText(std::string_view key, std::string value);  // any bytes
  static void Delete(std::string_view key);
  static void DeleteAll(bool (*but)(std::string_view key) = nullptr);
};
