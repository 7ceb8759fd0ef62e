# What the client reads at run time is gathered in build/<preset>/assets.
set(BRINDLE_ASSETS ${CMAKE_BINARY_DIR}/assets)
