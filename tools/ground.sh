# Shared by ./play, ./check and tools/drive: installs what is missing, builds, and says what is being done.

say() { printf '\n== %s\n' "$*"; }

give_up() {
    printf '\n%s\n' "$*" >&2
    exit 1
}

# Clang 19, or the system's own where apt knows only that one: its packages and programs have no number.
choose_clang() {
    clang=-19
    if ! { command -v clang++-19 || apt-cache show clang-19; } && apt-cache show clang; then clang=; fi
} &>/dev/null

missing_packages() {
    local needed installed
    needed=$(sed "s/-19/$clang/" tools/packages | sort)
    installed=$(dpkg-query -W -f '${db:Status-Status} ${Package}\n' $needed 2>/dev/null || true)
    comm -23 <(echo "$needed") <(sed -n 's/^installed //p' <<<"$installed" | sort -u)
}

install_packages() {
    command -v dpkg-query >/dev/null ||
        give_up "This is no Debian: install what tools/packages lists by hand, then build the game with" \
            "'CXX=clang++ cmake --preset release && cmake --build --preset release' and start build/release/mapwright."
    local packages as_root=()
    choose_clang
    packages=$(missing_packages | xargs)
    [ -n "$packages" ] || return 0
    [ "$(id -u)" = 0 ] || as_root=(sudo)
    # If apt can't read one of its sources, it exits with 100, but the others may have everything that is needed.
    "${as_root[@]}" apt-get update -q || [ $? = 100 ] || give_up "As root, run: apt-get install $packages"
    choose_clang # again, now that apt knows all packages
    packages=$(missing_packages | xargs)
    say "Installing $packages"
    "${as_root[@]}" env DEBIAN_FRONTEND=noninteractive apt-get install -q -y --no-install-recommends $packages ||
        give_up "These packages could not be installed: $packages"
}

# ./play and ./check build the same tree with the same options, so neither compiles again what the other has built.
preset=release
build() {
    local tree=build/$preset log=build/$preset/configure.log cache
    local configure=(env CXX="${CXX:-clang++$clang}" cmake --preset "$preset")
    if ! { mkdir -p "$tree" && : >>"$log"; } 2>/dev/null; then
        [ -x "$tree/mapwright" ] || give_up "$PWD can't be written, so nothing can be built there."
        say "$PWD can't be written: what was built there before is used"
        return
    fi
    # On a full disk, setting up the build would only delete what was built before.
    [ "$(df -k --output=avail "$tree" | tail -n 1)" -gt 10000 ] || give_up "There is no room left on the disk of $PWD."
    # If ccache can't write its cache, it refuses to compile.
    cache=$(ccache --get-config cache_dir 2>/dev/null) || cache=
    { mkdir -p "$cache" && [ -w "$cache" ]; } 2>/dev/null || export CCACHE_DISABLE=1
    # If the setup fails, it starts afresh: the tree's old compiler may be gone, or unable to build the game.
    "${configure[@]}" >"$log" 2>&1 || "${configure[@]}" --fresh >"$log" 2>&1 || {
        cat "$log"
        give_up "The build could not be set up: see above."
    }
    cmake --build --preset "$preset" "$@" || give_up "The game does not compile: see above."
}
