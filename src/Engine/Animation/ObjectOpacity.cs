namespace Frameward.Engine;

/// <summary>Sets the opacity of an object and its children, from 0 to 1.</summary>
internal static class ObjectOpacity
{
    private static readonly List<ModelInstance> _views = [];

    public static void Set(SceneObject o, float share)
    {
        if (o.Get<LayoutBox>() != null)
            o.GetOrAdd<UiGroup>().Alpha = share;
        o.GetAll(_views, includeChildren: true, includeInactive: true);
        foreach (ModelInstance view in _views)
            view.SetEffect(ModelEffect.Fade, new Color(0, 0, 0, 1 - Math.Clamp(share, 0, 1)));
        _views.Clear();
    }
}
