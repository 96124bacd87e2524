# Compiles sources together, twenty at a time: what they share is read once, so a first build takes a third of the time.
# A source that has changed since then is compiled by itself, and the next change to it costs no more than that;
# tools/build keeps the list.
# A unit includes sources as if they were headers, and a header that gives a name to all must not build on an unnamed
# namespace; sources may, so that warning is off there.
set_property(DIRECTORY APPEND PROPERTY CMAKE_CONFIGURE_DEPENDS ${CMAKE_BINARY_DIR}/apart.txt)
if(EXISTS ${CMAKE_BINARY_DIR}/apart.txt)
    file(STRINGS ${CMAKE_BINARY_DIR}/apart.txt apart)
endif()

# together(units name source...): `units` becomes what the target `name` compiles.
function(together units name)
    list(LENGTH ARGN count)
    math(EXPR groups "(${count} + 19) / 20")
    set(alone "")
    foreach(source ${ARGN})
        file(RELATIVE_PATH path ${CMAKE_SOURCE_DIR} ${source})
        if(path IN_LIST apart)
            list(APPEND alone ${source})
        else()
            string(MD5 digest ${path}) # so that a new file moves no other to another group
            string(SUBSTRING ${digest} 0 6 digits)
            math(EXPR group "0x${digits} % ${groups}")
            string(REGEX REPLACE "^(src|tests|tools)/" "" path ${path})
            string(APPEND text${group} "#include \"${path}\"\n")
        endif()
    endforeach()
    math(EXPR last "${groups} - 1")
    foreach(group RANGE ${last})
        if(text${group})
            set(unit ${CMAKE_BINARY_DIR}/together/${name}_${group}.cpp)
            file(CONFIGURE OUTPUT ${unit} CONTENT "${text${group}}" @ONLY)
            set_source_files_properties(${unit} PROPERTIES COMPILE_OPTIONS -Wno-subobject-linkage)
            list(APPEND alone ${unit})
        endif()
    endforeach()
    set(${units} ${alone} PARENT_SCOPE)
endfunction()
