#!/bin/sh
# Draws a picture that is written as SVG:
#   draw_picture.sh content/art/crate.svg build/content/art/crate.png
# A file that marks elements with class="picture" is a sheet: each of them becomes a picture of its
# own, cut to its ink and named by its id, such as build/content/art/letters/a.png.
# Presets share what was drawn, so nothing happens when the picture is newer than its text. With a
# name behind, only the picture of that name is drawn, and in any case.
set -e
source=$1 sheet=${2%.png} only=$3

names=$(sed -n 's/.*class="picture" id="\([^"]*\)".*/\1/p' "$source")
[ "$names" ] && folder=$sheet || folder=${sheet%/*}
mkdir -p "$folder"
for name in ${names:-${sheet##*/}}; do
  picture=$folder/$name.png
  if [ "$only" ] && [ "$only" != "$name" ]; then continue; fi
  if [ ! "$only" ] && [ "$picture" -nt "$source" ] && [ "$picture" -nt "$0" ]; then continue; fi
  # Told to write the file itself, it waits for the disk each time.
  rsvg-convert ${names:+--export-id="$name"} "$source" >"$picture.$$"
  mv "$picture.$$" "$picture"  # at once: another build may be reading it
done
