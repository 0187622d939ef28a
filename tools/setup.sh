# Sourced by whatever installs and builds. It tells how far it is, and of a fault only the fault.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

say() { printf '\033[1m%s\033[0m\n' "$*" >&2; }

# install WHO...: what these need and this machine lacks, see packages.txt.
install() {
  local missing=$(missing "$@")
  if [ -n "$missing" ]; then
    fetch $missing
    rm -f build/*/build.ninja  # what can be built now is looked for anew
  fi
  [ -e /usr/include/boost/describe.hpp ] || [ -e build/headers/boost ] ||
    watch "Fetching" build/install.log fetch_boost
}

# The same while something is built that doesn't need it yet; finish waits until it is there.
meanwhile() {
  local missing=$(missing "$@")
  [ -n "$missing" ] || return 0
  mkdir -p build
  (fetch $missing) >build/meanwhile.log 2>&1 &
  meanwhile=$!
}
finish() {
  [ -n "${meanwhile:-}" ] || return 0
  if kill -0 "$meanwhile" 2>/dev/null; then say "Installing the rest"; fi
  wait "$meanwhile" || { cat build/meanwhile.log >&2; exit 1; }
}

missing() {
  comm -23 \
    <(awk -v who="$*" 'index(" " who " ", " " $1 " ") { print $2 }' tools/packages.txt | sort) \
    <(dpkg-query -W -f '${db:Status-Abbrev} ${Package}\n' 2>/dev/null | sed -n 's/^ii  *//p' | sort)
}

# Boost has 16000 headers, of which the game reads 50. To install them all takes as long as to install
# the compiler.
fetch_boost() {
  local whole=build/boost
  rm -rf "$whole" && mkdir -p "$whole" build/headers &&
    (cd "$whole" && apt-get download -qq libboost1.81-dev) &&
    dpkg-deb --fsys-tarfile "$whole"/*.deb | tar -x -C "$whole" --wildcards \
      './usr/include/boost/'{describe,mp11,preprocessor,config,version}'*' &&
    mv "$whole/usr/include/boost" build/headers && rm -r "$whole"
}

fetch() {
  say "Installing" "$@"
  local as_root=$([ "$(id -u)" = 0 ] || echo sudo)
  $as_root apt-get update -qq -o Acquire::Languages=none  # nobody reads what they are about
  local apt=($as_root env DEBIAN_FRONTEND=noninteractive apt-get install -qq -y
    --no-install-recommends -o APT::Status-Fd=1 -o DPkg::Lock::Timeout=600 "$@")
  watch "Fetching" build/install.log "${apt[@]}" --download-only
  watch "Installing" build/install.log "${apt[@]}"
}

# build PRESET [TARGET...]
build() {
  export NINJA_STATUS='[%p] '
  [ -f "build/$1/build.ninja" ] || watch "Configuring" "build/$1/build.log" cmake --preset "$1"
  watch "Building ($1)" "build/$1/build.log" cmake --build --preset "$1" ${2:+--target "${@:2}"}
}

# watch TITLE LOG COMMAND...: quiet when it is quick.
watch() {
  mkdir -p "$(dirname "$2")"
  if "${@:3}" 2>&1 | tee "$2" | progress "$1"; then return; fi
  first_fault "$2" >&2
  say "$1 failed. All that was said stands in $2"
  exit 1
}

# Reads "[ 45%] ..." and apt's "pmstatus:clang:45.2:...".
progress() {
  local line shown='' next=$((SECONDS + 2))
  while IFS= read -r line; do
    [[ $line =~ ^(\[\ *|[dp][lm]status:[^:]*:)([0-9]+) ]] && ((SECONDS >= next)) || continue
    shown="$1: ${BASH_REMATCH[2]} %"
    if [ -t 2 ]; then printf '\r\033[K\033[1m%s\033[0m' "$shown" >&2
    else say "$shown"; next=$((SECONDS + 30)); fi
  done
  if [ -t 2 ] && [ -n "$shown" ]; then printf '\r\033[K' >&2; fi
}

# What the first step that failed had to say, without its command; else the log's end.
first_fault() {
  awk '/^FAILED: / { getline; fault = 1; next }
    fault && (/^(\[|ninja: )/ || ++lines > 15) { exit }
    fault { print; said = 1 }
    END { exit !said }' "$1" || grep -v '^..status:' "$1" | tail -n 15
}
