namespace Frameward.Engine;

/// <summary>Sky, fog and light of the scene. Scenes set it, code may change it.</summary>
[Scripted]
public sealed class SceneEnvironment
{
    public Color SkyColor { get; set; } = Palette.Mauve;

    /// <summary>Far layers painted behind everything; null leaves the plain sky.</summary>
    public Backdrop? Backdrop { get; set; }

    /// <summary>The ground that takes shadows; null without one.</summary>
    public Floor? Floor { get; set; }

    public bool FogEnabled { get; set; }
    public Color FogColor { get; set; } = Palette.Mauve;

    /// <summary>Metres from the camera to where the fog begins, and to where nothing else is left.</summary>
    public float FogStart { get; set; } = 13;
    public float FogEnd { get; set; } = 34;

    /// <summary>Where the light comes from, its colour, and the colour of what it does not reach.</summary>
    public Vec3 SunDirection { get; set; } = new(-0.35f, 0.72f, -0.60f);
    public Color SunColor { get; set; } = Color.White;
    public Color AmbientColor { get; set; } = new(0.50f, 0.44f, 0.74f);

    /// <summary>Colour of the bright edge that figures have.</summary>
    public Color RimColor { get; set; } = Palette.Peach;

    internal void CopyFrom(SceneEnvironment other)
    {
        (SkyColor, Backdrop, Floor) = (other.SkyColor, other.Backdrop, other.Floor);
        (FogEnabled, FogColor, FogStart, FogEnd) = (other.FogEnabled, other.FogColor, other.FogStart, other.FogEnd);
        (SunDirection, SunColor, AmbientColor, RimColor) = (other.SunDirection, other.SunColor, other.AmbientColor, other.RimColor);
    }

    internal static SceneEnvironment Read(JsonFields scene)
    {
        var look = new SceneEnvironment();
        look.SkyColor = scene.GetColor("sky", look.SkyColor);
        if (scene.GetObject("floor") is { } floor)
            look.Floor = Floor.Read(floor);
        if (scene.GetTuple("fog", "color", "from", "to") is { } fog)
        {
            (look.FogEnabled, look.FogColor, look.FogStart, look.FogEnd) =
                (true, fog.GetColor("color", look.FogColor), fog.GetFloat("from"), fog.GetFloat("to"));
        }
        if (scene.GetObject("sun") is { } sun)
        {
            if (sun.GetFloats("from", 3) is { } way)
                look.SunDirection = way.Any(v => v != 0) ? new Vec3(way[0], way[1], way[2]) : throw sun.CreateError("from", "a direction is expected");
            look.SunColor = sun.GetColor("color", look.SunColor);
            look.AmbientColor = sun.GetColor("shade", look.AmbientColor);
            look.RimColor = sun.GetColor("rim", look.RimColor);
            sun.WarnAboutUnreadKeys();
        }
        return look;
    }
}

/// <summary>The look of the scene whose top it sits on. Of several the one that was activated last holds.</summary>
internal sealed class SceneEnvironmentSource : Component
{
    private static readonly List<SceneEnvironmentSource> _active = [];

    public SceneEnvironment Environment { get; set; } = new();

    public override void CopyFrom(Component source) => Environment = ((SceneEnvironmentSource)source).Environment;

    protected override void OnEnable()
    {
        _active.Add(this);
        World.Environment.CopyFrom(Environment);
    }

    protected override void OnDisable()
    {
        bool held = _active[^1] == this;
        _active.Remove(this);
        if (held && _active.Count > 0)
            World.Environment.CopyFrom(_active[^1].Environment);
    }
}
