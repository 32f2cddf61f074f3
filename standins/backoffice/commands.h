#pragma once

#include <QStringList>

#include <functional>
#include <vector>

class BackOfficeServer;

/// The orders that the program takes from its command line and from its standard input.
class Commands
{
public:
    explicit Commands(BackOfficeServer &server);

    QString help() const;
    /// A line that makes no sense changes nothing, and the result is false.
    bool run(const QString &line) const;

private:
    struct Command {
        const char *usage; ///< begins with its name
        const char *description;
        std::function<bool(const QStringList &arguments)> run;
    };

    const std::vector<Command> m_commands;
};
