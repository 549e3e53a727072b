/*
 * Runs one packaging command chosen by the first argument and reports the outcome through the exit
 * code. The client class binding is set before any command starts. Pack and release return a list
 * of issues that is printed and turned into an exit code, while mini returns only success or
 * failure.
 */
using Frameward.App;
using Frameward.ContentPipeline;
using Frameward.Game.Config.Database;
using Frameward.Game.SkillFiles;
using Newtonsoft.Json;

const int SuccessExitCode = 0, ContentErrorExitCode = 1, UsageErrorExitCode = 2;

ContentPacker.BindClientClasses = GameLuaBindings.Bind;
try
{
    // The first matching arm wins, so the argument checks must stay above the arms that do the
    // work. For example, version "1" stops at the check because Version needs at least two
    // numbers, while "1.2" goes on to Release.Create. The mini arm only checks its argument, as
    // CiGenerateMiniPackage reads the process command line again.
    return args switch
    {
        ["pack" or "release", var content, _, ..] when !Directory.Exists(content) => PrintErrorAndGetExitCode($"The folder {content} does not exist"),
        ["pack", _, var package, ..] when Directory.Exists(package) =>
            PrintErrorAndGetExitCode($"{package} is a folder, but the package must be a file, such as content.zip"),
        ["pack", var content, var package] => PrintResultAndGetExitCode(ContentPacker.Pack(content, package), package),
        ["pack", var content, var package, "--skills-as-msgpack"] =>
            PrintResultAndGetExitCode(ContentPacker.Pack(content, package, SkillActionSerializeType.MsgPack), package),
        ["release", _, _, var version] when !Version.TryParse(version, out _) =>
            PrintErrorAndGetExitCode($"{version} is not a valid version number, such as 1.2.0"),
        ["release", var content, var folder, var version] =>
            PrintResultAndGetExitCode(Release.Create(content, folder, version), Path.Combine(folder, Release.PackageFile)),
        ["mini", var buildArgs] when buildArgs.StartsWith("buildArgs-", StringComparison.Ordinal) => AceUtils.CiGenerateMiniPackage() ? SuccessExitCode : ContentErrorExitCode,
        _ => PrintUsage(),
    };
}
catch (Exception e) when (e is IOException or UnauthorizedAccessException or SQLiteException or JsonException or FormatException)
{
    // Failures during the work also end with code 2, such as the FormatException from
    // Release.Create when the version is too low.
    return PrintErrorAndGetExitCode(e.Message);
}

static int PrintUsage()
{
    Console.Error.WriteLine("""
        usage: Packer pack CONTENT PACKAGE [--skills-as-msgpack]
               Packer release CONTENT FOLDER VERSION
               Packer mini buildArgs-JSON
        """);
    return UsageErrorExitCode;
}

static int PrintErrorAndGetExitCode(string reason)
{
    Console.Error.WriteLine($"Error: {reason}");
    return UsageErrorExitCode;
}

static int PrintResultAndGetExitCode(IReadOnlyList<ContentIssue> errors, string package)
{
    foreach (var error in errors)
        Console.Error.WriteLine($"{(error.IsWarning ? "Warning" : "Error")}: {error}"); // the same format as in the log of the game
    // Warnings alone, or an empty list, count as success. This return must precede the size
    // output, because Release.Create stops before writing the package when there are errors, and
    // reading the length of a missing file throws.
    if (!errors.All(error => error.IsWarning))
        return ContentErrorExitCode;
    // The division rounds down, so 1535 bytes are shown as 1 KB.
    Console.WriteLine($"{package}: {new FileInfo(package).Length / 1024} KB");
    return SuccessExitCode;
}
