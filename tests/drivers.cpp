// Graphics drivers keep some memory until the end. After they are unloaded, the sanitizer would report it as leaked. So
// under the sanitizers drivers are never unloaded.
#ifdef __SANITIZE_ADDRESS__
extern "C" int dlclose(void*) { return 0; }
#endif
