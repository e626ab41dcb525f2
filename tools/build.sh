# Sourced by run and test: the build. It continues the last one, or starts again if that one can't be used any more.

# build PRESET [TARGET]
build() {
  # Large pages for the memory of compilers and of the content builder save a fifth of their time.
  local -x GLIBC_TUNABLES=glibc.malloc.hugetlb=1:glibc.malloc.top_pad=67108864
  local cache needed=1500 problem= reason
  take_turn
  [ ! -e "build/$1" ] || needed=300
  if ! is_writable build; then
    problem="$(id -un) can't write to $PWD/build. If the folder is yours: sudo chown -R $(id -un) '$PWD'. Otherwise copy it"
  elif ! has_room "$needed"; then
    problem="a build needs $needed MB, and the disk of $PWD has less left"
  fi
  if [ -n "$problem" ]; then
    echo "Nothing is built: $problem" >&2
    [ "${2:-}" = game ] && [ -e "build/$1/velkaro" ] || exit 1
    return 0                            # plays the last build
  fi
  cache=$(ccache --get-config cache_dir)
  if ! is_writable "$cache" -maxdepth 2 -type d; then
    [ -e build/ccache ] || echo "$(id -un) can't write to the compiler's cache in $cache, and uses build/ccache instead"
    local -x CCACHE_DIR=$PWD/build/ccache
  fi
  # Files with a date in the future, saved while the clock was wrong, would be built again at each start.
  find . \( -name .git -o -path ./build \) -prune -o -newermt "1 minute" -exec touch {} +
  reason=$(why_anew "$1")
  [ -z "$reason" ] || begin_anew "$1" "$reason"
  compile "$@" && return
  has_room 50 || give_up "The disk of $PWD is full"
  is_damaged "build/$1" && begin_anew "$1" "The last build is damaged" && compile "$@"
} 9<.

# has_room MEGABYTES
has_room() {
  (($(stat -f -c '%a * %S' build) / 1000000 >= $1))
}

# is_writable FOLDER [OPTIONS OF find]
is_writable() {
  [ -z "$(mkdir -p "$1" 2>&1 && find "$@" ! -writable -print -quit 2>/dev/null)" ]
}

# What a build depends on, apart from the source files.
made_with() {
  echo "$PWD ${CI:+with warnings as errors}" "$(<CMakePresets.json)"
  stat -Lc '%n %s %Y' $(type -P ${CXX:-/usr/bin/clang++-*})
  dpkg-query -W $(<tools/packages.txt)
}

# Prints the reason if a build can't continue the last one. ninja compares dates, and a new package may have old files.
why_anew() {
  local last=build/$1
  if [ ! -e "$last/made-with" ]; then
    echo "Building"
  elif [ "$(made_with)" != "$(<"$last/made-with")" ] || have_headers_changed "$last"; then
    echo "The compiler, a library or the folder has changed since the last build"
  elif [ -n "$(find "$last" -maxdepth 1 -newermt "1 minute")" ]; then
    echo "The clock was ahead during the last build"
  elif is_damaged "$last/velkaro" || { [ -e "$last/unsaved" ] && [ "$(<"$last/unsaved")" != "$(<$boot_id)" ]; }; then
    echo "The machine went off during the last build"
  fi
}
boot_id=/proc/sys/kernel/random/boot_id     # differs after each start of the machine

# Whether the system's headers have changed since they were precompiled: tools/compile saves their checksums.
have_headers_changed() {
  [ -n "$(grep -hs ' /' "$1"/CMakeFiles/*/*.sum | sort -u | sha1sum -c --quiet 2>/dev/null)" ]
}

# Whether a file at this path is empty or full of zeros. A power cut leaves such files, and ninja accepts them.
is_damaged() {
  [ -n "$(grep -rL --exclude-dir=Testing '[[:print:]]' "$1" 2>/dev/null)" ]
}

# begin_anew PRESET REASON
begin_anew() {
  local cores=${CMAKE_BUILD_PARALLEL_LEVEL:-$(nproc)}
  echo "$2: this may take $((40 / cores + 2)) minutes"
  [ ! -e "build/$1/unsaved" ] || rm -rf build/content*    # its files may be damaged, too
  rm -rf "build/$1"
  cmake --preset "$1" -DWERROR="${CI:+ON}" >/dev/null &&
    made_with >"build/$1/made-with"
}

# compile PRESET [TARGET]. The results are written to the disk at once, as the game may freeze a machine.
compile() {
  local result=0 unsaved=build/$1/unsaved
  echo "$(<$boot_id)" >"$unsaved"
  NINJA_STATUS='[step %f of %t] ' cmake --build --preset "$1" ${2:+--target "$2"} 2>&1 | tell_progress || result=$?
  [ -z "$(find build -newer "$unsaved" -type f ! -name '.ninja*' -print -quit)" ] || sync -f build
  rm "$unsaved"
  return $result
}

# Shows the steps in one line of the terminal; without a terminal, one every ten seconds. Omits a failed command, which
# may have 20,000 characters: the compiler's message follows.
tell_progress() {
  local line told=$SECONDS clear=
  [ ! -t 1 ] || clear=$'\r\e[K'
  while IFS= read -r line; do
    case $line in
    '[step '*)
      line=${line%%]*}
      if [ -n "$clear" ]; then
        echo -n "${clear}Building: ${line#[}"
      elif ((SECONDS - told >= 10)); then
        echo "Building: ${line#[}"
        told=$SECONDS
      fi ;;
    'FAILED: '*) read -r line ;;
    'ninja: no work to do.' | '-- '*) ;;
    *) echo "$clear$line" ;;
    esac
  done
  echo -n "$clear"
}
