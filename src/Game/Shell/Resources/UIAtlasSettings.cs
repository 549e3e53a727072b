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
        Fields file = Fields.Parse(path, data);
        var profile = new ShaderEffectProfile
        {
            color = file.Color("color", Tint.White),
            range = file.Number("range", 1),
            fadeIn = file.Whole("fadeIn"),
            fadeOut = file.Whole("fadeOut"),
            loop = file.Flag("loop"),
        };
        file.Done();
        return profile;
    }
}
