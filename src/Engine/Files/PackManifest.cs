using System.Text.Json;

namespace Frameward.Engine;

/// <summary>Lists all packs and which others each of them needs.</summary>
public sealed class PackManifest : Asset
{
    private readonly Dictionary<string, string[]> _directDependencies = [];

    internal PackManifest(byte[] data)
    {
        using JsonDocument document = JsonDocument.Parse(data);
        foreach (JsonProperty pack in document.RootElement.EnumerateObject())
            _directDependencies[pack.Name] = [.. pack.Value.EnumerateArray()
                .Select(need => need.GetString() ?? throw new InvalidDataException($"{pack.Name} needs a pack without a name"))];
    }

    /// <summary>All packs that one needs, directly or through others, each before those that need it.</summary>
    public string[] GetDependencies(string packName)
    {
        var all = new List<string>();
        var seen = new HashSet<string> { packName };
        Collect(packName);
        return [.. all];

        void Collect(string name)
        {
            foreach (string need in _directDependencies.GetValueOrDefault(name, []))
            {
                if (!seen.Add(need))
                    continue;
                Collect(need);
                all.Add(need);
            }
        }
    }

    /// <summary>The content of the file ".manifest.json" for these packs and their direct needs.</summary>
    public static byte[] Write(IReadOnlyDictionary<string, string[]> needs) => JsonSerializer.SerializeToUtf8Bytes(needs);
}
