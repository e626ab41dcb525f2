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

# build PRESET TARGET. CMake runs by itself when its files change; here only the first time, and in CI.
build() {
  [ -d "build/$1" ] || echo "Building: a few minutes the first time"
  if [ ! -f "build/$1/build.ninja" ] || [ CMakePresets.json -nt "build/$1/build.ninja" ] || [ -n "${CI:-}" ]; then
    cmake --preset "$1" -DWERROR="${CI:+ON}" >/dev/null
  fi
  local quiet=
  [ -t 1 ] || quiet=--quiet
  cmake --build --preset "$1" --target "$2" -- $quiet
}
