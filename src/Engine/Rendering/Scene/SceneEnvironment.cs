namespace Frameward.Engine;

/// <summary>The sky, fog and lighting of a scene.</summary>
[ScriptAccessible]
public sealed class SceneEnvironment
{
    public Color SkyColor { get; set; } = Palette.Mauve;

    /// <summary>The painted layers behind and in front of the stage, or null to show only the sky.</summary>
    public Backdrop? Backdrop { get; set; }

    /// <summary>The floor on which shadows are drawn, or null.</summary>
    public Floor? Floor { get; set; }

    public bool FogEnabled { get; set; }
    public Color FogColor { get; set; } = Palette.Mauve;

    /// <summary>The distance from the camera in metres at which the fog starts.</summary>
    public float FogStart { get; set; } = 13;

    /// <summary>The distance from the camera in metres at which the fog reaches its full density.</summary>
    public float FogEnd { get; set; } = 34;

    /// <summary>The direction towards the sun.</summary>
    public Vec3 SunDirection { get; set; } = new(-0.35f, 0.72f, -0.60f);
    public Color SunColor { get; set; } = Color.White;

    /// <summary>The colour of the light in the shade.</summary>
    public Color AmbientColor { get; set; } = new(0.50f, 0.44f, 0.74f);

    /// <summary>The colour of the rim light on models.</summary>
    public Color RimColor { get; set; } = Palette.Peach;

    internal void CopyFrom(SceneEnvironment other)
    {
        (SkyColor, Backdrop, Floor) = (other.SkyColor, other.Backdrop, other.Floor);
        (FogEnabled, FogColor, FogStart, FogEnd) = (other.FogEnabled, other.FogColor, other.FogStart, other.FogEnd);
        (SunDirection, SunColor, AmbientColor, RimColor) = (other.SunDirection, other.SunColor, other.AmbientColor, other.RimColor);
    }

    /// <summary>Reads the environment of a scene file. Fields that the file does not contain are copied from <paramref name="defaults"/>.</summary>
    internal static SceneEnvironment Read(JsonObjectReader scene, SceneEnvironment defaults)
    {
        var environment = new SceneEnvironment();
        environment.CopyFrom(defaults);
        environment.SkyColor = scene.GetColor("sky", environment.SkyColor);
        if (scene.GetObject("floor") is { } floor)
            environment.Floor = Floor.Read(floor);
        if (scene.GetTuple("fog", "color", "from", "to") is { } fog)
        {
            (environment.FogEnabled, environment.FogColor, environment.FogStart, environment.FogEnd) =
                (true, fog.GetColor("color", environment.FogColor), fog.GetFloat("from"), fog.GetFloat("to"));
        }
        if (scene.GetObject("sun") is { } sun)
        {
            if (sun.GetFloats("from", 3) is { } way)
                environment.SunDirection = way.Any(v => v != 0) ? new Vec3(way[0], way[1], way[2])
                    : throw sun.CreateError("from", "a direction other than [0, 0, 0] is expected");
            environment.SunColor = sun.GetColor("color", environment.SunColor);
            environment.AmbientColor = sun.GetColor("shade", environment.AmbientColor);
            environment.RimColor = sun.GetColor("rim", environment.RimColor);
            sun.WarnAboutUnreadKeys();
        }
        return environment;
    }
}

/// <summary>
/// Applies the environment of a scene while its root object is active. The most recently activated scene takes precedence. Without an active scene, the default
/// environment applies.
/// </summary>
internal sealed class SceneEnvironmentSource : Component
{
    private static readonly List<SceneEnvironmentSource> _activeSources = [];

    public SceneEnvironment Environment { get; set; } = new();

    public override void CopyFrom(Component source) => Environment = ((SceneEnvironmentSource)source).Environment;

    protected override void OnEnable()
    {
        _activeSources.Add(this);
        World.Environment.CopyFrom(Environment);
    }

    protected override void OnDisable()
    {
        bool wasCurrent = _activeSources[^1] == this;
        _activeSources.Remove(this);
        if (wasCurrent)
            World.Environment.CopyFrom(_activeSources.Count > 0 ? _activeSources[^1].Environment : new SceneEnvironment());
    }
}
