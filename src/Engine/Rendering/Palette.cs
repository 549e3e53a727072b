namespace Frameward.Engine;

/// <summary>The colours that data files and text tags can refer to by name.</summary>
public static class Palette
{
    private static readonly Dictionary<string, Color> _colorsByName = new(StringComparer.OrdinalIgnoreCase);

    // Dark colours for outlines, panels and silhouettes.
    public static readonly Color Ink = Add("ink", 0x16132B);
    public static readonly Color Night = Add("night", 0x25244F);
    public static readonly Color Plum = Add("plum", 0x4A3A78);

    // Dusk colours for the sky, distant layers and rim light.
    public static readonly Color Mauve = Add("mauve", 0x8C5E9E);
    public static readonly Color Rose = Add("rose", 0xE5788C);
    public static readonly Color Peach = Add("peach", 0xFFB27D);
    public static readonly Color Cream = Add("cream", 0xFFF1D6);

    // Colours for the player's side.
    public static readonly Color Crimson = Add("crimson", 0xE0344B);
    public static readonly Color Teal = Add("teal", 0x238C93);
    public static readonly Color Aqua = Add("aqua", 0x7DF3E1);
    public static readonly Color Gold = Add("gold", 0xFFC64A);

    // Colours for danger and monsters.
    public static readonly Color Ember = Add("ember", 0xFF6B35);
    public static readonly Color Moss = Add("moss", 0x6E9B4E);
    public static readonly Color Venom = Add("venom", 0xB7E04A);

    // Colours for materials.
    public static readonly Color Skin = Add("skin", 0xFFD3B0);
    public static readonly Color Silver = Add("silver", 0xDDE4F2);
    public static readonly Color Steel = Add("steel", 0x8592B8);
    public static readonly Color Stone = Add("stone", 0x7D7AA6);
    public static readonly Color Bark = Add("bark", 0x7A4A44);
    public static readonly Color Leather = Add("leather", 0x8E4F3A);
    public static readonly Color Straw = Add("straw", 0xE3B566);

    static Palette()
    {
        // Common colour names, for use in text tags.
        Add("white", 0xFFFFFF);
        Add("black", 0x000000);
        Add("grey", 0x808080);
        Add("gray", 0x808080);
        Add("red", 0xFF0000);
        Add("green", 0x008000);
        Add("blue", 0x0000FF);
        Add("yellow", 0xFFEB04);
        Add("orange", 0xFFA500);
        Add("purple", 0x800080);
        Add("cyan", 0x00FFFF);
        Add("magenta", 0xFF00FF);
        _colorsByName["clear"] = default;
    }

    public static IEnumerable<string> Names => _colorsByName.Keys;

    public static bool TryGet(string name, out Color color) => _colorsByName.TryGetValue(name, out color);

    private static Color Add(string name, int rgb) => _colorsByName[name] = Color.FromRgb(rgb);
}
