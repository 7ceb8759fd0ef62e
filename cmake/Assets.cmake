# All files that the game reads at run time are made in build/<preset>/assets, by the target `assets`.
set(BRINDLE_ASSETS ${CMAKE_BINARY_DIR}/assets)
add_custom_target(assets)

# With sanitizers that would take many minutes, so such a build uses those of another one (CMakePresets.json, test).
if(BRINDLE_ASSETS_OF)
    file(MAKE_DIRECTORY ${CMAKE_SOURCE_DIR}/build/${BRINDLE_ASSETS_OF}/assets)
    file(REMOVE_RECURSE ${BRINDLE_ASSETS})
    file(CREATE_LINK ../${BRINDLE_ASSETS_OF}/assets ${BRINDLE_ASSETS} SYMBOLIC)
endif()
function(brindle_assets name)  # then the files that this target makes
    if(BRINDLE_ASSETS_OF)
        add_custom_target(${name})
    else()
        add_custom_target(${name} ALL DEPENDS ${ARGN})
    endif()
    add_dependencies(assets ${name})
endfunction()

# The tools that draw and pack thousands of pictures are always optimised, so they can't share the precompiled header.
function(brindle_painter name)
    target_include_directories(${name} PRIVATE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR}/cmake)
    target_precompile_headers(${name} PRIVATE <Pch.h>)
    target_compile_options(${name} PRIVATE -O2 -w)
    target_link_libraries(${name} PRIVATE PkgConfig::FMT)
endfunction()

