namespace Frameward.Engine;

/// <summary>Sets the opacity of an object and its children, from 0 to 1.</summary>
internal static class ObjectOpacity
{
    private static readonly List<ModelInstance> _modelBuffer = [];

    public static void Set(SceneObject o, float opacity)
    {
        if (o.Get<LayoutBox>() != null)
            o.GetOrAdd<UiGroup>().Alpha = opacity;
        o.GetAll(_modelBuffer, includeChildren: true, includeInactive: true);
        foreach (ModelInstance model in _modelBuffer)
            model.SetEffectColor(ModelEffect.Fade, new Color(0, 0, 0, 1 - Math.Clamp(opacity, 0, 1)));
        _modelBuffer.Clear();
    }
}
