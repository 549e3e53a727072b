if (args is not (["pack", _, _] or ["pack", _, _, "--skills-as-msgpack"]))
{
    Console.Error.WriteLine("usage: Packer pack CONTENT PACKAGE [--skills-as-msgpack]");
    return 2;
}
var (content, package) = (args[1], args[2]);
if (!Directory.Exists(content))
{
    Console.Error.WriteLine($"There is no folder {content}");
    return 2;
}
if (Directory.Exists(package))
{
    Console.Error.WriteLine($"{package} is a folder; the package is one file, such as content.zip");
    return 2;
}
try
{
    var mistakes = ContentPacker.Pack(content, package, args.Length > 3 ? SkillActionSerializeType.MsgPack : SkillActionSerializeType.Json);
    foreach (var mistake in mistakes)
        Console.Error.WriteLine(mistake);
    if (mistakes.Count == 0)
        Console.WriteLine($"{package}: {new FileInfo(package).Length / 1024} KB");
    return mistakes.Count == 0 ? 0 : 1;
}
catch (Exception e) when (e is IOException or UnauthorizedAccessException or SQLiteException)
{
    Console.Error.WriteLine(e.Message);
    return 2;
}
