// The leak checker names a system library only while it is loaded, and the suppressions go by that name. So in tests
// with a screen no library is ever unloaded.
extern "C" int dlclose(void *)
{
    return 0;
}
