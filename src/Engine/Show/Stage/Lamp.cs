namespace Frameward.Engine;

/// <summary>A light on what is near it.</summary>
[Scripted]
public sealed class Lamp : Component
{
    public Tint Color { get; set; } = Tint.White;

    /// <summary>Metres to where it ends.</summary>
    public float Reach { get; set; } = 5;

    public override void CopyFrom(Component source) => (Color, Reach) = (((Lamp)source).Color, ((Lamp)source).Reach);

    protected override void WhenEnabled() => Shown.Add(this);

    protected override void WhenDisabled() => Shown.Remove(this);
}
