using Frameward.Game.Config.Packing;

if (args is not ["pack", var content, var package])
{
    Console.Error.WriteLine("usage: Packer pack CONTENT PACKAGE");
    return 2;
}
if (!Directory.Exists(content))
{
    Console.Error.WriteLine($"There is no folder {content}");
    return 2;
}
var mistakes = ContentPacker.Pack(content, package);
foreach (var mistake in mistakes) Console.Error.WriteLine(mistake);
if (mistakes.Count == 0) Console.WriteLine($"{package}: {new FileInfo(package).Length / 1024} KB");
return mistakes.Count == 0 ? 0 : 1;
