# What the client reads at run time is gathered in build/<preset>/assets.
set(BRINDLE_ASSETS ${CMAKE_BINARY_DIR}/assets)

# The pictures, drawn by tools/art from the recipes in assets/art.
file(GLOB_RECURSE artSources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/art/*.cpp)
file(GLOB_RECURSE artRecipes CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/assets/art/*.txt)
add_executable(art ${artSources})
brindle_target(art)
target_link_libraries(art PRIVATE engine base)
add_custom_command(
    OUTPUT ${BRINDLE_ASSETS}/pictures.stamp
    COMMAND art ${CMAKE_SOURCE_DIR}/assets/art ${BRINDLE_ASSETS}/pictures
    COMMAND ${CMAKE_COMMAND} -E touch ${BRINDLE_ASSETS}/pictures.stamp
    DEPENDS art ${artRecipes}
    COMMENT "Drawing the pictures"
    VERBATIM)
add_custom_target(pictures ALL DEPENDS ${BRINDLE_ASSETS}/pictures.stamp)
