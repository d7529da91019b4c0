# The building blocks of every CMake file in this project.

# What every target is compiled with.
add_library(build_flags INTERFACE)
target_compile_features(build_flags INTERFACE cxx_std_20)
target_compile_options(build_flags INTERFACE
    -Wall -Wextra -Wnon-virtual-dtor -Woverloaded-virtual -fpch-preprocess)
target_compile_definitions(build_flags INTERFACE
    QT_NO_CAST_TO_ASCII QT_NO_CAST_FROM_BYTEARRAY QT_NO_FOREACH
    QT_WARN_DEPRECATED_UP_TO=0x060400 # What came later has no substitute in the oldest Qt that is served.
    QUORVANE_VERSION="${PROJECT_VERSION}")
target_include_directories(build_flags INTERFACE ${CMAKE_SOURCE_DIR}/src)
target_link_libraries(build_flags INTERFACE Qt6::Core Qt6::Gui Qt6::Widgets Qt6::Network)
if(QUORVANE_SANITIZE)
    # GCC 12 warns of uninitialized values that only its own instrumentation makes.
    set(watched -O1 -g1 -fsanitize=address,undefined -fno-sanitize-recover=all
        -fno-omit-frame-pointer -Wno-maybe-uninitialized)
    target_compile_options(build_flags INTERFACE
        "$<$<NOT:$<BOOL:$<TARGET_PROPERTY:IS_TEST>>>:${watched}>")
    target_link_options(build_flags INTERFACE -fsanitize=address,undefined)
endif()
find_program(MOLD mold)
if(MOLD)
    # By itself it ends before its child, and the next step may find the program that it starts still busy.
    target_link_options(build_flags INTERFACE -fuse-ld=mold -Wl,--no-fork)
endif()

# Marks a target of test code: compiled quickly and without the sanitizers, which would find faults of
# the tests alone there. The program's own code keeps them.
function(quorvane_test_code target)
    set_target_properties(${target} PROPERTIES IS_TEST ON)
    target_compile_options(${target} PRIVATE -O0 -g1)
endfunction()

# One precompiled header for all code, and one with the test library on top.
file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/pch/empty.cpp CONTENT "// Only the headers matter.\n")
add_library(pch OBJECT ${CMAKE_BINARY_DIR}/pch/empty.cpp)
target_link_libraries(pch PRIVATE build_flags)
target_precompile_headers(pch PRIVATE ${CMAKE_SOURCE_DIR}/cmake/pch.h)
add_library(test_pch OBJECT ${CMAKE_BINARY_DIR}/pch/empty.cpp)
target_link_libraries(test_pch PRIVATE build_flags GTest::gmock)
quorvane_test_code(test_pch)
set(printers ${CMAKE_SOURCE_DIR}/tests/Printers.h)
target_precompile_headers(test_pch PRIVATE ${CMAKE_SOURCE_DIR}/cmake/pch.h ${printers} <gmock/gmock.h>)

file(SHA1 ${CMAKE_SOURCE_DIR}/cmake/pch.h pch_sum)
file(SHA1 ${printers} only_in_test_pch)
string(APPEND pch_sum " ${CMAKE_CXX_COMPILER_VERSION} ${Qt6_VERSION} ${CMAKE_BUILD_TYPE}")
foreach(target pch test_pch)
    file(CONFIGURE OUTPUT ${CMAKE_BINARY_DIR}/CMakeFiles/${target}.dir/cmake_pch.hxx.gch.sum
        CONTENT "${target} ${pch_sum}${only_in_${target}}")
endforeach()

# Adds every folder in this one that has a CMakeLists.txt.
function(quorvane_add_subfolders)
    file(GLOB folders CONFIGURE_DEPENDS RELATIVE ${CMAKE_CURRENT_SOURCE_DIR} */CMakeLists.txt)
    foreach(folder ${folders})
        cmake_path(GET folder PARENT_PATH folder)
        add_subdirectory(${folder})
    endforeach()
endfunction()

# Has Qt's generator look again whenever files come or go; by itself it misses new headers.
function(quorvane_watch target)
    set(list ${CMAKE_CURRENT_BINARY_DIR}/${target}-files.txt)
    set(known "")
    if(EXISTS ${list})
        file(READ ${list} known)
    endif()
    if(NOT known STREQUAL "${ARGN}")
        file(WRITE ${list} "${ARGN}")
        file(REMOVE ${CMAKE_CURRENT_BINARY_DIR}/${target}_autogen/timestamp)
    endif()
endfunction()

# Has files of the build folder installed below lib/quorvane, in the subfolders that they have here. The
# program finds them from its own place.
function(quorvane_ship)
    foreach(file ${ARGN})
        cmake_path(RELATIVE_PATH file BASE_DIRECTORY ${CMAKE_BINARY_DIR} OUTPUT_VARIABLE place)
        cmake_path(GET place PARENT_PATH folder)
        install(FILES ${file} DESTINATION lib/quorvane/${folder})
    endforeach()
endfunction()

# quorvane_library(NAME USES ...): a static library of every source file in this folder.
# USES names the folders and packages it stands on.
function(quorvane_library name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "USES")
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp *.h)
    add_library(${name} STATIC ${sources})
    quorvane_watch(${name} ${sources})
    target_link_libraries(${name} PUBLIC build_flags ${arg_USES})
    target_precompile_headers(${name} REUSE_FROM pch)
endfunction()

# quorvane_program(NAME USES ...): a program of every source file in this folder.
function(quorvane_program name)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "USES")
    file(GLOB sources CONFIGURE_DEPENDS *.cpp *.h)
    add_executable(${name} ${sources})
    quorvane_watch(${name} ${sources})
    target_link_libraries(${name} PRIVATE build_flags ${arg_USES})
    target_precompile_headers(${name} REUSE_FROM pch)
endfunction()

# quorvane_test(FOLDER USES ...): one test program of every source file in this folder.
function(quorvane_test folder)
    cmake_parse_arguments(PARSE_ARGV 1 arg "" "" "USES")
    file(GLOB_RECURSE sources CONFIGURE_DEPENDS *.cpp *.h)
    add_executable(test_${folder} ${sources})
    quorvane_watch(test_${folder} ${sources})
    target_link_libraries(test_${folder} PRIVATE build_flags test_main GTest::gmock ${arg_USES})
    quorvane_test_code(test_${folder})
    target_precompile_headers(test_${folder} REUSE_FROM test_pch)
    add_dependencies(tests test_${folder})
    add_test(NAME ${folder} COMMAND test_${folder})
    # The leak checker of GCC 12 crashes on the thread-local memory of foreign threads, those of sound among them.
    set_tests_properties(${folder} PROPERTIES ENVIRONMENT
        "QT_QPA_PLATFORM=offscreen;LSAN_OPTIONS=suppressions=${CMAKE_SOURCE_DIR}/tests/leaks.supp:print_suppressions=0:use_tls=$<VERSION_GREATER:${CMAKE_CXX_COMPILER_VERSION},13>;UBSAN_OPTIONS=print_stacktrace=1")
endfunction()
