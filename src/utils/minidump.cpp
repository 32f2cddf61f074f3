/*
 * Describes a crashed thread by appending record after record to the file and linking them by
 * offset. An append() returns the Location of what it wrote, and later records hold it, so
 * contents go in before whatever refers to them: stack and registers first, then the thread, then
 * the table of streams. The header takes its place at offset 0 at the start and is written again
 * at the end, when the table's offset is known. On processors other than x86-64 nothing is
 * written.
 */
#include "minidump.h"

#ifdef __x86_64__

#include <algorithm>
#include <charconv>
#include <cstddef>
#include <cstdint>
#include <ctime>
#include <elf.h>
#include <fcntl.h>
#include <string_view>
#include <sys/syscall.h>
#include <unistd.h>

namespace
{

// The records of the file format, with the fields that a debugger needs.
#pragma pack(push, 4)
struct Location {
    uint32_t size = 0, offset = 0;
};
struct Stream {
    // The names count on from 3, so ModuleList is 4, MemoryList 5, Exception 6 and SystemInfo 7.
    enum Type : uint32_t { ThreadList = 3, ModuleList, MemoryList, Exception, SystemInfo } type;
    Location location;
};
struct Header {
    uint32_t signature = 0x504d444d, version = 0xa793, streamCount = 0, streamsOffset = 0, checksum = 0, time = 0;
    uint64_t flags = 0;
};
struct SystemInfo {
    uint16_t amd64 = 9, level = 0, revision = 0, processorCount = 1;
    uint32_t version[3] = {}, linuxPlatform = 0x8201, nameOffset = 0, rest[7] = {};
};
struct Memory {
    uint64_t address = 0;
    Location content;
};
struct Thread {
    uint32_t id = 0, scheduling[5] = {};
    Memory stack;
    Location registers;
};
struct Module {
    uint64_t address = 0;
    uint32_t size = 0, checksum = 0, time = 0, nameOffset = 0, version[13] = {};
    Location buildId;
    uint32_t rest[6] = {};
};
struct Exception {
    uint32_t threadId = 0, padding = 0, signal = 0, code = 0;
    uint64_t nested = 0, address = 0, parameters[16] = {};
    Location registers;
};
struct Registers {
    uint64_t home[6] = {};
    uint32_t holdsControlAndIntegers = 0x100003, mxcsr = 0;
    uint16_t segments[6] = {};
    uint32_t flags = 0;
    uint64_t debug[6] = {}, general[17] = {}, rest[122] = {};
};
// Thanks to the packing the item follows its 4-byte count directly; aligned to 8 bytes it would
// leave a hole of 4.
template <class T> struct ListOfOne {
    uint32_t count = 1;
    T item;
};
struct ModuleList {
    uint32_t count = 0;
    Module items[1024];
};
#pragma pack(pop)
// The records go to the file as they lie in memory, so a changed size would shift what follows.
// Without the packing, Module would grow from 108 to 112 bytes.
static_assert(sizeof(SystemInfo) == 56 && sizeof(Thread) == 48 && sizeof(Module) == 108 && sizeof(Exception) == 168
              && sizeof(Registers) == 1232);

/// A line of /proc/self/maps.
struct Mapping {
    uint64_t begin = 0, end = 0, fileOffset = 0;
    bool isReadable = false;
    std::string_view path;
};

// Past the C library: the sanitizers would refuse to read a whole stack.
Location append(int file, const void *data, size_t size)
{
    // The end of the file before the write is where the data will begin. A failed write returns -1
    // and is recorded as size 0; a short one is recorded with the bytes that got through.
    const auto offset = uint32_t(lseek(file, 0, SEEK_END));
    return {uint32_t(std::max(0L, syscall(SYS_write, file, data, size))), offset};
}

template <class T> Location append(int file, const T &record)
{
    return append(file, &record, sizeof record);
}

uint32_t appendName(int file, std::string_view name)
{
    // The length counts bytes without the closing zero: "Linux" gives 10, followed by 12 bytes of
    // text.
    const uint32_t offset = append(file, uint32_t(2 * name.size())).offset;
    // Unsigned, because a negative char would be widened to 0xff80 or above.
    for (const unsigned char letter : name)
        append(file, char16_t(letter));
    append(file, char16_t(0));
    return offset;
}

Mapping parseMapping(std::string_view line)
{
    Mapping mapping;
    // Takes apart a line such as "7f10000-7f12000 r-xp 00002000 08:01 131 /usr/lib/a.so". The
    // rights and the space behind them are five characters long, so the file offset begins at
    // rights + 5.
    const char *dash = std::from_chars(line.begin(), line.end(), mapping.begin, 16).ptr;
    const char *rights = std::from_chars(dash + 1, line.end(), mapping.end, 16).ptr + 1;
    mapping.isReadable = rights[0] == 'r';
    std::from_chars(rights + 5, line.end(), mapping.fileOffset, 16);
    // Without a slash, as in "[stack]", find() gives npos; cut to the line's size it yields an
    // empty path, where substr() would throw. The path points into the caller's line and is good
    // only until that is overwritten.
    mapping.path = line.substr(std::min(line.find('/'), line.size()));
    return mapping;
}

template <class Visitor> void forEachMapping(Visitor visit)
{
    const int maps = open("/proc/self/maps", O_RDONLY | O_CLOEXEC);
    char chunk[4096], line[1024];
    size_t length = 0;
    // A chunk may end within a line, so the line is gathered across reads. If open() failed,
    // read() fails too and nothing is visited.
    for (ssize_t count; (count = read(maps, chunk, sizeof chunk)) > 0;) {
        for (const char letter : std::string_view(chunk, count)) {
            if (letter == '\n') {
                visit(parseMapping({line, length}));
                length = 0;
            } else if (length < sizeof line) {
                // Characters past 1024 are dropped, which shortens a very long path but leaves the
                // addresses intact.
                line[length++] = letter;
            }
        }
    }
    close(maps);
}

const char *memoryAt(uint64_t address)
{
    return reinterpret_cast<const char *>(address); // NOLINT(performance-no-int-to-ptr): it was read from a file
}

uint64_t padded(uint64_t size)
{
    // Rounds up to a multiple of 4: 5 becomes 8, and 8 stays 8.
    return (size + 3) / 4 * 4;
}

/// By it the debugger tells whether a file is still the one that crashed.
Location appendBuildId(int file, const Mapping &mapping)
{
    const char *image = memoryAt(mapping.begin);
    const auto *header = reinterpret_cast<const Elf64_Ehdr *>(image);
    const auto *segments = reinterpret_cast<const Elf64_Phdr *>(image + header->e_phoff);
    for (const Elf64_Phdr *segment = segments; segment < segments + header->e_phnum; ++segment) {
        // File offsets serve as offsets into the image, which works because beginsModule() accepts
        // only mappings that start at file offset 0. The end is cut to this mapping, as the memory
        // behind it may not be readable.
        const uint64_t end = std::min(segment->p_offset + segment->p_filesz, mapping.end - mapping.begin);
        for (uint64_t at = segment->p_offset; segment->p_type == PT_NOTE && at + sizeof(Elf64_Nhdr) < end;) {
            const auto *note = reinterpret_cast<const Elf64_Nhdr *>(image + at);
            // A note is a 12-byte header, the name and the content, the latter two padded. With a
            // 4-byte name and 20 bytes of content, the content is at + 16 and the next note at +
            // 36.
            const uint64_t content = at + sizeof *note + padded(note->n_namesz);
            if (note->n_type == NT_GNU_BUILD_ID) {
                const Location kind = append(file, "LEpB", 4);
                // The id lands right behind the four bytes just written, so one Location covers
                // both: 4 + 20 = 24 bytes.
                return {kind.size + append(file, image + content, note->n_descsz).size, kind.offset};
            }
            at = content + padded(note->n_descsz);
        }
    }
    return {};
}

bool beginsModule(const Mapping &mapping)
{
    // Reading the mapping of a device or of shared memory could crash again.
    if (!mapping.isReadable || mapping.fileOffset != 0 || mapping.path.empty() || mapping.path.starts_with("/dev/")
        || mapping.path.starts_with("/memfd:") || mapping.path.starts_with("/SYSV"))
        return false;
    return std::string_view(memoryAt(mapping.begin), SELFMAG) == ELFMAG;
}

Location appendModules(int file)
{
    // Static because its 110,596 bytes could overflow the small stack that a signal handler may
    // run on.
    static ModuleList list;
    size_t pathHash = 0;
    forEachMapping([&](const Mapping &mapping) {
        // The path itself is gone with the next line, so its hash is kept for comparison.
        const size_t hash = std::hash<std::string_view>()(mapping.path);
        if (list.count > 0 && hash == pathHash) {
            Module &module = list.items[list.count - 1];
            // The kernel lists mappings by rising address, so a module reaches from its first
            // mapping to the end of its latest: 0x1000-0x3000 and 0x3000-0x8000 give size 0x7000.
            // A nameless mapping in between does not end the module, since pathHash changes only
            // when a new one begins.
            module.size = uint32_t(mapping.end - module.address);
        } else if (list.count < std::size(list.items) && beginsModule(mapping)) {
            pathHash = hash;
            list.items[list.count++] = {.address = mapping.begin,
                                        .size = uint32_t(mapping.end - mapping.begin),
                                        .nameOffset = appendName(file, mapping.path),
                                        .buildId = appendBuildId(file, mapping)};
        }
    });
    // Writes just the used part: three modules take 4 + 3 * 108 = 328 bytes.
    return append(file, &list, offsetof(ModuleList, items) + list.count * sizeof(Module));
}

Memory appendStack(int file, uint64_t pointer)
{
    constexpr uint64_t redZone = 128, mostBytes = 512 * 1024UL;
    Memory stack;
    // After an overflow the pointer is below its stack.
    forEachMapping([&](const Mapping &mapping) {
        // Takes the first readable mapping that ends above the pointer and ignores the rest.
        if (stack.address != 0 || !mapping.isReadable || mapping.end <= pointer)
            return;
        // Functions may use 128 bytes below the stack pointer without moving it, so these are
        // saved too, as far as the mapping reaches: with a mapping from 0x7000 and the pointer at
        // 0x7040, the copy starts at 0x7000, not 0x6fc0.
        stack.address = std::max(mapping.begin, pointer - redZone);
        stack.content = append(file, memoryAt(stack.address), std::min(mapping.end - stack.address, mostBytes));
    });
    return stack;
}

Location appendRegisters(int file, const greg_t *values)
{
    // The kernel's order differs from the one in the file, so registers are picked by index. The
    // instruction pointer comes last, as general[16].
    static constexpr int order[] = {REG_RAX, REG_RCX, REG_RDX, REG_RBX, REG_RSP, REG_RBP, REG_RSI, REG_RDI, REG_R8,
                                    REG_R9,  REG_R10, REG_R11, REG_R12, REG_R13, REG_R14, REG_R15, REG_RIP};
    Registers registers{.flags = uint32_t(values[REG_EFL])};
    for (size_t i = 0; i < std::size(order); ++i)
        registers.general[i] = values[order[i]];
    return append(file, registers);
}

} // namespace

