using Frameward.App;
using Frameward.ContentPipeline;
using Frameward.Game.Config.Database;
using Frameward.Game.SkillFiles;
using Newtonsoft.Json;

const int SuccessCode = 0, ContentErrorCode = 1, UsageErrorCode = 2;

ContentPacker.BindApplicationClasses = GameLuaBindings.Bind;
try
{
    return args switch
    {
        ["pack" or "release", var content, _, ..] when !Directory.Exists(content) => PrintError($"The folder {content} does not exist"),
        ["pack", _, var package, ..] when Directory.Exists(package) =>
            PrintError($"{package} is a folder, but the package must be a file, such as content.zip"),
        ["pack", var content, var package] => PrintResult(ContentPacker.Pack(content, package), package),
        ["pack", var content, var package, "--skills-as-msgpack"] =>
            PrintResult(ContentPacker.Pack(content, package, SkillActionSerializeType.MsgPack), package),
        ["release", _, _, var version] when !Version.TryParse(version, out _) => PrintError($"{version} is not a valid version number, such as 1.2.0"),
        ["release", var content, var folder, var version] => PrintResult(Release.Create(content, folder, version), Path.Combine(folder, Release.PackageFile)),
        ["mini", _] => AceUtils.CiGenerateMiniPackage() ? SuccessCode : ContentErrorCode,
        _ => PrintUsage(),
    };
}
catch (Exception e) when (e is IOException or UnauthorizedAccessException or SQLiteException or JsonException or FormatException)
{
    return PrintError(e.Message);
}

static int PrintUsage()
{
    Console.Error.WriteLine("""
        usage: Packer pack CONTENT PACKAGE [--skills-as-msgpack]
               Packer release CONTENT FOLDER VERSION
               Packer mini buildArgs-JSON
        """);
    return UsageErrorCode;
}

static int PrintError(string reason)
{
    Console.Error.WriteLine($"Error: {reason}");
    return UsageErrorCode;
}

static int PrintResult(IReadOnlyList<ContentError> errors, string package)
{
    foreach (var error in errors)
        Console.Error.WriteLine($"{(error.IsWarning ? "Warning" : "Error")}: {error}"); // the same format as in the log of the game
    if (!errors.All(error => error.IsWarning))
        return ContentErrorCode;
    Console.WriteLine($"{package}: {new FileInfo(package).Length / 1024} KB");
    return SuccessCode;
}
