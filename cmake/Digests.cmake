# Players and servers compute the same battles, whoever compiled their programs. So the simulation is compiled by each
# installed compiler, without and with all optimisation, and fights 10,000 battles each time. All must come out as
# tests/simulation/digest.txt says. A change of the rules changes that number: put the new one there.

set(DIGEST_FILE ${CMAKE_SOURCE_DIR}/tests/simulation/digest.txt)
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${DIGEST_FILE})
file(STRINGS ${DIGEST_FILE} DIGEST)

function(test_digest name program)
  add_test(NAME BattleDigest.${name}
           COMMAND ${program} --digest 10000 --presets ${CMAKE_SOURCE_DIR}/tests/simulation/definitions)
  set_tests_properties(BattleDigest.${name} PROPERTIES PASS_REGULAR_EXPRESSION "^${DIGEST}\n" TIMEOUT 300)
endfunction()
test_digest(AsBuilt battle_program)

file(GLOB_RECURSE simulation CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/simulation/*.cpp)
# Twelve files at a time.
set(batches "")
list(LENGTH simulation left)
while(left GREATER 0)
  list(SUBLIST simulation 0 12 files)
  list(REMOVE_ITEM simulation ${files})
  list(LENGTH simulation left)
  list(TRANSFORM files REPLACE "(.+)" "#include \"\\1\"")
  list(JOIN files "\n" text)
  set(batch ${CMAKE_BINARY_DIR}/digests/simulation-${left}.cpp)
  file(CONFIGURE OUTPUT ${batch} CONTENT "${text}\n" @ONLY)
  list(APPEND batches ${batch})
endwhile()
file(GLOB tool ${CMAKE_SOURCE_DIR}/tools/battle/*.cpp)

if(NOT SANITIZE)
  foreach(compiler g++ clang++)
    find_program(COMPILER_${compiler} ${compiler})
    if(NOT COMPILER_${compiler})
      continue()
    endif()
    foreach(level O0 O3)
      set(name digest-${compiler}-${level})
      set(objects "")
      foreach(source ${batches})
        get_filename_component(batch ${source} NAME_WE)
        set(object ${CMAKE_BINARY_DIR}/digests/${name}-${batch}.o)
        add_custom_command(OUTPUT ${object} DEPENDS ${source} DEPFILE ${object}.d VERBATIM
          COMMAND ${CMAKE_CXX_COMPILER_LAUNCHER} ${COMPILER_${compiler}} -std=c++20 -${level} -ffp-contract=off
                  -D_REENTRANT -I${CMAKE_SOURCE_DIR}/src -MD -MF ${object}.d -c ${source} -o ${object}
          COMMENT "Compiling ${batch} with ${compiler} -${level}")
        list(APPEND objects ${object})
      endforeach()
      # These objects come before the libraries, which add only what is no part of the simulation.
      set_source_files_properties(${objects} PROPERTIES EXTERNAL_OBJECT ON GENERATED ON)
      add_program(${name} ${tool} ${objects})
      test_digest(${compiler}-${level} ${name})
    endforeach()
  endforeach()
endif()
