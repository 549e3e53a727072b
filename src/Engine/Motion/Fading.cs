namespace Frameward.Engine;

/// <summary>How much can be seen of an object and all below it, 0 to 1.</summary>
internal static class Fading
{
    private static readonly List<ModelView> _views = [];

    public static void Set(SceneObject o, float share)
    {
        if (o.Get<Box>() != null)
            o.GetOrAdd<Group>().Alpha = share;
        o.GetAll(_views, withChildren: true, alsoInactive: true);
        foreach (ModelView view in _views)
            view.Set(Paint.Fade, new Tint(0, 0, 0, 1 - Math.Clamp(share, 0, 1)));
        _views.Clear();
    }
}
