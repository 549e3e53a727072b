using Frameward.App;
using Frameward.ContentPipeline;
using Frameward.Game.Config.Database;
using Frameward.Game.SkillFiles;
using Newtonsoft.Json;

const int Done = 0, Mistaken = 1, Unusable = 2;

ContentPacker.BindClasses = LuaGame.Bind;
try
{
    return args switch
    {
        ["pack" or "release", var content, _, ..] when !Directory.Exists(content) => Refuse($"There is no folder {content}"),
        ["pack", _, var package, ..] when Directory.Exists(package) => Refuse($"{package} is a folder; the package is one file, such as content.zip"),
        ["pack", var content, var package] => Report(ContentPacker.Pack(content, package), package),
        ["pack", var content, var package, "--skills-as-msgpack"] => Report(ContentPacker.Pack(content, package, SkillActionSerializeType.MsgPack), package),
        ["release", _, _, var version] when !Version.TryParse(version, out _) => Refuse($"{version} is no version, such as 1.2.0"),
        ["release", var content, var folder, var version] => Report(Release.Make(content, folder, version), Path.Combine(folder, Release.PackageFile)),
        ["mini", _] => AceUtils.CiGenerateMiniPackage() ? Done : Mistaken,
        _ => Explain(),
    };
}
catch (Exception e) when (e is IOException or UnauthorizedAccessException or SQLiteException or JsonException or FormatException)
{
    return Refuse(e.Message);
}

static int Explain()
{
    Console.Error.WriteLine("""
        usage: Packer pack CONTENT PACKAGE [--skills-as-msgpack]
               Packer release CONTENT FOLDER VERSION
               Packer mini buildArgs-JSON
        """);
    return Unusable;
}

static int Refuse(string reason)
{
    Console.Error.WriteLine($"Error: {reason}");
    return Unusable;
}

static int Report(IReadOnlyList<SourceMistake> mistakes, string package)
{
    foreach (var mistake in mistakes)
        Console.Error.WriteLine($"{(mistake.IsWarning ? "Warning" : "Error")}: {mistake}"); // as the game's log has it
    if (!mistakes.All(mistake => mistake.IsWarning))
        return Mistaken;
    Console.WriteLine($"{package}: {new FileInfo(package).Length / 1024} KB");
    return Done;
}
