# A room is a top folder with its own library: every .cpp in it belongs, except
#   *_test.cpp    tests, one program a folder: build/<folder>_test
#   *_bench.cpp   benchmarks, one program a room: build/<room>_bench
#   testing/      what tests of this room and of those above it share
#   main_*.cpp    a program each: main_play.cpp becomes build/play
# New files are found by themselves. A file in a room includes another as "room/folder/file.h".

add_library(test_framework STATIC tools/test_framework.cpp)
target_link_libraries(test_framework PUBLIC doctest::doctest)
add_library(test_main OBJECT tools/test_main.cpp)

function(add_room name)
    cmake_parse_arguments(ROOM "" "" "LINKS;PRIVATE;TESTING" ${ARGN})
    # A folder that shows nothing but this room, so that including a room that is not linked does not compile.
    set(include ${CMAKE_BINARY_DIR}/include/${name})
    file(MAKE_DIRECTORY ${include})
    file(CREATE_LINK ${CMAKE_SOURCE_DIR}/${name} ${include}/${name} SYMBOLIC)

    file(GLOB_RECURSE sources CONFIGURE_DEPENDS ${name}/*.cpp)
    set(tests ${sources})
    set(benches ${sources})
    set(programs ${sources})
    list(FILTER tests INCLUDE REGEX "_test\\.cpp$")
    list(FILTER benches INCLUDE REGEX "_bench\\.cpp$")
    list(FILTER programs INCLUDE REGEX "/main_[a-z_]+\\.cpp$")
    list(FILTER programs EXCLUDE REGEX "/main_scene_|_test\\.cpp$")  # the main scene's classes are no programs
    list(FILTER sources EXCLUDE REGEX "(_test|_bench|_fuzz)\\.cpp$|/testing/")
    list(REMOVE_ITEM sources ${programs} "")

    if(sources)
        add_library(${name} STATIC ${sources})
        target_include_directories(${name} PUBLIC ${include})
        target_link_libraries(${name} PUBLIC ${ROOM_LINKS} PRIVATE ${ROOM_PRIVATE})
    else()  # nothing but headers or tests
        add_library(${name} INTERFACE)
        target_include_directories(${name} INTERFACE ${include})
        target_link_libraries(${name} INTERFACE ${ROOM_LINKS})
    endif()

    file(GLOB testing CONFIGURE_DEPENDS ${name}/testing/*.cpp)
    if(testing)
        add_library(${name}_testing STATIC ${testing})
        target_link_libraries(${name}_testing PUBLIC ${name} ${ROOM_TESTING} test_framework)
    else()
        add_library(${name}_testing INTERFACE)
        target_link_libraries(${name}_testing INTERFACE ${name} ${ROOM_TESTING} test_framework)
    endif()
    if(tests)
        add_tests(${name} "${tests}" "${ROOM_PRIVATE}")
    endif()
    if(benches)
        add_executable(${name}_bench ${benches})
        target_link_libraries(${name}_bench PRIVATE benchmark::benchmark_main ${name}_testing ${ROOM_PRIVATE})
    endif()
    foreach(program ${programs})
        string(REGEX REPLACE ".*/main_([a-z_]+)\\.cpp$" "\\1" target ${program})
        add_executable(${target} ${program})
        target_link_libraries(${target} PRIVATE ${name} ${ROOM_PRIVATE})
    endforeach()
endfunction()

# One program a folder, so that a changed test is linked and run by itself.
function(add_tests room tests private)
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
        target_link_libraries(${folder}_test PRIVATE test_main ${room}_testing ${private})
        target_compile_options(${folder}_test PRIVATE -O0)  # they run once; what they test is optimised
        add_test(NAME ${folder} COMMAND ${folder}_test WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
        set_tests_properties(${folder} PROPERTIES TIMEOUT 300)
    endforeach()
endfunction()

# Every *.play in the folder is a test, with a server and data of its own. Its pictures go to build/played.
function(add_scripts folder)
    file(GLOB scripts CONFIGURE_DEPENDS ${folder}/*.play)
    file(MAKE_DIRECTORY ${CMAKE_BINARY_DIR}/played)
    foreach(script ${scripts})
        get_filename_component(name ${script} NAME_WE)
        add_test(NAME script_${name} COMMAND play --script ${script} --fast WORKING_DIRECTORY ${CMAKE_BINARY_DIR}/played)
        set_tests_properties(script_${name} PROPERTIES TIMEOUT 900)
    endforeach()
endfunction()
