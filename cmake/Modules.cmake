# Every folder of src/ is a library, and every folder of tests/ a test program; new files are found by themselves.
# Programs link all libraries as one group, so their order doesn't matter.

find_package(PkgConfig REQUIRED)
find_package(Boost 1.81 CONFIG REQUIRED COMPONENTS json)
find_package(CURL REQUIRED)
find_package(OpenSSL REQUIRED)
find_package(SQLite3 REQUIRED)
find_package(fmt REQUIRED)
find_package(spdlog REQUIRED)
find_package(date REQUIRED)
find_package(Threads REQUIRED)
pkg_check_modules(SDL REQUIRED IMPORTED_TARGET sdl2 SDL2_image SDL2_ttf)
pkg_check_modules(SOUND REQUIRED IMPORTED_TARGET openal sndfile)
pkg_check_modules(HTTPLIB REQUIRED IMPORTED_TARGET cpp-httplib)

set(ENGINE_LIBRARIES PkgConfig::SDL PkgConfig::SOUND Boost::json CURL::libcurl OpenSSL::Crypto OpenSSL::SSL
    SQLite::SQLite3 fmt::fmt spdlog::spdlog date::date Threads::Threads)

# Only what never changes: a header of our own would make every edit of it a full build.
set(EVERYWHERE algorithm cmath coroutine functional map memory optional span string string_view unordered_map utility
    variant vector)
if(CMAKE_CXX_COMPILER_ID STREQUAL "Clang")  # reads them faster than ccache can check a precompiled header
  set(CMAKE_DISABLE_PRECOMPILE_HEADERS ON)
  foreach(header ${EVERYWHERE})
    add_compile_options("SHELL:-include ${header}")
  endforeach()
endif()
list(TRANSFORM EVERYWHERE REPLACE "(.+)" "<\\1>")
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/precompiled.cpp CONTENT "")  # leaves it as it is when it is there
add_library(precompiled STATIC ${CMAKE_BINARY_DIR}/precompiled.cpp)
target_precompile_headers(precompiled PUBLIC ${EVERYWHERE})

# Every build folder makes its own, alike but for paths: ccache is told that they are the same.
file(WRITE ${CMAKE_BINARY_DIR}/CMakeFiles/precompiled.dir/cmake_pch.hxx.gch.sum
     "${CMAKE_CXX_COMPILER_VERSION} ${EVERYWHERE}")

function(find_sources folder module_variable sources_variable)
  file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  list(FILTER sources EXCLUDE REGEX "/main\\.cpp$")
  get_filename_component(module ${folder} NAME)
  set(${module_variable} ${module} PARENT_SCOPE)
  set(${sources_variable} ${sources} PARENT_SCOPE)
endfunction()

# Ten files are compiled as one: that takes an eighth of the time, and hardly longer than one of them alone. Names in
# unnamed namespaces must therefore differ within a module.
option(UNITY "Compile files in batches" ON)
set(BATCH 10 CACHE STRING "Files in a batch; 0 for a whole module")
function(compile_in_batches target)
  if(UNITY)
    set_target_properties(${target} PROPERTIES UNITY_BUILD ON UNITY_BUILD_BATCH_SIZE ${BATCH})
    if(NOT CMAKE_CXX_COMPILER_ID STREQUAL "Clang")
      target_compile_options(${target} PRIVATE -Wno-subobject-linkage)  # of nearly every coroutine
    endif()
  endif()
endfunction()

set(MODULES "")
file(GLOB folders CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/*)
list(APPEND folders ${CMAKE_SOURCE_DIR}/server)
foreach(folder ${folders})
  find_sources(${folder} module sources)
  if(sources)
    add_library(${module} STATIC ${sources})
    target_precompile_headers(${module} REUSE_FROM precompiled)
    compile_in_batches(${module})
    list(APPEND MODULES ${module})
  endif()
endforeach()
target_link_libraries(engine PUBLIC ${ENGINE_LIBRARIES})
target_link_libraries(server PUBLIC PkgConfig::HTTPLIB)
list(JOIN MODULES "," group)
set(MODULE_GROUP "$<LINK_GROUP:RESCAN,${group}>")

# add_program(NAME SOURCE...): a program in build/bin that may use every module. Its target is NAME too, or NAME_program
# where a module is called so.
function(add_program name)
  set(target ${name})
  if(TARGET ${name})
    set(target ${name}_program)
  endif()
  add_executable(${target} ${ARGN})
  set_target_properties(${target} PROPERTIES OUTPUT_NAME ${name})
  target_precompile_headers(${target} REUSE_FROM precompiled)
  target_link_libraries(${target} PRIVATE ${MODULE_GROUP} ${ENGINE_LIBRARIES})
endfunction()

add_program(six-lanterns ${CMAKE_SOURCE_DIR}/src/shell/main.cpp)
add_program(game-server ${CMAKE_SOURCE_DIR}/server/main.cpp)

file(GLOB programs CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tools/*/main.cpp)
foreach(source ${programs})
  get_filename_component(folder ${source} DIRECTORY)
  get_filename_component(name ${folder} NAME)
  file(GLOB sources CONFIGURE_DEPENDS ${folder}/*.cpp)
  add_program(${name} ${sources})
endforeach()

set_source_files_properties(${CMAKE_SOURCE_DIR}/tests/engine/QuietFrameTest.cpp  # has an operator new of its own
                            ${CMAKE_SOURCE_DIR}/tests/OwnFolder.cpp  # the same for all
                            PROPERTIES SKIP_UNITY_BUILD_INCLUSION ON)

find_package(GTest REQUIRED)
include(GoogleTest)
# What tests write stays in the build folder: several of them may be tested at the same time.
file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/test-files)
set(seconds 300)
if(SANITIZE)
  set(seconds 1200)
endif()
file(GLOB folders CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/*)
foreach(folder ${folders})
  find_sources(${folder} name sources)
  if(sources)
    add_program(test_${name} ${sources} ${CMAKE_SOURCE_DIR}/tests/OwnFolder.cpp)
    compile_in_batches(test_${name})
    target_link_libraries(test_${name} PRIVATE GTest::gmock_main)
    target_compile_definitions(test_${name} PRIVATE SOURCE_DIR=".")  # the same in every copy of the tree, for ccache
    gtest_discover_tests(test_${name} DISCOVERY_MODE PRE_TEST DISCOVERY_TIMEOUT 60
                         WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} PROPERTIES TIMEOUT ${seconds} ENVIRONMENT
                         "SDL_VIDEODRIVER=dummy;SDL_AUDIODRIVER=dummy;ALSOFT_DRIVERS=null;TEST_TMPDIR=${CMAKE_BINARY_DIR}/test-files")
  endif()
endforeach()

add_test(NAME Floors COMMAND ${CMAKE_SOURCE_DIR}/tools/floors WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
add_test(NAME Format COMMAND ${CMAKE_SOURCE_DIR}/tools/format --check)
set_tests_properties(Format PROPERTIES SKIP_RETURN_CODE 77)
