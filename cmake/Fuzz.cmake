# See tools/fuzz_json/FuzzJson.cpp.
option(FUZZ "Build the fuzzer of the JSON reader, with clang++" OFF)
if(FUZZ)
  file(GLOB sources ${CMAKE_SOURCE_DIR}/tools/fuzz_json/*.cpp ${CMAKE_SOURCE_DIR}/src/engine/Json*.cpp
       ${CMAKE_SOURCE_DIR}/src/engine/Record*.cpp)
  add_executable(fuzz_json ${sources} ${CMAKE_SOURCE_DIR}/src/engine/DateTime.cpp ${CMAKE_SOURCE_DIR}/src/engine/Utf8.cpp)
  target_compile_options(fuzz_json PRIVATE -fsanitize=fuzzer,address,undefined -fno-sanitize-recover=all)
  target_link_options(fuzz_json PRIVATE -fsanitize=fuzzer,address,undefined)
  target_link_libraries(fuzz_json PRIVATE ${ENGINE_LIBRARIES})
endif()
