# A module is a top folder with its own library: every .cpp in it belongs, except
#   *_test.cpp    tests, one program a folder: build/<folder>_test
#   *_bench.cpp   benchmarks, one program a module: build/<module>_bench
#   *_fuzz.cpp    a program each that tries changed inputs, beginning with the lines of *_fuzz.seeds; a test with sanitizers
#   testing/      what tests of this module and of those above it share
#   main_*.cpp    a program each: main_play.cpp becomes build/play
# New files are found by themselves. A file in a module includes another as "module/folder/file.h".
#
# A module may have floors: folders that may include only themselves and those listed before them. They share one library.
#   *_samples.cpp and *_steps.cpp lie beside what they show or drive, but count as the top floor's.
#   Tests, testing/ and programs see every floor.

add_library(test_framework STATIC tools/test_framework.cpp)
target_link_libraries(test_framework PUBLIC doctest::doctest)
add_library(test_main OBJECT tools/test_main.cpp)
add_library(fuzz_main OBJECT tools/fuzz_main.cpp)
add_library(no_coverage STATIC tools/no_coverage.cpp)

set(APART "(_test|_bench|_fuzz)\\.cpp$|/testing/")  # from the library
set(TEST_OPTIONS -O0)  # tests run once; what they test is optimised

# Makes an include folder that shows nothing but this module or floor, so that including another does not compile.
function(show_only folder result)
    string(REPLACE "/" "_" name ${folder})
    set(include ${CMAKE_BINARY_DIR}/include/${name})
    get_filename_component(parent ${include}/${folder} DIRECTORY)
    file(MAKE_DIRECTORY ${parent})
    file(CREATE_LINK ${CMAKE_SOURCE_DIR}/${folder} ${include}/${folder} SYMBOLIC)
    set(${result} ${include} PARENT_SCOPE)
endfunction()

# add_precompiled(NAME [module or floor ...]) offers tools/precompiled/NAME.h as NAME, and with doctest as NAME_test.
# None stands on another, so that all are made at once. CMake's own kind would keep ccache from serving other checkouts.
function(add_precompiled name)
    string(TOUPPER ${CMAKE_BUILD_TYPE} type)
    separate_arguments(options UNIX_COMMAND "${CMAKE_CXX_FLAGS} ${CMAKE_CXX_FLAGS_${type}} -std=c++${CMAKE_CXX_STANDARD}")
    get_directory_property(common COMPILE_OPTIONS)
    get_directory_property(definitions COMPILE_DEFINITIONS)
    list(TRANSFORM definitions PREPEND -D)
    list(APPEND options ${common} ${definitions})
    foreach(folder ${ARGN})
        show_only(${folder} include)
        list(APPEND options -I${include})
    endforeach()

    set(headers ${CMAKE_SOURCE_DIR}/tools/precompiled)
    set(test_header ${CMAKE_BINARY_DIR}/precompiled/${name}_test.h)
    file(CONFIGURE OUTPUT ${test_header} CONTENT "#include \"base/testing/printed.h\"\n#include \"${name}.h\"\n")
    precompile(${name} ${headers}/${name}.h ${options})
    precompile(${name}_test ${test_header} ${options} -I${headers} ${TEST_OPTIONS})
endfunction()

function(precompile name header)
    set(result ${CMAKE_BINARY_DIR}/precompiled/${name}.pch)
    add_custom_command(OUTPUT ${result} BYPRODUCTS ${result}.sum DEPFILE ${result}.d VERBATIM
        COMMAND ${CMAKE_SOURCE_DIR}/tools/precompile ${header} ${result} ${CMAKE_CXX_COMPILER} ${ARGN}
        DEPENDS ${header} ${CMAKE_SOURCE_DIR}/tools/precompile)
    add_custom_target(precompiled_${name} DEPENDS ${result})  # else it would wait for the libraries of its users
endfunction()

# use_precompiled(NAME [source ...])
function(use_precompiled name)
    set(file ${CMAKE_BINARY_DIR}/precompiled/${name}.pch)
    set_source_files_properties(${ARGN} "" PROPERTIES OBJECT_DEPENDS ${file} COMPILE_OPTIONS "-include-pch;${file}")
