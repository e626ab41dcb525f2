# Writes for editors how each source file is compiled. CMake's own list only has the pieces into which files are joined.
# clangd finds build/compile_commands.json by itself, and treats a header like the source file next to it.
set(command clang++ -std=c++20 -I${CMAKE_SOURCE_DIR} -I${CMAKE_SOURCE_DIR}/src)
# Some files need these paths; the build gives them to no others, for the sake of ccache.
set(quote "\\\\\\\"")                     # in a string of JSON, for a shell
list(APPEND command -DCONTENT_ROOT=${quote}${CMAKE_SOURCE_DIR}${quote} -DPROJECT_ROOT=${quote}${CMAKE_SOURCE_DIR}${quote}
  -DCONTENT_FOLDER=${quote}${CMAKE_SOURCE_DIR}/build/content${quote})
foreach(library sdl2 SDL2_mixer freetype2 libpng cairo)
  list(TRANSFORM ${library}_INCLUDE_DIRS PREPEND -isystem OUTPUT_VARIABLE folders)
  list(APPEND command ${folders})
endforeach()
list(REMOVE_DUPLICATES command)
list(JOIN command " " command)

# Adds each file's precompiled headers, so that the editor sees the same names as the compiler. The first matching
# pattern counts.
set(patterns "/content/" "test\\.cpp$|/tests/" "/server/|(/|_)server\\.cpp$" "/src/(modules|config)/" "/src/" "/platform/|/bench/")
set(targets content-kinds tests server features client platform)
set(entries)
foreach(folder platform content src server tests bench)
  file(GLOB_RECURSE files ${CMAKE_SOURCE_DIR}/${folder}/*.cpp)
  foreach(file ${files})
    foreach(pattern target IN ZIP_LISTS patterns targets)
      if(file MATCHES "${pattern}")
        get_target_property(headers ${target} PRECOMPILE_HEADERS)
        break()
      endif()
    endforeach()
    list(TRANSFORM headers REPLACE "^<(.*)>$" "-include \\1")
    list(JOIN headers " " headers)
    list(APPEND entries "{\"directory\": \"${CMAKE_SOURCE_DIR}\", \"file\": \"${file}\", \"command\": \"${command} ${headers} ${file}\"}")
  endforeach()
endforeach()
list(JOIN entries ",\n" entries)
file(CONFIGURE OUTPUT ${CMAKE_SOURCE_DIR}/build/compile_commands.json CONTENT "[\n${entries}\n]\n" @ONLY)
