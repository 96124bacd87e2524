# The program folder, build/game: what the game opens by path. Layouts, texts and hand-made files are linked from
# content/, so that a change shows at the next start; everything that is made from sources is made by the programs
# in tools/, each of which redoes only what has changed.
set(GAME_FOLDER ${CMAKE_BINARY_DIR}/game)
file(MAKE_DIRECTORY ${GAME_FOLDER})
foreach(folder layouts help text sounds)
    if(EXISTS ${CMAKE_SOURCE_DIR}/content/${folder})
        file(CREATE_LINK ${CMAKE_SOURCE_DIR}/content/${folder} ${GAME_FOLDER}/${folder} SYMBOLIC)
    endif()
endforeach()

# Every folder of tools/ with a CMakeLists.txt adds its program and, through add_content(), what it makes.
add_custom_target(world ALL)
function(add_content name)
    add_custom_target(content_${name} ${ARGN} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR} USES_TERMINAL)
    add_dependencies(world content_${name})
endfunction()
file(GLOB makers CONFIGURE_DEPENDS tools/*/CMakeLists.txt)
foreach(file ${makers})
    get_filename_component(folder ${file} DIRECTORY)
    add_subdirectory(${folder})
endforeach()
