using System.Text.Json;

namespace Frameward.Engine;

/// <summary>Lists all asset packs and their dependencies.</summary>
public sealed class PackManifest : Asset
{
    private readonly Dictionary<string, string[]> _directDependencies = [];

    internal PackManifest(byte[] data)
    {
        using JsonDocument document = JsonDocument.Parse(data);
        foreach (JsonProperty pack in document.RootElement.EnumerateObject())
            _directDependencies[pack.Name] = [.. pack.Value.EnumerateArray()
                .Select(dependency => dependency.GetString() ?? throw new InvalidDataException($"{pack.Name} depends on a pack without a name"))];
    }

    /// <summary>Returns all direct and indirect dependencies of a pack. Each pack comes after its own dependencies.</summary>
    public string[] GetDependencies(string packName)
    {
        var all = new List<string>();
        var seen = new HashSet<string> { packName };
        Collect(packName);
        return [.. all];

        void Collect(string name)
        {
            foreach (string dependency in _directDependencies.GetValueOrDefault(name, []))
            {
                if (!seen.Add(dependency))
                    continue;
                Collect(dependency);
                all.Add(dependency);
            }
        }
    }

    /// <summary>Returns the contents of a ".manifest.json" file that lists the given packs and their direct dependencies.</summary>
    public static byte[] Write(IReadOnlyDictionary<string, string[]> dependencies) => JsonSerializer.SerializeToUtf8Bytes(dependencies);
}
