#!/bin/bash
# Compiles through a cache that clones of the game in other folders share. So nothing that is
# compiled may know its folder: paths are written as seen from the build's own folder, which the
# compiler is told by a name that fits every clone.
root=${0%/tools/*}
here=$(realpath --relative-to=. "$root")
# Only where a path begins: within /game there is a folder of that name, too.
for word; do
  [[ $word =~ ^(-I|-isystem|[^/]*=)?"$root"(/.*)?$ ]] && word=${BASH_REMATCH[1]}$here${BASH_REMATCH[2]}
  words+=("$word")
done
export PWD=/proc/self/cwd CCACHE_BASEDIR=/proc/self/cwd CCACHE_NOHASHDIR=1 CCACHE_INODECACHE=1
# Compilers fill hundreds of megabytes: in large pages that takes an eighth less time.
export GLIBC_TUNABLES=glibc.malloc.hugetlb=1
export CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_DEPEND=1
exec ccache "${words[@]}" -Xclang -fno-pch-timestamp
