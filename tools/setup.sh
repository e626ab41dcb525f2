# Sourced by run and test: what both need before they can do their work.

# Installs the Debian packages that are missing.
install_packages() {
  local wanted missing sudo=
  wanted=$(tr -s ' \n' '\n' <tools/packages.txt | sort -u)
  missing=$(comm -23 <(echo "$wanted") \
    <(dpkg-query -W -f='${db:Status-Status} ${Package}\n' $wanted 2>/dev/null | sed -n 's/^installed //p' | sort -u))
  [ -n "$missing" ] || return 0
  if [ "$(id -u)" != 0 ]; then
    sudo=sudo
    command -v sudo >/dev/null || { echo "Needs root or sudo to install:" $missing >&2; exit 1; }
  fi
  echo "Installing" $missing
  $sudo apt-get update -q >/dev/null
  $sudo env DEBIAN_FRONTEND=noninteractive apt-get install -y -q --no-install-recommends \
    -o DPkg::Lock::Timeout=300 $missing >/dev/null
}

# build PRESET [TARGET]. CMake runs by itself when its files change; here only the first time, and in CI.
build() {
  # Large pages for the memory of compilers and of the content builder save a fifth of their time.
  local -x GLIBC_TUNABLES=glibc.malloc.hugetlb=1:glibc.malloc.top_pad=67108864
  [ CMakePresets.json -ot "build/$1/build.ninja" ] || rm -rf "build/$1"     # CMake would keep the former compiler
  [ -d "build/$1" ] || echo "Building: a few minutes the first time"
  if [ ! -d "build/$1" ] || [ -n "${CI:-}" ]; then
    cmake --preset "$1" -DWERROR="${CI:+ON}" >/dev/null
  fi
  if [ -t 1 ]; then
    cmake --build --preset "$1" ${2:+--target "$2"}
  else
    NINJA_STATUS='[step %f of %t] ' cmake --build --preset "$1" ${2:+--target "$2"} | tell_progress
  fi
}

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
