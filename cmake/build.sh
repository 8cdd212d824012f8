# Sourced by ./play and ./test: installs what is missing from Debian, then builds the named targets.
set -euo pipefail
cd -P "$(dirname "${BASH_SOURCE[0]}")/.."
# A version of conda's Qt exports this for itself, and then the game can't draw.
[ "${QT_XCB_GL_INTEGRATION:-}" != none ] || unset QT_XCB_GL_INTEGRATION

install_missing() {
    local missing as_root=
    missing=$(comm -23 <(sort -u cmake/packages.txt) \
        <(dpkg-query -W -f '${db:Status-Abbrev} ${Package}\n' | sed -n 's/^ii *//p' | sort))
    [ -n "$missing" ] || return 0

    echo "Installing from Debian, which can take some minutes:" $missing
    [ "$(id -u)" = 0 ] || as_root=sudo
    # Debian's own updates hold this lock all through. By itself apt-get waits for dpkg's alone, and only if told.
    as_root+=" flock /var/lib/apt/daily_lock"
    # One dead source makes the update fail, though the others may have all that is missing.
    $as_root env DEBIAN_FRONTEND=noninteractive sh -c 'apt-get update -qq
        apt-get install -qq -o DPkg::Lock::Timeout=600 --no-install-recommends "$@" > /dev/null' sh $missing || {
        echo "That did not work. Install them as root, then start again:"
        echo "apt-get install --no-install-recommends" $missing
        exit 1
    }
}

# take_turn FOLDER: two builds at once would spoil each other's files. The turn ends with the last process that has it.
take_turn() {
    mkdir -p "$1"
    exec {turn}< "$1"
    flock -n "$turn" || { echo "Waiting for another build to end."; flock "$turn"; }
}

# build_in FOLDER CMAKE_OPTION TARGET...
build_in() {
    local -x PATH=/usr/sbin:/usr/bin:/sbin:/bin  # CMake also takes libraries from beside the programs in it
    unset CMAKE_PREFIX_PATH PKG_CONFIG_PATH CPATH CPLUS_INCLUDE_PATH CXXFLAGS LDFLAGS  # these may lead to conda's, too
    # The compiler takes headers from /usr/local first. Whoever has installed these there needs the libraries with them.
    local -x {GTest,benchmark,fmt,spdlog,SQLiteCpp}_ROOT=/usr/local
    # So it is with a whole protobuf, but a protoc that was downloaded alone fits no library.
    [ ! -e /usr/local/include/google/protobuf/port_def.inc ] || local -x Protobuf_ROOT=/usr/local
    install_missing
    # A build names its folder all through: where that was renamed, moved or copied, it is set up anew.
    grep -qsFx "CMAKE_HOME_DIRECTORY:INTERNAL=$PWD" "$1/CMakeCache.txt" || rm -f "$1/build.ninja"
    # So it is where an IDE has tried another compiler, which CMake refuses only after it has removed the rules.
    [ -f "$1/CMakeFiles/rules.ninja" ] || rm -f "$1/build.ninja"
    [ -f "$1/build.ninja" ] || cmake --fresh -S . -B "$1" -G Ninja \
        -DCMAKE_CXX_COMPILER=clang++-19 -DCMAKE_CXX_COMPILER_LAUNCHER="$PWD/cmake/compile" $2
    ninja -C "$1" "${@:3}"
}

build() (  # in a shell of its own, or what starts next would keep the turn
    take_turn build
    build_in build "" "$@"
)
