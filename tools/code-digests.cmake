# cmake -DROOT=... -DFILES=... -DOUT=... -P: writes a checksum of each source of the content builder, for its cache.
set(lines)
foreach(file ${FILES})
  file(SHA1 ${ROOT}/${file} hash)
  string(APPEND lines "        {\"${file}\", \"${hash}\"},\n")
endforeach()
file(WRITE ${OUT} "#include \"content/builder/Builder.h\"\n\nstd::map<std::string, std::string> content::compiledCode() {\n    return {\n${lines}    };\n}\n")