void writeMinidump(int file, const siginfo_t &signal, const ucontext_t &context)
{
    Header header{.time = uint32_t(time(nullptr))};
    append(file, header);

    const greg_t *registers = context.uc_mcontext.gregs;
    const Thread thread{.id = uint32_t(gettid()),
                        .stack = appendStack(file, registers[REG_RSP]),
                        .registers = appendRegisters(file, registers)};
    const Exception exception{.threadId = thread.id,
                              .signal = uint32_t(signal.si_signo),
                              .code = uint32_t(signal.si_code),
                              .address = reinterpret_cast<uint64_t>(signal.si_addr),
                              .registers = thread.registers};
    // A braced list is evaluated from left to right, so the streams' contents are in the file
    // before the table. The memory list and the exception reuse the thread's stack and register
    // locations instead of storing a second copy.
    const Stream streams[] = {
        {Stream::SystemInfo, append(file, SystemInfo{.nameOffset = appendName(file, "Linux")})},
        {Stream::ThreadList, append(file, ListOfOne<Thread>{.item = thread})},
        {Stream::ModuleList, appendModules(file)},
        {Stream::MemoryList, append(file, ListOfOne<Memory>{.item = thread.stack})},
        {Stream::Exception, append(file, exception)},
    };

    header.streamCount = std::size(streams);
    header.streamsOffset = append(file, streams).offset;
    // Overwrites the header at offset 0. The file must not be open with O_APPEND, with which
    // Linux's pwrite() writes at the end regardless of the offset.
    [[maybe_unused]] const ssize_t written = pwrite(file, &header, sizeof header, 0);
}

#else

void writeMinidump(int, const siginfo_t &, const ucontext_t &)
{
}

#endif
