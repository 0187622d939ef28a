# Pictures and sounds are written as text. What the game reads is made from it when it changed, into
# build/content.
find_program(RSVG_CONVERT rsvg-convert REQUIRED)
function(make_content SOURCES ENDING TOOL)
  file(GLOB_RECURSE FILES CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR} ${SOURCES})
  foreach(FILE ${FILES})
    cmake_path(REPLACE_EXTENSION FILE LAST_ONLY ${ENDING} OUTPUT_VARIABLE MADE)
    set(STAMP ${CMAKE_BINARY_DIR}/made/${FILE})
    cmake_path(GET STAMP PARENT_PATH FOLDER)
    file(MAKE_DIRECTORY ${FOLDER})
    add_custom_command(OUTPUT ${STAMP} DEPENDS ${CMAKE_SOURCE_DIR}/${FILE} ${TOOL} ${ARGN}
      COMMAND ${TOOL} ${FILE} build/${MADE} && touch ${STAMP}
      WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Making ${MADE}" VERBATIM)
    set_property(GLOBAL APPEND PROPERTY MADE_CONTENT ${STAMP})
  endforeach()
endfunction()
make_content(content/art/*.svg .png ${CMAKE_SOURCE_DIR}/tools/draw_picture.sh)
make_content(content/sounds/*.json .wav render_sound
  ${CMAKE_SOURCE_DIR}/content/sounds/instruments.json)
set(STAMP ${CMAKE_BINARY_DIR}/made/dictionary)
file(GLOB DICTIONARY CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/dictionary/*)
add_custom_command(OUTPUT ${STAMP} DEPENDS ${DICTIONARY} /usr/share/dict/american-english
  COMMAND tools/dictionary/make.sh build/content/text/Dictionary && touch ${STAMP}
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Making the dictionary" VERBATIM)
set_property(GLOBAL APPEND PROPERTY MADE_CONTENT ${STAMP})
get_property(MADE_CONTENT GLOBAL PROPERTY MADE_CONTENT)
add_custom_target(made_content ALL DEPENDS ${MADE_CONTENT})
