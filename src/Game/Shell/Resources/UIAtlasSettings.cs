using Newtonsoft.Json.Linq;

namespace Frameward.Game.Shell.Resources;

/// <summary>Sprites by short names.</summary>
public class UIAtlasSettings(SpriteSheet sheet)
{
    public Sprite? GetSprite(string name) => sheet[name];
}

/// <summary>How a shader effect tints a model, and for how long.</summary>
public class ShaderEffectProfile : Asset
{
    public Tint color { get; private init; }

    /// <summary>0 to 1.</summary>
    public float range { get; private init; }

    /// <summary>In milliseconds.</summary>
    public int fadeIn { get; private init; }

    /// <summary>In milliseconds.</summary>
    public int fadeOut { get; private init; }

    public bool loop { get; private init; }

    internal static ShaderEffectProfile Read(string path, byte[] data)
    {
        JObject file = JObject.Parse(new TextAsset(data).Text);
        string color = (string?)file["color"] ?? "white";
        return new ShaderEffectProfile
        {
            color = Tint.TryParse(color, out Tint tint) ? tint : throw new InvalidDataException($"{path}: \"{color}\" is no colour"),
            range = (float?)file["range"] ?? 1,
            fadeIn = (int?)file["fadeIn"] ?? 0,
            fadeOut = (int?)file["fadeOut"] ?? 0,
            loop = (bool?)file["loop"] ?? false,
        };
    }
}
