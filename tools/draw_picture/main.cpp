// Draws what is written as SVG:
//   draw_picture content/art/crate.svg build/content/art/crate.png
// A file that marks elements with class="picture" is a sheet: each of them becomes a picture of its
// own, cut to its ink and named by its id, such as build/content/art/letters/a.png. With a name
// behind, only the picture of that name is drawn.
#include <librsvg/rsvg.h>
#include <unistd.h>

#include <cmath>
#include <filesystem>
#include <pugixml.hpp>

#include "engine/log.h"

namespace fs = std::filesystem;

static constexpr double kResolution = 96;  // dots per inch: a unit of SVG is a pixel

// One element of the sheet, such as "#crate", or all of it. Tells what is wrong.
static std::string Draw(RsvgHandle* sheet, const std::string& element, const fs::path& file) {
  RsvgRectangle ink{};
  const char* id = element.empty() ? nullptr : element.c_str();
  if (id) rsvg_handle_get_geometry_for_element(sheet, id, &ink, nullptr, nullptr);
  else rsvg_handle_get_intrinsic_size_in_pixels(sheet, &ink.width, &ink.height);
  if (ink.width <= 0 || ink.height <= 0)
    return id ? element + " has no ink" : "it needs a width and a height";
  cairo_surface_t* picture =
      cairo_image_surface_create(CAIRO_FORMAT_ARGB32, static_cast<int>(std::ceil(ink.width)),
                                 static_cast<int>(std::ceil(ink.height)));
  cairo_t* pen = cairo_create(picture);
  RsvgRectangle page{0, 0, ink.width, ink.height};
  GError* fault = nullptr;
  if (id) rsvg_handle_render_element(sheet, pen, id, &page, &fault);
  else rsvg_handle_render_document(sheet, pen, &page, &fault);
  fs::path unfinished = file.string() + Log::Join(".", static_cast<int>(getpid()));
  cairo_status_t status = cairo_surface_write_to_png(picture, unfinished.c_str());
  cairo_destroy(pen);
  cairo_surface_destroy(picture);
  if (fault || status) return fault ? fault->message : cairo_status_to_string(status);
  fs::rename(unfinished, file);  // at once: another build may be reading it
  return "";
}

int main(int count, char** arguments) {
  if (count != 3 && count != 4)
    return Log::Error("usage: draw_picture sheet.svg sheet.png [picture]"), 2;
  std::string source = arguments[1], only = count == 4 ? arguments[3] : "";
  fs::path made = arguments[2], folder = fs::path(made).replace_extension();
  GError* fault = nullptr;
  RsvgHandle* sheet = rsvg_handle_new_from_file(source.c_str(), &fault);
  if (!sheet) return Log::Error(source, ": ", fault->message), 1;
  rsvg_handle_set_dpi(sheet, kResolution);
  pugi::xml_document text;
  text.load_file(source.c_str());
  auto pictures = text.select_nodes("//*[@class='picture']");
  fs::create_directories(pictures.empty() ? made.parent_path() : folder);
  std::string wrong = pictures.empty() ? Draw(sheet, "", made) : "";
  for (const auto& picture : pictures) {
    std::string name = picture.node().attribute("id").value();
    if (wrong.empty() && (only.empty() || name == only))
      wrong = Draw(sheet, "#" + name, folder / (name + ".png"));
  }
  g_object_unref(sheet);
  if (!wrong.empty()) Log::Error(source, ": ", wrong);
  return !wrong.empty();
}
