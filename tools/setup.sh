# Sourced by run and test: what both need before they can do their work.

give_up() {
  echo "$*" >&2
  exit 1
}

export HOME=~                           # also where the environment names none
[[ ! $PWD =~ [][#\;\"$\<\>|\\] ]] ||
  give_up "CMake can't build in a folder with ${BASH_REMATCH[0]} in its name: please move $PWD"
# Who calls with sudo builds and plays as himself, or build/ and his hero would be root's.
if [ ! -O . ] && [ "$(stat -c %u .)" = "${SUDO_UID:-}" ]; then
  cd "$OLDPWD"
  exec sudo -EHu "$SUDO_USER" "$(readlink -f "$0")" "$@"
fi

# Two first calls at once would spoil each other's work: the functions that open this folder as 9 begin with this.
take_turn() {
  flock -n 9 || { echo "Waiting for another ./run or ./test"; flock 9 || true; }    # some file systems know no locks
}

# Installs the Debian packages that are missing: those that all need, and the named ones.
install_packages() {
  local missing unknown sudo=
  missing=$(missing_packages "$@")
  [ -n "$missing" ] || return 0
  if [ "$(id -u)" != 0 ]; then
    echo "Packages are missing, and sudo installs them now. By hand, as root: apt-get install" $missing
    sudo=sudo
  fi
  take_turn
  $sudo apt-get update -q >/dev/null
  missing=$(missing_packages "$@")      # again: only now the system knows its newest compiler
  [ -n "$missing" ] || return 0
  unknown=$(comm -23 <(echo "$missing") <(apt-cache madison $missing 2>/dev/null | awk '{ print $1 }' | sort -u))
  [ -z "$unknown" ] || give_up "This system's archives don't have:" $unknown \
    "- is the network there, and does /etc/apt name the main one of Debian 12 or later?"
  echo "Installing" $missing
  $sudo env DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends \
    -o DPkg::Lock::Timeout=300 $missing >/dev/null
} 9<.

missing_packages() {
  local wanted
  wanted=$(printf '%s\n' $(cat tools/packages.txt) $(compiler_packages) "$@" | sort -u)
  comm -23 <(echo "$wanted") \
    <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' $wanted 2>/dev/null | sed -n 's/^installed //p' | sort -u)
}

# The newest clang that is installed, or else, if that is older than the C++20 of this code, the newest one on offer.
compiler_packages() {
  local release
  [ -z "${CXX:-}" ] || return 0         # another compiler is asked for
  release=$(ls /usr/bin | sed -n 's/^clang++-//p' | sort -n | tail -n 1)
  [ "${release:-0}" -ge 16 ] ||
    release=$(apt-cache search --names-only '^clang-[0-9]+$' | sed 's/^clang-//; s/ .*//' | sort -n | tail -n 1)
  echo "clang${release:+-$release} libclang-rt${release:+-$release}-dev"
}

# build PRESET [TARGET]. CMake runs by itself when its files change; here only the first time, and in CI.
build() {
  # Large pages for the memory of compilers and of the content builder save a fifth of their time.
  local -x GLIBC_TUNABLES=glibc.malloc.hugetlb=1:glibc.malloc.top_pad=67108864
  local home
  take_turn
  if [ -n "$(mkdir -p build 2>&1 && find build ! -writable -print -quit 2>/dev/null)" ]; then
    echo "$(id -un) can't write to $PWD/build, so nothing is built." \
      "If the folder is yours: sudo chown -R $(id -un) '$PWD'. Otherwise copy it." >&2
    [ "${2:-}" = game ] && [ -e "build/$1/velkaro" ] || exit 1
    return 0                            # plays what was built before
  fi
  [ -w "$HOME" ] || local -x CCACHE_DIR=${CCACHE_DIR:-$PWD/build/ccache}
  # CMake would keep the former compiler and, in a folder that was copied or moved, build in the former place.
  home=$(sed -n 's/^CMAKE_HOME_DIRECTORY:INTERNAL=//p' "build/$1/CMakeCache.txt" 2>/dev/null || true)
  [ CMakePresets.json -ot "build/$1/build.ninja" ] && [ "$home" -ef . ] || rm -rf "build/$1"
  [ -d "build/$1" ] || echo "Building: a few minutes the first time"
  if [ ! -d "build/$1" ] || [ -n "${CI:-}" ]; then
    cmake --preset "$1" -DWERROR="${CI:+ON}" >/dev/null
  fi
  if [ -t 1 ]; then
    cmake --build --preset "$1" ${2:+--target "$2"}
  else
    NINJA_STATUS='[step %f of %t] ' cmake --build --preset "$1" ${2:+--target "$2"} 2>&1 | tell_progress
  fi
} 9<.

# Of a build's steps, passes on one every ten seconds; of all else, each line.
tell_progress() {
  local line told=$SECONDS
  while IFS= read -r line; do
    if [[ $line != '[step '* ]]; then
      [[ $line == 'ninja: no work to do.' || $line == '-- '* ]] || echo "$line"
    elif ((SECONDS - told >= 10)); then
      line=${line%%]*}
      echo "Building: ${line#[}"
      told=$SECONDS
    fi
  done
}
