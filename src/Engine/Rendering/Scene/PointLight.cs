namespace Frameward.Engine;

/// <summary>A light on what is near it.</summary>
[Scripted]
public sealed class PointLight : Component
{
    public Color Color { get; set; } = Color.White;

    /// <summary>Metres to where it ends.</summary>
    public float Range { get; set; } = 5;

    public override void CopyFrom(Component source) => (Color, Range) = (((PointLight)source).Color, ((PointLight)source).Range);

    protected override void OnEnable() => RenderList.Add(this);

    protected override void OnDisable() => RenderList.Remove(this);
}
