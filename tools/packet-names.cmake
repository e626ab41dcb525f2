# cmake -DFILES=... -DNAMES=... -DINVENTED=... -P: writes the names of all packets in these headers, for the check at
# the start, and functions that generate such packets, for tests.
set(names)
set(includes)
set(generators)
foreach(file ${FILES})
  file(READ ${file} text)
  string(REGEX MATCHALL "\nstruct (CS|SC)_[A-Z0-9_]+" packets "${text}")
  foreach(packet ${packets})
    string(REPLACE "\nstruct " "" packet ${packet})
    string(APPEND names "        \"${packet}\",\n")
    string(APPEND generators "    {\"${packet}\", &PacketGenerator::bytesOf<${packet}>},\n")
  endforeach()
  cmake_path(GET file FILENAME header)
  string(APPEND includes "#include \"protocol/${header}\"\n")
endforeach()
file(WRITE ${NAMES} "#include \"core/StartCheck.h\"\n\n"
  "std::vector<std::string_view> declaredPackets() {\n    return {\n${names}    };\n}\n")
file(WRITE ${INVENTED} "#include \"tests/PacketGenerator.h\"\n\n${includes}\n"
  "const std::map<std::string_view, std::string (PacketGenerator::*)()> PacketGenerator::packets{\n${generators}};\n")
