namespace Frameward.Engine;

/// <summary>A light that illuminates nearby objects.</summary>
[ScriptAccessible]
public sealed class PointLight : Component
{
    public Color Color { get; set; } = Color.White;

    /// <summary>The range of the light in metres.</summary>
    public float Range { get; set; } = 5;

    public override void CopyFrom(Component source) => (Color, Range) = (((PointLight)source).Color, ((PointLight)source).Range);

    protected override void OnEnable() => RenderRegistry.Add(this);

    protected override void OnDisable() => RenderRegistry.Remove(this);
}
