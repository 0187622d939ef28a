# Sourced by play, test and bench/run: installs the packages that are missing and builds.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

say() { printf '\033[1m%s\033[0m\n' "$*" >&2; }

missing=$(comm -23 <(sort tools/packages.txt) \
  <(dpkg-query -W -f '${db:Status-Abbrev} ${Package}\n' 2>/dev/null | sed -n 's/^ii  *//p' | sort))
if [ -n "$missing" ]; then
  say "Installing" $missing
  as_root=$([ "$(id -u)" = 0 ] || echo sudo)
  $as_root apt-get update -qq
  $as_root env DEBIAN_FRONTEND=noninteractive apt-get install -qq -y --no-install-recommends \
    $missing >/dev/null
fi

# build PRESET [TARGET...]: quiet when it is quick.
build() {
  [ -f "build/$1/build.ninja" ] || cmake --preset "$1" >/dev/null
  local log="build/$1/build.log"
  (sleep 2 && say "Building ($1)") &
  local notice=$!
  cmake --build --preset "$1" ${2:+--target "${@:2}"} >"$log" 2>&1 || { kill $notice; cat "$log" >&2; exit 1; }
  kill $notice 2>/dev/null || true
}
