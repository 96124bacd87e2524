# The floors of the house, lowest first. A folder of src/ is a library of the same name ("/" becomes "_");
# it may use its own floor and every floor below. New folders are found by themselves.
# Of the game's own floors all objects are linked, also those that nobody calls: kinds of order and windows enter
# themselves into tables.
file(GLOB model CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR}/src/model/*)
file(GLOB screens CONFIGURE_DEPENDS RELATIVE ${CMAKE_SOURCE_DIR}/src ${CMAKE_SOURCE_DIR}/src/screens/*)

set(below PkgConfig::LIBRARIES Threads::Threads)
set(kind STATIC)
foreach(floor "stage" "core" "astar" "sql"
        "data;${model}" "kit" "map/view" "frontend;editor;online;${screens}")
    set(rooms "")
    if(floor MATCHES "^data")
        set(kind OBJECT)
    endif()
    foreach(folder ${floor})
        file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${folder}/*.cpp)
        if(sources)
            string(REPLACE "/" "_" room ${folder})
            together(sources ${room} ${sources})
            add_library(${room} ${kind} ${sources})
            target_include_directories(${room} PUBLIC ${CMAKE_SOURCE_DIR}/src)
            list(APPEND rooms ${room})
        endif()
    endforeach()
    foreach(room ${rooms})
        set(peers ${rooms})
        list(REMOVE_ITEM peers ${room})
        if(kind STREQUAL OBJECT)
            set(peers "") # programs link them all; among themselves they only include one another
        endif()
        target_link_libraries(${room} PUBLIC ${peers} ${below})
    endforeach()
    # tests/FOLDER/*.cpp make one program, which sees the folder's own floor and all below.
    foreach(folder ${floor})
        file(GLOB tests CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/tests/${folder}/*.cpp)
        if(tests)
            string(REPLACE "/" "_" room ${folder})
            together(tests ${room}_test ${tests})
            add_executable(${room}_test ${tests})
            target_link_libraries(${room}_test PRIVATE ${rooms} ${below})
            test_program(${room}_test)
        endif()
    endforeach()
    list(PREPEND below ${rooms})
    if(floor MATCHES "^data")
        set(rules ${below}) # records and their rules, for programs that write the game's files
    endif()
endforeach()
target_compile_options(astar PRIVATE -O2) # nearly all of the time that routes and marches take is spent here

# Programs: the game itself, one for each measurement, and the tests that look at the house as a whole.
file(GLOB app CONFIGURE_DEPENDS src/app/*.cpp)
add_executable(game ${app})
target_link_libraries(game PRIVATE ${below})
target_include_directories(game PRIVATE src)

file(GLOB measures CONFIGURE_DEPENDS measures/*.cpp)
foreach(file ${measures})
    get_filename_component(name ${file} NAME_WE)
    add_executable(bench_${name} EXCLUDE_FROM_ALL ${file})
    target_link_libraries(bench_${name} PRIVATE ${below})
    target_include_directories(bench_${name} PRIVATE src tests)
endforeach()
target_sources(bench_restless PRIVATE tests/play/Restless.cpp tests/play/Accounts.cpp tests/play/Crash.cpp
                                      tests/play/Differences.cpp)

foreach(folder house play)
    file(GLOB tests CONFIGURE_DEPENDS tests/${folder}/*.cpp)
    if(tests)
        together(tests ${folder}_test ${tests})
        add_executable(${folder}_test ${tests})
        target_compile_definitions(${folder}_test PRIVATE SOURCE_FOLDER="${CMAKE_SOURCE_DIR}")
        target_link_libraries(${folder}_test PRIVATE ${below})
        test_program(${folder}_test)
    endif()
endforeach()
