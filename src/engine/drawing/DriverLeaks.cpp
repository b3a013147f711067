// Graphics drivers leave a little memory behind when they end. The leak check of the test build is not about them.
extern "C" const char* __lsan_default_suppressions();
extern "C" const char* __lsan_default_suppressions() { return "leak:_dri.so\nleak:libgallium\nleak:libEGL\n"; }
