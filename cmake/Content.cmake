# The target "content" fills build/content with pictures and sounds from the installed art (see tools/bake), and
# build/bundles with what the game server gives out of them (see tools/pack). It isn't part of a plain build, since tests need none of it. What isn't installed is left out; the client shows plain cards then.

set(ICON_FOLDER ${CMAKE_BINARY_DIR}/icons)
set(ICON_FILE ${ICON_FOLDER}/node_modules/@iconify-json/game-icons/icons.json)
find_program(NPM npm)
if(NPM)
  file(MAKE_DIRECTORY ${ICON_FOLDER})
  add_custom_command(OUTPUT ${ICON_FOLDER}/installed
    COMMAND ${CMAKE_COMMAND} -E copy ${CMAKE_SOURCE_DIR}/tools/bake/package.json ${ICON_FOLDER}/package.json
    # On a full disk npm calls half a file a success.
    COMMAND sh -c "\"$0\" install --ignore-scripts --no-package-lock --no-audit --no-fund --silent --fetch-retries=1 && { node -e 'require(\"@iconify-json/game-icons/icons.json\")' || { rm -r node_modules; false; }; } && touch installed || echo 'The icons could not be installed'" ${NPM}
    WORKING_DIRECTORY ${ICON_FOLDER}
    DEPENDS ${CMAKE_SOURCE_DIR}/tools/bake/package.json
    COMMENT "Installing the icons" VERBATIM)
  set(ICONS_INSTALLED ${ICON_FOLDER}/installed)
else()
  message(STATUS "There is no npm: the client goes without icons")
endif()

add_custom_target(content
  COMMAND bake ${CMAKE_SOURCE_DIR} ${CMAKE_BINARY_DIR}/content ${ICON_FILE}
  COMMAND pack ${CMAKE_SOURCE_DIR} ${CMAKE_BINARY_DIR}/content ${CMAKE_BINARY_DIR}/bundles
  DEPENDS ${ICONS_INSTALLED}
  COMMENT "Baking pictures and sounds, and packing the asset bundles" VERBATIM)

compile_in_batches(bake)
target_sources(pack PRIVATE ${CMAKE_SOURCE_DIR}/tools/bake/Pixels.cpp)  # puts the summon banners together

# Their tests are built with the sources of the programs, which are no module of their own.
file(GLOB BAKE_SOURCES CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/bake/*.cpp)
list(FILTER BAKE_SOURCES EXCLUDE REGEX "/main\\.cpp$")
target_sources(test_bake PRIVATE ${BAKE_SOURCES} ${CMAKE_SOURCE_DIR}/tools/pack/Figures.cpp)
