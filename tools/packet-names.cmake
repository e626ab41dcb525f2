# cmake -DFILES=... -DOUT=... -P: the names of all packets in these headers, for the start-up check.
set(lines)
foreach(file ${FILES})
  file(READ ${file} text)
  string(REGEX MATCHALL "\nstruct (CS|SC)_[A-Z0-9_]+" packets "${text}")
  foreach(packet ${packets})
    string(REPLACE "\nstruct " "" packet ${packet})
    string(APPEND lines "        \"${packet}\",\n")
  endforeach()
endforeach()
file(WRITE ${OUT} "#include \"core/StartCheck.h\"\n\n"
  "std::vector<std::string_view> declaredPackets() {\n    return {\n${lines}    };\n}\n")
