# Finds pairs of opposites in WordNet. Reads the list of words that count, then WordNet's cntlist.rev
# and its data files; writes how well a pair is known, and the pair: "112 large - small".
#
# A line of data is a meaning: its place in the file, a number, a letter for its kind, how many words
# share it, each word with a number, how many pointers it has, and each pointer: "!" to an opposite,
# the place and kind of that meaning, and which of the words on both sides are meant.

function hex(digits,  value, i) {
  for (i = 1; i <= length(digits); ++i)
    value = value * 16 + index("0123456789abcdef", substr(digits, i, 1)) - 1
  return value
}

FILENAME != file { file = FILENAME; ++files }

files == 1 { word[$1] = 1; next }
files == 2 { known[$1] = $3; next }  # how often a word was met in that meaning

/^[0-9]/ {
  kind = $3 == "s" ? "a" : $3
  count = hex($4)
  pointers = 5 + 2 * count
  for (i = 1; i <= $pointers; ++i) {
    p = pointers + 4 * i - 3
    if ($p != "!") continue
    from = hex(substr($(p + 3), 1, 2))
    name = $(3 + 2 * from)
    sub(/\(.*/, "", name)  # some adjectives tell where they stand
    at = kind $1 " " from
    written[at] = name
    key = sprintf("%s%%%d:%s:%02d::", name, index("nvar", kind), $2, hex($(4 + 2 * from)))
    times[at] = known[key]
    opposite[at] = $(p + 2) $(p + 1) " " hex(substr($(p + 3), 3, 2))
  }
}

END {
  for (at in opposite) {
    a = written[at]
    b = written[opposite[at]]
    if (!(a in word) || !(b in word) || a >= b) continue
    score = times[at] < times[opposite[at]] ? times[at] : times[opposite[at]]
    if (score > best[a " - " b]) best[a " - " b] = score
  }
  for (pair in best)
    if (best[pair] > 0) print best[pair], pair  # nobody knows the rest
}
