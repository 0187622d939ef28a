# What a source includes takes a compiler longer than what it says. So neighbours are laid behind each
# other and compiled as one: the more of them, the sooner all is built, and the later what changed.
set(BATCH 12)

# Puts the batches into the list in place of its sources.
function(compile_in_batches LIST)
  if(CMAKE_CXX_CLANG_TIDY)  # looks at each for itself
    return()
  endif()
  file(RELATIVE_PATH ROOT ${CMAKE_BINARY_DIR} ${CMAKE_SOURCE_DIR})
  set(BATCHES "")
  while(${LIST})
    list(GET ${LIST} 0 FIRST)
    cmake_path(GET FIRST PARENT_PATH FOLDER)
    set(FILES ${${LIST}})
    list(FILTER FILES INCLUDE REGEX "^${FOLDER}/[^/]*$")
    list(SUBLIST FILES 0 ${BATCH} FILES)
    list(REMOVE_ITEM ${LIST} ${FILES})
    cmake_path(REPLACE_EXTENSION FIRST LAST_ONLY .batch.cpp OUTPUT_VARIABLE MADE)
    set(MADE ${CMAKE_BINARY_DIR}/${MADE})
    file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/${FOLDER})
    list(TRANSFORM FILES PREPEND ${CMAKE_SOURCE_DIR}/ OUTPUT_VARIABLE SOURCES)
    add_custom_command(OUTPUT ${MADE} DEPENDS ${SOURCES} ${CMAKE_SOURCE_DIR}/tools/batch.awk
      COMMAND awk -f ${ROOT}/tools/batch.awk ${ROOT} ${FILES} > ${MADE} VERBATIM)
    list(APPEND BATCHES ${MADE})
  endwhile()
  # As sources of this, too, they wait for nothing that the library links to.
  add_custom_target(${LIST}_BATCHES DEPENDS ${BATCHES})
  set(${LIST} ${BATCHES} PARENT_SCOPE)
endfunction()
