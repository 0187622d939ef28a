#!/bin/sh
# Makes the words that the game knows, and their opposites, out of Debian's dictionaries:
#   make.sh build/content/text/Dictionary
set -e
export LC_ALL=C
tools=$(dirname "$0") words=$1/en-vantils.dict antonyms=$1/en-US-antonyms.dic
wordnet=/usr/share/wordnet
mkdir -p "$1"

# Names begin with a capital; short forms and Roman numerals are no words to be spelled, and some
# words nobody wants to be praised for.
cat "$tools/short_forms.txt" "$tools/left_out.txt" | tr -s ' ' '\n' |
  grep -vxFf - /usr/share/dict/american-english |
  grep -x '[a-z]*' | grep -vxE 'c?(x[cl]|l?x*)(i[vx]|v?i*)' >"$words.$$"

# What players would say, then the best known pair: of two lines about a word the first one counts.
{
  cat "$tools/opposites.txt"
  awk -f "$tools/antonyms.awk" "$words.$$" "$wordnet/cntlist.rev" "$wordnet"/data.* |
    sort -k1,1nr -k2 | cut -d ' ' -f 2-
} >"$antonyms.$$"

mv "$words.$$" "$words"  # at once: another build may be reading them
mv "$antonyms.$$" "$antonyms"
