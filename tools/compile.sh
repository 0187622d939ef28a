#!/bin/bash
# Compiles through a cache that clones of the game in other folders share. So nothing that is
# compiled may know its folder: paths are written as seen from the build's own folder, which the
# compiler is told by a name that fits every clone.
root=${0%/tools/*}
here=$(realpath --relative-to=. "$root")
export PWD=/proc/self/cwd CCACHE_BASEDIR=/proc/self/cwd CCACHE_NOHASHDIR=1 CCACHE_INODECACHE=1
export CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_DEPEND=1
exec ccache "${@//$root/$here}" -Xclang -fno-pch-timestamp
