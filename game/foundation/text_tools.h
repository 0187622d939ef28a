// Texts in pieces, words as rows of letters, and texts out of XML files.
#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/resources/text.h"

// The pieces between the separators, as they stand; an empty one too.
std::vector<std::string_view> Split(std::string_view text, std::string_view separator);
// Without the blanks around it. Chinese and Japanese are written with wide ones.
std::string_view Trim(std::string_view text);

namespace myClasses::StringManager {

std::vector<std::string> GetWordLetters(std::string_view word);  // a text for each character
std::string GetWord(const std::vector<std::string>& wordsArray);
std::string GetReversedWord(const std::vector<std::string>& wordsArray);
std::string GetUniqueLettersFromWords(std::string_view words);  // each once, shuffled

}  // namespace myClasses::StringManager

namespace MyTextManager::MyXmlManager {

// The texts of all elements of that name, in the order of the file.
std::vector<std::string> GetTextByElement(const std::string& xmlElement,
                                          const Loaded<TextFile>& xmlSource);
// The numbers in each of them. The divider ends a number, also the last one: "1;2;".
std::vector<std::vector<float>> GetFloatsFromString(const std::string& xmlElement,
                                                    std::string_view devider,
                                                    const Loaded<TextFile>& xmlSource);

}  // namespace MyTextManager::MyXmlManager
