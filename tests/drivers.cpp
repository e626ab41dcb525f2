// Graphics drivers keep some memory for the whole run. Once they are unloaded nobody is seen to hold it, and it would
// be reported as lost; so under the sanitizers they stay.
#ifdef __SANITIZE_ADDRESS__
extern "C" int dlclose(void*) { return 0; }
#endif
