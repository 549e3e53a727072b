namespace Frameward.Engine;

/// <summary>Sky, fog and light of the scene. Scenes set it, code may change it.</summary>
[Scripted]
public sealed class Look
{
    public Tint Sky { get; set; } = Palette.Mauve;

    /// <summary>Far layers painted behind everything; null leaves the plain sky.</summary>
    public Backdrop? Backdrop { get; set; }

    /// <summary>The ground that takes shadows; null without one.</summary>
    public Floor? Floor { get; set; }

    public bool FogOn { get; set; }
    public Tint Fog { get; set; } = Palette.Mauve;

    /// <summary>Metres from the camera to where the fog begins, and to where nothing else is left.</summary>
    public float FogFrom { get; set; } = 13;
    public float FogTo { get; set; } = 34;

    /// <summary>Where the light comes from, its colour, and the colour of what it does not reach.</summary>
    public Vec3 Sun { get; set; } = new(-0.35f, 0.72f, -0.60f);
    public Tint SunColor { get; set; } = Tint.White;
    public Tint Shade { get; set; } = new(0.50f, 0.44f, 0.74f);

    /// <summary>Colour of the bright edge that figures have.</summary>
    public Tint Rim { get; set; } = Palette.Peach;

    internal void Take(Look other)
    {
        (Sky, Backdrop, Floor) = (other.Sky, other.Backdrop, other.Floor);
        (FogOn, Fog, FogFrom, FogTo) = (other.FogOn, other.Fog, other.FogFrom, other.FogTo);
        (Sun, SunColor, Shade, Rim) = (other.Sun, other.SunColor, other.Shade, other.Rim);
    }

    internal static Look Read(Fields scene)
    {
        var look = new Look();
        look.Sky = scene.Color("sky", look.Sky);
        if (scene.Object("floor") is { } floor)
            look.Floor = Floor.Read(floor);
        if (scene.Tuple("fog", "color", "from", "to") is { } fog)
        {
            (look.FogOn, look.Fog, look.FogFrom, look.FogTo) = (true, fog.Color("color", look.Fog), fog.Number("from"), fog.Number("to"));
        }
        if (scene.Object("sun") is { } sun)
        {
            if (sun.Numbers("from", 3) is { } way)
                look.Sun = way.Any(v => v != 0) ? new Vec3(way[0], way[1], way[2]) : throw sun.Wrong("from", "a direction is expected");
            look.SunColor = sun.Color("color", look.SunColor);
            look.Shade = sun.Color("shade", look.Shade);
            look.Rim = sun.Color("rim", look.Rim);
            sun.Done();
        }
        return look;
    }
}

/// <summary>The look of the scene whose top it sits on. Of several the one that was activated last holds.</summary>
internal sealed class SceneLook : Component
{
    private static readonly List<SceneLook> _active = [];

    public Look Look { get; set; } = new();

    public override void CopyFrom(Component source) => Look = ((SceneLook)source).Look;

    protected override void WhenEnabled()
    {
        _active.Add(this);
        World.Look.Take(Look);
    }

    protected override void WhenDisabled()
    {
        bool held = _active[^1] == this;
        _active.Remove(this);
        if (held && _active.Count > 0)
            World.Look.Take(_active[^1].Look);
    }
}
