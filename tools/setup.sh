# Sourced by run and test: prepares the system for both.

give_up() {
  echo "$*" >&2
  exit 1
}

export HOME=~                           # also if the environment has none
[[ ! $PWD =~ [][#\;\"$\<\>|\\] ]] ||
  give_up "CMake can't build in a folder with ${BASH_REMATCH[0]} in its name: please move $PWD"
# Under sudo the caller's own account builds and plays. Otherwise build/ and the saved player would belong to root.
if [ ! -O . ] && [ "$(stat -c %u .)" = "${SUDO_UID:-}" ]; then
  cd "$OLDPWD"
  exec sudo -EHu "$SUDO_USER" "$(readlink -f "$0")" "$@"
fi

# Two calls at once would damage each other's work: functions that open this folder as 9 call this first.
take_turn() {
  flock -n 9 || { echo "Waiting for another ./run or ./test"; flock 9 || true; }    # some file systems have no locks
}

# Installs missing Debian packages: those that are always needed, and the named ones.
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
  missing=$(missing_packages "$@")      # again: only now apt knows the newest compiler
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

# The newest installed clang; if that is too old for this code's C++20, the newest available one.
compiler_packages() {
  local release
  [ -z "${CXX:-}" ] || return 0         # the caller has chosen another compiler
  release=$(ls /usr/bin | sed -n 's/^clang++-//p' | sort -n | tail -n 1)
  [ "${release:-0}" -ge 16 ] ||
    release=$(apt-cache search --names-only '^clang-[0-9]+$' | sed 's/^clang-//; s/ .*//' | sort -n | tail -n 1)
  echo "clang${release:+-$release} libclang-rt${release:+-$release}-dev"
}
