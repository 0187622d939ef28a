# Lays sources behind each other, so that what they include is compiled once for all of them:
#   awk -f tools/batch.awk ROOT FILE...
# They needn't know of each other. Where two keep a constant of the same name for themselves, that of
# the later one goes by another name here.
function Rename(line, file,   done, name) {
  while (match(line, /[A-Za-z_][A-Za-z_0-9]*/)) {
    name = substr(line, RSTART, RLENGTH)
    done = done substr(line, 1, RSTART - 1)
    if (name in taken && done !~ /[:.>]$/) name = name "_" file
    done = done name
    line = substr(line, RSTART + RLENGTH)
  }
  return done line
}
BEGIN {
  for (file = 2; file < ARGC; ++file) {
    path = ARGV[1] "/" ARGV[file]
    split("", taken)
    for (lines = 0; (getline line < path) > 0; text[++lines] = line) {
      # What enters itself somewhere has a name that nobody asks for.
      if (match(line, /^(static )?const [A-Za-z]+<[A-Za-z:]+> [a-z_]+\{/)) {
        sub(/> [a-z_]+/, "&_" file, line)
        continue
      }
      if (line ~ /^(static )?const(expr)? /) constants = 1
      for (rest = line; constants && match(rest, /[ *]k[A-Z][A-Za-z0-9]*( =|\[|\{)/);
           rest = substr(rest, RSTART + RLENGTH)) {
        name = substr(rest, RSTART + 1, RLENGTH - 1)
        sub(/[ \[{].*/, "", name)
        if (name in owner && owner[name] != file) taken[name]
        else owner[name] = file
      }
      if (line ~ /;( *\/\/.*)?$/) constants = 0
    }
    close(path)
    clashes = 0
    for (name in taken) clashes = 1
    print "#line 1 \"" path "\""
    for (n = 1; n <= lines; ++n) print clashes ? Rename(text[n], file) : text[n]
  }
}
