/*
 * Gives each test a folder of its own, since xUnit creates a new instance of the class per test,
 * and Dispose deletes it with all its contents. The package is placed beside the content folder,
 * not inside it, so packing twice does not pick up the first package.
 */
using System.Text;

namespace Frameward.Game.Tests.Config;

/// <summary>Base class for tests that write content files to a temporary folder and pack them.</summary>
public abstract class PackerTest : IDisposable
{
    private readonly string _folder = Directory.CreateTempSubdirectory("packer").FullName;

    protected string PackageFile => _folder + "/content.zip";

    public void Dispose() => Directory.Delete(_folder, recursive: true);

    protected void Write(string path, string text, Encoding? encoding = null)
    {
        string file = $"{_folder}/content/{path}";
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        // The default encoding writes no byte order mark; a test that needs one can pass
        // Encoding.UTF8.
        File.WriteAllText(file, text, encoding ?? new UTF8Encoding(encoderShouldEmitUTF8Identifier: false));
    }

    protected IReadOnlyList<ContentIssue> Pack(SkillActionSerializeType skillFileFormat = SkillActionSerializeType.Json) =>
        ContentPacker.Pack(_folder + "/content", PackageFile, skillFileFormat);
}
