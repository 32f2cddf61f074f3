// Built once for each vendor, with VENDOR_HEADER and VENDOR_CLASS naming what its library offers.

#include "classicinterface.h"

#include VENDOR_HEADER

#include <exception>
#include <optional>

namespace
{

// Hands the interface's calls on to the vendor's library object. The macros write one override for
// each name in the CLASSIC lists, so a name added to a list must exist in each vendor's class, or
// that vendor's adapter does not compile.
class ClassicAdapter : public veskfp::ClassicInterface
{
public:
#define FORWARD_METHOD(name)                                                                                           \
    int name() override                                                                                                \
    {                                                                                                                  \
        return act([this] { return m_library.name(); });                                                               \
    }
// The cast brings the vendor's return type to the one that the interface promises.
#define FORWARD_GETTER(Type, name)                                                                                     \
    Type Get_##name() override                                                                                         \
    {                                                                                                                  \
        return Type(m_library.Get_##name());                                                                           \
    }
#define FORWARD_SETTER(Type, name)                                                                                     \
    void Set_##name(Type value) override                                                                               \
    {                                                                                                                  \
        m_library.Set_##name(value);                                                                                   \
    }
    CLASSIC_METHODS(FORWARD_METHOD)
    CLASSIC_GETTERS(FORWARD_GETTER)
    CLASSIC_SETTERS(FORWARD_SETTER)

    int Get_ResultCode() override
    {
        // After an exception the library's own code may still belong to an earlier call, so the -1
        // that act() returned is repeated until the next method runs.
        return m_exception ? -1 : m_library.Get_ResultCode();
    }
    std::string Get_ResultCodeDescription() override
    {
        return m_exception ? *m_exception : m_library.Get_ResultCodeDescription();
    }

private:
    /// An exception becomes the method's failure: it must not reach the kiosk's event loop.
    template <class Method> int act(Method method)
    {
        // The previous exception has to go first, otherwise it would hide the result of this call.
        m_exception.reset();
        try {
            return method();
        } catch (const std::exception &exception) {
            m_exception = exception.what();
        } catch (...) {
            m_exception = "unknown exception";
        }
        // Reached only from the handlers. ClassicFP takes a result other than 0 for a failure.
        return -1;
    }

    VENDOR_CLASS m_library;
    std::optional<std::string> m_exception; ///< that the last method has thrown
};

} // namespace

// ClassicFP::loadLibrary() looks this function up by its name as a string, so both must change
// together. The caller owns the object.
veskfp::ClassicInterface *createClassicInterface()
{
    try {
        return new ClassicAdapter;
    } catch (...) {
        // loadLibrary() tests for null and catches nothing, so a failed start must not leave here
        // as an exception.
        return nullptr;
    }
}