endfunction()

# Lets each source see its own floor and those below. A floor is FOLDER, or FOLDER:NAME for another precompiled header.
function(add_floors module floors sources)
    set(lifted ${sources})
    list(FILTER lifted INCLUDE REGEX "_(samples|steps)\\.cpp$")
    list(REMOVE_ITEM sources ${lifted} "")
    set(includes "")
    foreach(floor ${floors})
        string(REPLACE ":" ";" precompiled ${floor})
        list(POP_FRONT precompiled folder)
        show_only(${module}/${folder} include)
        list(APPEND includes ${include})
        file(GLOB_RECURSE own ${module}/${folder}/*.cpp)
        list(REMOVE_ITEM sources ${own} "")
        list(FILTER own EXCLUDE REGEX "${APART}")
        list(REMOVE_ITEM own ${lifted} "")
        set_source_files_properties(${own} "" PROPERTIES INCLUDE_DIRECTORIES "${includes}")
        if(precompiled)
            use_precompiled(${precompiled} ${own})
        endif()
    endforeach()
    set_source_files_properties(${lifted} "" PROPERTIES INCLUDE_DIRECTORIES "${includes}")
    if(sources)
        message(FATAL_ERROR "On no floor of ${module}/: ${sources}. Move it, or list its floor in CMakeLists.txt.")
    endif()
endfunction()

# add_module(NAME PRECOMPILED header [LINKS ...] [PRIVATE ...] [TESTING ...] [FLOORS ...])
function(add_module name)
    cmake_parse_arguments(MODULE "" PRECOMPILED "LINKS;PRIVATE;TESTING;FLOORS" ${ARGN})
    show_only(${name} include)

    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${name}/*.cpp)
    use_precompiled(${MODULE_PRECOMPILED} ${sources})
    set(tests ${sources})
    set(benches ${sources})
    set(programs ${sources})
    set(fuzzers ${sources})
    list(FILTER fuzzers INCLUDE REGEX "_fuzz\\.cpp$")
    list(FILTER tests INCLUDE REGEX "_test\\.cpp$")
    list(FILTER benches INCLUDE REGEX "_bench\\.cpp$")
    list(FILTER programs INCLUDE REGEX "/main_[a-z_]+\\.cpp$")
    list(FILTER programs EXCLUDE REGEX "/main_scene_|_test\\.cpp$")  # the main scene's classes are no programs
    list(FILTER sources EXCLUDE REGEX "${APART}")
    list(REMOVE_ITEM sources ${programs} "")

    if(sources)
        add_library(${name} STATIC ${sources})
        if(MODULE_FLOORS)
            add_floors(${name} "${MODULE_FLOORS}" "${sources}")
            target_include_directories(${name} INTERFACE ${include})
        else()
            target_include_directories(${name} PUBLIC ${include})
        endif()
        target_link_libraries(${name} PUBLIC ${MODULE_LINKS} PRIVATE ${MODULE_PRIVATE})
    else()  # nothing but headers or tests
        add_library(${name} INTERFACE)
        target_include_directories(${name} INTERFACE ${include})
        target_link_libraries(${name} INTERFACE ${MODULE_LINKS})
    endif()

    file(GLOB testing CONFIGURE_DEPENDS ${name}/testing/*.cpp)
    if(testing)
        add_library(${name}_testing STATIC ${testing})
        target_link_libraries(${name}_testing PUBLIC ${name} ${MODULE_TESTING} test_framework)
    else()
        add_library(${name}_testing INTERFACE)
        target_link_libraries(${name}_testing INTERFACE ${name} ${MODULE_TESTING} test_framework)
    endif()
    if(tests)
        use_precompiled(${MODULE_PRECOMPILED}_test ${tests})
        add_tests(${name} "${tests}" "${MODULE_PRIVATE}")
    endif()
    if(benches)
        add_executable(${name}_bench ${benches})
        target_link_libraries(${name}_bench PRIVATE benchmark::benchmark_main ${name}_testing ${MODULE_PRIVATE})
    endif()
    foreach(fuzzer ${fuzzers})
        add_fuzzer(${name} ${fuzzer} "${MODULE_PRIVATE}")
    endforeach()
    foreach(program ${programs})
        string(REGEX REPLACE ".*/main_([a-z_]+)\\.cpp$" "\\1" target ${program})
        add_executable(${target} ${program})
        target_link_libraries(${target} PRIVATE ${name} ${MODULE_PRIVATE})
    endforeach()
endfunction()

# One program a folder, so that a changed test is linked and run by itself.
function(add_tests module tests private)
    set(folders "")
    foreach(test ${tests})
        get_filename_component(folder ${test} DIRECTORY)
        file(RELATIVE_PATH folder ${CMAKE_SOURCE_DIR} ${folder})
        string(REPLACE "/" "_" folder ${folder})
        list(APPEND folders ${folder})
        list(APPEND files_${folder} ${test})
    endforeach()
    list(REMOVE_DUPLICATES folders)
    foreach(folder ${folders})
        add_executable(${folder}_test ${files_${folder}})
        target_link_libraries(${folder}_test PRIVATE test_main ${module}_testing ${private})
        target_compile_options(${folder}_test PRIVATE ${TEST_OPTIONS})
        if(folder MATCHES "^(tests|client_map)$")  # these load whole cities, so their files run side by side
            foreach(file ${files_${folder}})
                get_filename_component(name ${file} NAME_WE)
                string(REGEX REPLACE "_test$" "" topic ${name})
                add_test_run(${folder}_${topic} "${folder}_test;${file}" ${folder}_test --source-file=*/${name}.cpp)
                set_tests_properties(${folder}_${topic} PROPERTIES COST 1000)
            endforeach()
        else()
            add_test_run(${folder} "${folder}_test;${files_${folder}}" ${folder}_test)
        endif()
    endforeach()
endfunction()

function(add_test_run name labels)
    add_test(NAME ${name} COMMAND ${ARGN} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    add_labels(${name} "${labels}")
    set_tests_properties(${name} PROPERTIES TIMEOUT 1800 FAIL_REGULAR_EXPRESSION "test cases: +0 ")
endfunction()

# By these ./test finds what its words stand for: the test's name, that of its program, and its files.
function(add_labels test labels)
    list(TRANSFORM labels REPLACE "^${CMAKE_SOURCE_DIR}/" "")
    set_tests_properties(${test} PROPERTIES LABELS "${test};${labels}")
endfunction()

function(add_fuzzer module file private)
    get_filename_component(name ${file} NAME_WE)
    string(REGEX REPLACE "cpp$" "seeds" seeds ${file})
    add_executable(${name} ${file})
    target_link_libraries(${name} PRIVATE fuzz_main ${module}_testing ${private})
    if(SANITIZE)
        add_test(NAME ${name} COMMAND ${name} ${seeds} 8000)
        add_labels(${name} ${file})
    endif()
endfunction()

# With sanitizers, these modules tell a fuzzer which ways an input takes through them.
function(show_coverage)
    if(NOT SANITIZE)
        return()
    endif()
    foreach(module ${ARGN})
        target_compile_options(${module} PRIVATE -fsanitize-coverage=trace-pc)
        target_link_libraries(${module} PRIVATE no_coverage)
    endforeach()
endfunction()

# Every *.play in the folder is a test, with a server and data of its own. Its pictures go to build/played. What lies in
# parts/ is included by others, and what lies in second/ is played by a second game.
function(add_scripts folder)
    file(GLOB_RECURSE scripts CONFIGURE_DEPENDS ${folder}/*.play)
    list(FILTER scripts EXCLUDE REGEX "/${folder}/(parts|second)/")
    foreach(script ${scripts})
        get_filename_component(name ${script} NAME_WE)
        add_test(NAME script_${name} COMMAND play --script ${script} --fast)
        file(STRINGS ${script} steps)
        list(LENGTH steps cost)  # the longest begin first, or one would still be played when all others have ended
        set_tests_properties(script_${name} PROPERTIES TIMEOUT 1800 COST ${cost})
        add_labels(script_${name} ${script})
    endforeach()
endfunction()
