# Sourced by ./play and ./test: installs what is missing from Debian, then builds the named targets.
set -euo pipefail
cd "$(dirname "${BASH_SOURCE[0]}")/.."

install_missing() {
    local missing
    missing=$(comm -23 <(sort cmake/packages.txt) \
        <(dpkg-query -W -f '${db:Status-Abbrev} ${Package}\n' | sed -n 's/^ii *//p' | sort))
    [ -n "$missing" ] || return 0
    echo "Installing from Debian:" $missing
    local as_root=()
    [ "$(id -u)" = 0 ] || as_root=(sudo)
    "${as_root[@]}" apt-get update -q
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends $missing
}

build() {
    install_missing
    export CCACHE_SLOPPINESS=pch_defines,time_macros CCACHE_NOHASHDIR=1 CCACHE_BASEDIR=$PWD
    [ -f build/build.ninja ] || cmake -S . -B build -G Ninja \
        -DCMAKE_CXX_COMPILER=clang++-19 -DCMAKE_CXX_COMPILER_LAUNCHER=ccache
    ninja -C build "$@"
}