# The pictures, drawn by tools/art from the recipes in assets/art.
file(GLOB_RECURSE artSources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/art/*.cpp)
file(GLOB_RECURSE artRecipes CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/assets/art/*.txt)
# Without the rest of the engine: each change to it would redraw everything.
list(FILTER artSources EXCLUDE REGEX "/main\\.cpp$")
add_library(artist STATIC ${artSources} ${CMAKE_SOURCE_DIR}/src/engine/draw/Picture.cpp)
brindle_painter(artist)
target_link_libraries(artist PUBLIC base)
add_executable(art tools/art/main.cpp)
brindle_target(art)
target_link_libraries(art PRIVATE artist)
add_custom_command(
    OUTPUT ${BRINDLE_ASSETS}/pictures.stamp
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${BRINDLE_ASSETS}/pictures
    COMMAND art ${CMAKE_SOURCE_DIR}/assets/art ${BRINDLE_ASSETS}/pictures
    COMMAND ${CMAKE_COMMAND} -E touch ${BRINDLE_ASSETS}/pictures.stamp
    DEPENDS art ${artRecipes} ${CMAKE_SOURCE_DIR}/assets/looks/animations.txt
    COMMENT "Drawing the pictures"
    VERBATIM)

# The landscapes behind the worlds.
add_executable(backdrops tools/backdrops/main.cpp src/engine/draw/Picture.cpp)
brindle_painter(backdrops)
target_link_libraries(backdrops PRIVATE base)
add_custom_command(
    OUTPUT ${BRINDLE_ASSETS}/backdrops/pivots.txt
    COMMAND backdrops ${BRINDLE_ASSETS}/backdrops
    DEPENDS backdrops
    COMMENT "Drawing the landscapes"
    VERBATIM)

# The countries' flags.
add_custom_command(
    OUTPUT ${BRINDLE_ASSETS}/flags.stamp
    COMMAND ${CMAKE_COMMAND} -D OUTPUT=${BRINDLE_ASSETS}/flags -P ${CMAKE_SOURCE_DIR}/cmake/Flags.cmake
    COMMAND ${CMAKE_COMMAND} -E touch ${BRINDLE_ASSETS}/flags.stamp
    DEPENDS ${CMAKE_SOURCE_DIR}/cmake/Flags.cmake
    COMMENT "Collecting the flags"
    VERBATIM)

# All pictures in one file, which the game loads at once.
add_executable(pack tools/pack/main.cpp src/engine/draw/Picture.cpp src/engine/draw/PicturePack.cpp)
brindle_painter(pack)
target_link_libraries(pack PRIVATE base PkgConfig::LZMA)
add_custom_command(
    OUTPUT ${BRINDLE_ASSETS}/pictures.pack
    COMMAND pack ${BRINDLE_ASSETS}/pictures.pack ${BRINDLE_ASSETS}/pictures ${BRINDLE_ASSETS}/backdrops ${BRINDLE_ASSETS}/flags
    DEPENDS pack ${BRINDLE_ASSETS}/flags.stamp ${BRINDLE_ASSETS}/pictures.stamp ${BRINDLE_ASSETS}/backdrops/pivots.txt
    COMMENT "Packing the pictures"
    VERBATIM)
brindle_assets(pictures ${BRINDLE_ASSETS}/pictures.pack)

# The fonts: one that suits pixel art, and one with every other letter and symbol.
set(unifont /usr/share/fonts/opentype/unifont)
set(fontSources ${CMAKE_SOURCE_DIR}/third_party/jersey-10/Jersey10.ttf ${unifont}/unifont.otf ${unifont}/unifont_upper.otf)
add_custom_command(
    OUTPUT ${BRINDLE_ASSETS}/fonts/Jersey10.ttf
    COMMAND ${CMAKE_COMMAND} -E make_directory ${BRINDLE_ASSETS}/fonts
    COMMAND ${CMAKE_COMMAND} -E copy ${fontSources} ${BRINDLE_ASSETS}/fonts
    DEPENDS ${fontSources}
    COMMENT "Copying the fonts"
    VERBATIM)
brindle_assets(fonts ${BRINDLE_ASSETS}/fonts/Jersey10.ttf)

# The tables and texts: tools/tables derives some of them from names, rules and pictures, and copies the others.
file(GLOB tableSources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/assets/tables/* ${CMAKE_SOURCE_DIR}/assets/tables/blocks/*.txt
     ${CMAKE_SOURCE_DIR}/assets/texts/*)
file(GLOB tableTool CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/tables/*.cpp)
set(tablesFolder ${BRINDLE_ASSETS}/ocsvfiles)
add_executable(tables ${tableTool} ${CMAKE_SOURCE_DIR}/src/engine/draw/Picture.cpp
               ${CMAKE_SOURCE_DIR}/src/model/world/BlockType.cpp)
brindle_target(tables)
target_link_libraries(tables PRIVATE base)
add_custom_command(
    OUTPUT ${BRINDLE_ASSETS}/tables.stamp
    COMMAND tables ${CMAKE_SOURCE_DIR}/assets/tables ${CMAKE_SOURCE_DIR}/assets/texts ${BRINDLE_ASSETS}/pictures ${tablesFolder}
    COMMAND ${CMAKE_COMMAND} -E touch ${BRINDLE_ASSETS}/tables.stamp
    DEPENDS tables ${tableSources} ${BRINDLE_ASSETS}/pictures.stamp
    COMMENT "Making the tables"
    VERBATIM)
brindle_assets(designertables ${BRINDLE_ASSETS}/tables.stamp)

# The sounds, made by tools/sound from the recipes in assets/sounds.
file(GLOB soundSources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/sound/*.cpp)
file(GLOB soundHeaders CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/sound/*.h)
file(GLOB soundRecipes CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/assets/sounds/*.txt)
set(soundKinds ${CMAKE_SOURCE_DIR}/assets/sounds/kinds.txt)
list(REMOVE_ITEM soundRecipes ${soundKinds})
pkg_check_modules(VORBISENC REQUIRED IMPORTED_TARGET vorbisenc vorbis ogg)
list(FILTER soundSources EXCLUDE REGEX "/main\\.cpp$")
add_library(musician STATIC ${soundSources})
# Always optimised, as it renders an hour and a half of music; so it can't share the precompiled header.
target_include_directories(musician PRIVATE ${CMAKE_SOURCE_DIR}/src)
target_compile_options(musician PRIVATE -O2)
target_link_libraries(musician PUBLIC base PkgConfig::VORBISENC fluidsynth)
add_executable(sound tools/sound/main.cpp)
brindle_target(sound)
target_link_libraries(sound PRIVATE musician)
add_custom_command(
    OUTPUT ${BRINDLE_ASSETS}/audio/kinds.txt
    COMMAND ${CMAKE_COMMAND} -E rm -rf ${BRINDLE_ASSETS}/audio/SFX
    COMMAND sound clips ${BRINDLE_ASSETS}/audio/SFX ${soundRecipes}
    COMMAND ${CMAKE_COMMAND} -E copy ${soundKinds} ${BRINDLE_ASSETS}/audio/kinds.txt
    DEPENDS sound ${soundRecipes} ${soundKinds}
    COMMENT "Making the sounds"
    VERBATIM)

# A tune takes some seconds to render. That happens once for all build folders, until its recipe or the tool changes.
set(toolContents)
foreach(source ${soundSources} ${soundHeaders})
    set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${source})
    file(SHA256 ${source} contents)
    string(APPEND toolContents ${contents})
endforeach()
string(SHA256 toolContents "${toolContents}")
string(SUBSTRING ${toolContents} 0 16 toolContents)
set(tunes)
file(GLOB tuneRecipes CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/assets/sounds/Music/*.txt ${CMAKE_SOURCE_DIR}/assets/sounds/Ambient/*.txt)
foreach(recipe ${tuneRecipes})
    file(RELATIVE_PATH tune ${CMAKE_SOURCE_DIR}/assets/sounds ${recipe})
    string(REGEX REPLACE "txt$" "ogg" tune ${BRINDLE_ASSETS}/audio/${tune})
    add_custom_command(
        OUTPUT ${tune}
        COMMAND sound tune ${recipe} ${tune} ${CMAKE_SOURCE_DIR}/build/tunes/${toolContents}
        DEPENDS sound ${recipe}
        COMMENT "Rendering a tune"
        VERBATIM)
    list(APPEND tunes ${tune})
endforeach()
brindle_assets(sounds ${BRINDLE_ASSETS}/audio/kinds.txt ${tunes})

# Copies assets/FOLDER as it is.
function(brindle_copied target folder pattern)
    file(GLOB files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/assets/${folder}/${pattern})
    add_custom_command(
        OUTPUT ${BRINDLE_ASSETS}/${folder}.stamp
        COMMAND ${CMAKE_COMMAND} -E make_directory ${BRINDLE_ASSETS}/${folder}
        COMMAND ${CMAKE_COMMAND} -E copy ${files} ${BRINDLE_ASSETS}/${folder}
        COMMAND ${CMAKE_COMMAND} -E touch ${BRINDLE_ASSETS}/${folder}.stamp
        DEPENDS ${files}
        COMMENT "Copying assets/${folder}"
        VERBATIM)
    brindle_assets(${target} ${BRINDLE_ASSETS}/${folder}.stamp)
endfunction()
brindle_copied(layouts ui *.ui)
brindle_copied(looks looks *.txt)
brindle_copied(particles looks/particles *.txt)
brindle_copied(news news *.xml)

# The game needs its assets, so building it makes them, too.
add_dependencies(brindle assets)
