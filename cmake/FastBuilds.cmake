# ccache and mold are used where they are installed. With them a second work tree builds in a fraction of the time.
find_program(CCACHE_PROGRAM ccache)
if(CCACHE_PROGRAM)
    set(CMAKE_CXX_COMPILER_LAUNCHER env CCACHE_BASEDIR=${PROJECT_SOURCE_DIR} CCACHE_NOHASHDIR=1 ${CCACHE_PROGRAM})
    # Qt would write the tree's absolute path into every test's command line, which no other tree could share. So a
    # test, which lies two folders deep in the build's, finds that out as it runs.
    set_property(TARGET Qt5::Test PROPERTY INTERFACE_COMPILE_DEFINITIONS QT_TESTLIB_LIB
        "QT_TESTCASE_BUILDDIR=qPrintable(QCoreApplication::applicationDirPath()+\"/../..\")")
endif()

find_program(MOLD_PROGRAM mold)
if(MOLD_PROGRAM)
    add_link_options(-fuse-ld=mold)
endif()
