namespace Frameward.Game.Shell.Resources;

/// <summary>A sprite atlas for UI icons.</summary>
public class UIAtlasSettings(SpriteSet sheet)
{
    public Sprite? GetSprite(string name) => sheet[name];
}

/// <summary>Defines the colour and timing of a shader effect that tints a model.</summary>
public class ShaderEffectProfile : Asset
{
    public Color color { get; private init; }

    /// <summary>From 0 to 1.</summary>
    public float range { get; private init; }

    /// <summary>The fade-in time in ms.</summary>
    public int fadeIn { get; private init; }

    /// <summary>The fade-out time in ms.</summary>
    public int fadeOut { get; private init; }

    public bool loop { get; private init; }

    internal static ShaderEffectProfile Read(string path, byte[] data)
    {
        JsonObjectReader file = JsonObjectReader.Parse(path, data);
        var profile = new ShaderEffectProfile
        {
            color = file.GetColor("color", Color.White),
            range = file.GetFloat("range", 1),
            fadeIn = file.GetInt("fadeIn"),
            fadeOut = file.GetInt("fadeOut"),
            loop = file.GetBool("loop"),
        };
        file.WarnAboutUnreadKeys();
        return profile;
    }
}
