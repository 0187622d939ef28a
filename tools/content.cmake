# Pictures and sounds are written as text. What the game reads is made from it when it changed, into
# build/content.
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
    file(SIZE ${CMAKE_SOURCE_DIR}/${FILE} SIZE)
    set_property(GLOBAL APPEND PROPERTY MADE_CONTENT "${SIZE} ${STAMP}")
  endforeach()
endfunction()
make_content(content/art/*.svg .png draw_picture)
make_content(content/sounds/*.json .wav render_sound
  ${CMAKE_SOURCE_DIR}/content/sounds/instruments.json)
set(STAMP ${CMAKE_BINARY_DIR}/made/dictionary)
file(GLOB DICTIONARY CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/dictionary/*)
add_custom_command(OUTPUT ${STAMP} DEPENDS ${DICTIONARY} /usr/share/dict/american-english
  COMMAND tools/dictionary/make.sh build/content/text/Dictionary && touch ${STAMP}
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} COMMENT "Making the dictionary" VERBATIM)
# The longest text takes longest, so it goes first: nobody waits for it at the end.
get_property(MADE_CONTENT GLOBAL PROPERTY MADE_CONTENT)
list(SORT MADE_CONTENT COMPARE NATURAL ORDER DESCENDING)
list(TRANSFORM MADE_CONTENT REPLACE "^[0-9]+ " "")
add_custom_target(made_content ALL SOURCES ${STAMP} ${MADE_CONTENT})
