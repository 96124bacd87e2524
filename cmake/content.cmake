# The program folder, build/game: what the game opens by path. Layouts, texts and hand-made files are linked from
# content/, so that a change shows at the next start; everything that is made from sources is made by the programs
# in tools/, each of which redoes only what has changed.
set(GAME_FOLDER ${CMAKE_BINARY_DIR}/game)
file(MAKE_DIRECTORY ${GAME_FOLDER})
foreach(folder layouts help text)
    if(EXISTS ${CMAKE_SOURCE_DIR}/content/${folder})
        file(CREATE_LINK ${CMAKE_SOURCE_DIR}/content/${folder} ${GAME_FOLDER}/${folder} SYMBOLIC)
    endif()
endforeach()

# Fonts come from Debian's packages and ship with the game, each with its licence.
file(MAKE_DIRECTORY ${GAME_FOLDER}/fonts)
foreach(font truetype/lxgw-wenkai/LXGWWenKai-Regular.ttf truetype/lxgw-wenkai/LXGWWenKai-Bold.ttf
        opentype/noto/NotoSansCJK-Regular.ttc opentype/noto/NotoSansCJK-Bold.ttc
        opentype/noto/NotoSerifCJK-Regular.ttc opentype/noto/NotoSerifCJK-Bold.ttc)
    get_filename_component(name ${font} NAME)
    file(CREATE_LINK /usr/share/fonts/${font} ${GAME_FOLDER}/fonts/${name} SYMBOLIC)
endforeach()
file(CREATE_LINK /usr/share/doc/fonts-lxgw-wenkai/copyright ${GAME_FOLDER}/fonts/LXGWWenKai-licence.txt SYMBOLIC)
file(CREATE_LINK /usr/share/doc/fonts-noto-cjk/copyright ${GAME_FOLDER}/fonts/NotoCJK-licence.txt SYMBOLIC)

# Every folder of tools/ with a CMakeLists.txt adds its program and, through add_content(), what it makes.
add_custom_target(world ALL)
function(add_content name)
    add_custom_target(content_${name} ${ARGN} WORKING_DIRECTORY ${CMAKE_SOURCE_DIR})
    add_dependencies(world content_${name})
endfunction()
file(GLOB makers CONFIGURE_DEPENDS tools/*/CMakeLists.txt)
foreach(file ${makers})
    get_filename_component(folder ${file} DIRECTORY)
    add_subdirectory(${folder})
endforeach()
