namespace Frameward.Engine;

/// <summary>What a viewer has to draw: everything enabled, in order of appearance. Nobody else reads these lists.</summary>
public static class Shown
{
    private static readonly List<ModelView> models = [];
    private static readonly List<EffectView> effects = [];

    public static IReadOnlyList<ModelView> Models => models;
    public static IReadOnlyList<EffectView> Effects => effects;
}
